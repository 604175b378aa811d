/*
 * Runs the one camera that looks at the map: its size, its place, the layers it draws and the
 * marks painted over its picture. The place is kept twice, as the object's position in picture
 * coordinates and as an OrthCameraRange in world coordinates; apart from shaking, whatever moves
 * the camera must update both. Each late frame goes from the layers to following a thing, sound,
 * shaking and labels, in that order. onCreate() sets Instance, MainCamera and a first view, on
 * which the other methods build.
 */
#include "view/map/map_camera.h"

#include "engine/app/app.h"
#include "engine/app/time.h"
#include "engine/draw/device.h"
#include "engine/input/pointer.h"
#include "engine/sound/mixer.h"
#include "map/enums/tile_map_type.h"
#include "map/running.h"
#include "npc/npc.h"
#include "save/globle_data_mgr.h"
#include "save/player_settings.h"
#include "story/messages/message_mgr.h"
#include "view/map/camera_look.h"
#include "view/map/map_render.h"
#include "view/map/places.h"
#include "view/overlay.h"
#include "view/script_update_mgr.h"

namespace Tolvaran {

using namespace Engine;

constexpr float Nearest = 6, Farthest = 20;  // sizes with the most and the fewest details

Vec2 MapCamera::pointerFromTop() {
  Vec2 at = Input::pointer();
  // Input counts from the bottom and the canvas from the top: 100 on a screen 1080 high becomes
  // 980.
  return {at.x, float(Device::height()) - at.y};
}

MapCamera* MapCamera::open() {
  if (Instance) return Instance;
  auto object = SceneObject::create("map camera");
  auto camera = object->add<MapCamera>();
  Overlay::get().steer(*object);
  return camera;
}

bool MapCamera::get_HideNpcShow() {
  return GameMain::Instance && (GameMain::Instance->TeachMode || PlayerSettings::HideNpcShow.on());
}

void MapCamera::onCreate() {
  Instance = this;
  MainCamera = object()->add<Camera>();
  // Painted after the map, so both marks lie over it, and the selection over the grid.
  MainCamera->afterDrawing = [this](Canvas& canvas) {
    if (showsGridMask_) drawGridMask(canvas);
    drawSelection(canvas);
  };
  float middle = mapSide / 2;
  LookPos({middle, middle, 0});
  ForceSetOSize(10);
}

void MapCamera::onDestroy() {
  // Another camera may have taken the place already; it must not be cleared.
  if (Instance == this) Instance = nullptr;
}

// --- Size ---

void MapCamera::SetOSize(float v) {
  // A locked size holds against ordinary zooming; ForceSetOSize() passes over the lock.
  if (fLockOSize <= 0) ForceSetOSize(v);
}

// On modest machines low plants fade as the camera moves away.
static void fadeLowPlants(float far) {
  Engine::TileLayer* plants =
      MapRender::Instance ? MapRender::Instance->GetTilemap(g_emTileMapType::LowPlant) : nullptr;
  if (!plants) return;
  const bool fades = far >= 0.4f && PlayerSettings::GraphicsQuality.get() < 2;
  // Full up to 0.4 and gone from 0.8 on: at 0.6 the opacity is 0.5.
  const float alpha = fades ? 1 - std::min((far - 0.4f) / 0.4f, 1.f) : 1;
  plants->tint = {255, 255, 255, uint8_t(255 * alpha)};
  // Plants that can hardly be seen are not drawn at all.
  plants->visible = alpha > 0.1f;
}

// Rounds to the nearest level. Halfway out, at 0.5, a last level of 3 gives 2, and last levels of
// 2 and 1 both give 1.
static int levelOf(float far, int last) { return int(float(last) * far + 0.5f); }

void MapCamera::ForceSetOSize(float v) {
  if (!MainCamera || !std::isfinite(v)) return;  // scripts divide by nought, and nothing would lead back
  MainCamera->size = v;
  // The range must learn the size too, as InScreen() asks it and not the camera.
  GetCameraRange()->SetOSize(v);
  if (!LODEnable) return;
  // A ForceLOD of 0 or more replaces the distance for the details only; the size stays as asked.
  // Otherwise size 13 gives (13 - 6) / 14 = 0.5.
  float far = std::clamp(ForceLOD >= 0 ? ForceLOD : (v - Nearest) / (Farthest - Nearest), 0.f, 1.f);
  fadeLowPlants(far);
  ModelLODIndex = levelOf(far, 3);
  CurShaderLOD = levelOf(far, 2);
  CurBuildingLOD = CurPlantLOD = levelOf(far, 1);
}

void MapCamera::LockOSize(float v) {
  if (!std::isfinite(v)) return;
  // Remembered before the size changes, for UnLockOSize() to bring back.
  oldosize = get_OSize();
  fLockOSize = v;
  ForceSetOSize(v);
}

void MapCamera::UnLockOSize() {
  // Clears the lock and restores the size only if there was a lock, so a needless call leaves the
  // zoom alone.
  if (std::exchange(fLockOSize, 0) > 0) ForceSetOSize(oldosize);
}

// --- Place ---

void MapCamera::place(Vec2 center) {
  // A place that is not finite is dropped and the camera stays where it is, since no later
  // clamping could mend it.
  if (std::isfinite(center.x) && std::isfinite(center.y)) object()->setPosition({center.x, center.y, -300});
}

Vec3 MapCamera::get_Pos() const { return toWorld(object()->position().xy()); }

void MapCamera::LookKey(int key) { LookPos(GridMgr::Inst->Grid2Pos(key)); }

void MapCamera::turnTo(int key) {
  // The lock goes first, or the next late frame would draw the camera back to the followed thing.
  LockAtThing(nullptr);
  LookKey(key);
}

void MapCamera::LookPos(Vec3 pos) {
  place(toPicture(pos));
  FixPos();
  // Read back after FixPos(), so that the range gets the place as it was clamped, not as it was
  // asked for.
  const Vec3 at = get_Pos();
  GetCameraRange()->SetXy(at.x, at.y);
}

// The middle of the picture stays on the map.
void MapCamera::FixPos() {
  if (NoFix || IsFreeze) return;
  Vec2 at = object()->position().xy();
  place({std::clamp(at.x, 0.f, mapSide), std::clamp(at.y, 0.f, mapSide)});
}

void MapCamera::LockAtThing(Thing* t, bool debug) {
  lockthing = t;
  leavesLeader_ = debug;
}

bool MapCamera::leavesLeader() const { return leavesLeader_ && lockthing && lockthing->IsValid; }

OrthCameraRange* MapCamera::GetCameraRange() {
  // Made at first use, with the size the camera has by then.
  if (!_camRange) {
    _camRange = new OrthCameraRange;
    _camRange->oSize = get_OSize();
  }
  if (!MainCamera) return _camRange;
  const float w = float(MainCamera->pixelWidth()) / float(std::max(MainCamera->pixelHeight(), 1));
  // When the shape of the window changes, the size is set again so that the range works with the
  // new ratio.
  if (std::exchange(_camRange->w, w) != w) _camRange->SetOSize(_camRange->oSize);
  return _camRange;
}

void MapCamera::ShakeCamera(float t, float power, bool fades) {
  shakeT = t;
  shakePower = power;
  shakeFades_ = fades;
  // A new shake replaces one still running and starts from its beginning.
  currentTime = 0;
}

// --- What is drawn ---

void MapCamera::HideCameraRender() {
  // Calls are counted: the map returns only after as many calls of ShowCameraRender().
  ++hidecount;
  RefreshCameraRender();
}

bool MapCamera::ShowCameraRender() {
  // Without a hiding to undo it returns false, and the count never falls below 0.
  if (hidecount == 0) return false;
  --hidecount;
  RefreshCameraRender();
  return true;
}

void MapCamera::RefreshCameraRender() {
  if (!MainCamera) return;
  constexpr int Fighters = 1 << 10 | 1 << CameraLook::WeatherLayer;
  bool hidden = hidecount > 0 || Overlay::get().hidesTheMap();
  bool fightersOnly = MessageMgr::Instance && MessageMgr::Instance->get_FightRenderless();
  constexpr int Elsewhere = 1 << CameraLook::Layer | 1 << CameraLook::WindowLayer;
  // Hiding goes before the fighters' view. Otherwise all layers are drawn but the two that belong
  // to other cameras; the look's own layer would put its picture into itself.
  MainCamera->layerMask = hidden ? 0 : fightersOnly ? Fighters : ~Elsewhere;
  // Comes last, as it takes the weather out of whichever mask was chosen.
  if (!showsWeather_) MainCamera->layerMask &= ~(1 << CameraLook::WeatherLayer);
}

void MapCamera::ChangeCameraEffect(int index) {
  // Anything below 1 ends the look; destroying it also frees the map's camera from its texture.
  if (index < 1) {
    if (lutEffect) lutEffect->object()->destroy();
    lutEffect = nullptr;
    return;
  }
  // One look object is kept and given new colours when the index changes.
  if (!lutEffect) lutEffect = SceneObject::create("look", object())->add<CameraLook>();
  lutEffect->watch(MainCamera, index);
  RefreshCameraRender();
}

void MapCamera::OpenCameras() {
  if (MainCamera) MainCamera->setEnabled(true);
  ChangeCameraEffect(0);
}

void MapCamera::CloseCamaeras() {
  if (MainCamera) MainCamera->setEnabled(false);
  ChangeCameraEffect(0);
}

bool MapCamera::InScreen(Vec3 pos, float) { return GetCameraRange()->IsInRange(pos.x, pos.y); }

// Asks the camera itself, so a shake counts here, while the range used by InScreen() keeps the
// unshaken place.
bool MapCamera::InScreenAccurate(Vec3 pos) const {
  Vec2 at = toPicture(pos);
  Vec3 part = MainCamera->worldToViewport({at.x, at.y, 0});
  return part.x >= 0 && part.x <= 1 && part.y >= 0 && part.y <= 1;
}

void MapCamera::onLateFrame() {
  // Done every frame, because the overlay and the message settings can change without telling the
  // camera.
  RefreshCameraRender();
  // Acts only when the focus changes: sound is muted on leaving the window unless AudioBackground
  // is 1 or more, and comes back on return.
  if (static bool focused = true; std::exchange(focused, App::focused()) != App::focused())
    GameWatch::Instance()->SetAudioMute(!focused && GlobleDataMgr::Instance->GetInt("AudioBackground", 0) < 1);
  // The lock is kept while frozen, stopped or without a valid thing; following goes on once all of
  // these allow it.
  if (!IsFreeze && !StopLock && lockthing && lockthing->IsValid) {
    Vec3 at = lockthing->get_ViewPos();
    place(toPicture(at));
    GetCameraRange()->SetXy(at.x, at.y);
  }
  // From above the wind is louder and deeper, and what lives on the ground is faint.
  if (float far = std::clamp((get_OSize() - Nearest) / (Farthest - Nearest), 0.f, 1.f);
      std::exchange(heardFrom_, far) != far) {
    // Set only when the distance has changed. At size 13 it is 0.5, which gives 0.65, -7.5 and -9.
    Mixer::setValue("UnderPitch", 1 - 0.7f * far);
    Mixer::setValue("UnderVolume", 5 * far - 10);
    Mixer::setValue("Under2Volume", -14 * far - 2);  // our recordings are soft
  }
  if (currentTime < shakeT) {
    currentTime += Time::realDelta();
    // Fading goes evenly from 1 to 0; otherwise full strength lasts to the end. Both are 0 in the
    // last step, which puts the camera back exactly on its place.
    const float left = shakeFades_ ? std::max(0.f, 1 - currentTime / shakeT) : float(currentTime < shakeT);
    // Starts from the range, which shaking does not move, so the swings do not add up from frame
    // to frame.
    Vec2 at = toPicture({_camRange->x, _camRange->y, 0});
    place(at + Vec2{std::sin(currentTime * 71), std::cos(currentTime * 53)} * (left * shakePower * 0.1f));
  }
  if (ScriptUpdateMgr::Instance) Overlay::get().updateLabels(Time::realDelta());  // names follow the map at once
}

Vec2 MapCamera::pixelOf(Vec3 point) const {
  Vec3 at = MainCamera->worldToScreen(point);
  // Turned over to count from the top, as the canvas does.
  return {at.x, float(MainCamera->pixelHeight()) - at.y};
}

void MapCamera::ShowGridMask(bool b) { showsGridMask_ = b; }

void MapCamera::drawGridMask(Canvas& canvas) const {
  constexpr int Reach = 7;
  for (int i = -Reach; i <= Reach + 1; ++i) {
    float far = std::abs(float(i) - 0.5f) / (Reach + 1);
    auto at = [&](int x, int y) { return pixelOf(gridMaskPos_ + Vec3(float(x), float(y))); };
    Color ink{1, 1, 1, 0.35f * (1 - far)};
    canvas.line(std::array{at(i, -Reach), at(i, Reach + 1)}, 1, ink);
    canvas.line(std::array{at(-Reach, i), at(Reach + 1, i)}, 1, ink);
  }
}

void MapCamera::drawSelection(Canvas& canvas) const {
  if (!DrawRectBegin) return;
  // Until the end is set, the box follows the pointer.
  Vec2 a = pixelOf(*DrawRectBegin), b = DrawRectEnd ? pixelOf(*DrawRectEnd) : pointerFromTop();
  // Smaller corner and absolute lengths, so the box may be drawn out in any direction.
  Rect box{std::min(a.x, b.x), std::min(a.y, b.y), std::abs(a.x - b.x), std::abs(a.y - b.y)};
  canvas.fill(box, RectColor.withAlpha(0.2f));
  // The frame is four strips, each one pixel thick, over the faint filling.
  for (Rect side : {Rect{box.x, box.y, box.width, 1}, Rect{box.x, box.y + box.height, box.width, 1},
                    Rect{box.x, box.y, 1, box.height}, Rect{box.x + box.width, box.y, 1, box.height}})
    canvas.fill(side, RectColor);
}

}  // namespace Tolvaran

#include "view/map/map_camera.inc"
