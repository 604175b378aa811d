/*
 * Turns held keys and the wheel into moves of the map camera on the same object, frame by frame.
 * onFrame gives up while the camera is missing or frozen, or while TeachExMgr locks input; after
 * that, scrolling and zooming each have a condition of their own. Scrolling and wheel zoom both
 * shift the view through moveBy, which also ends the following of a thing.
 */
#include "ui/stage/camera_steering.h"

#include "engine/app/time.h"
#include "engine/draw/device.h"
#include "engine/input/pointer.h"
#include "game/define/game_define.h"
#include "game/kinds_of_game.h"
#include "things/thing.h"
#include "ui/framework/input_mgr.h"
#include "ui/teaching/teach_ex_mgr.h"
#include "uikit/interface.h"
#include "view/map/map_camera.h"
#include "view/map/places.h"

namespace Tolvaran {

using namespace Engine;

namespace {

constexpr float WheelStep = 1.12f;

bool overInterface() { return Pointer::overInterface && Pointer::overInterface(Input::pointer()); }

Vec3 underPointer(const MapCamera& camera) { return camera.MainCamera->screenToWorld(Input::pointer()); }

void moveBy(MapCamera& camera, Vec2 way) {
  if (inAdventure()) return;  // it follows the leader
  camera.LockAtThing(nullptr);
  camera.LookPos(camera.get_Pos() + Vec3(way.x, way.y, 0));
}

}  // namespace

void CameraSteering::onFrame() {
  auto camera = object()->get<MapCamera>();
  if (!camera || camera->IsFreeze || !camera->MainCamera) return;
  if (!InputMgr::Instance || (TeachExMgr::Instance && TeachExMgr::Instance->get_IsLockInput())) return;
  if (!UI::Interface::isTyping()) scrollByKeys();
  if (!InputMgr::Instance->get_LockInput()) zoom();  // single keys may be allowed all the same
}

void CameraSteering::scrollByKeys() {
  auto& camera = *object()->get<MapCamera>();
  auto held = [](const char* id) { return float(InputMgr::Instance->GetInputKey(id)); };
  Vec2 way{held("right") - held("left"), held("Up") - held("down")};
  // Opposite keys cancel out, and returning here leaves a followed thing followed.
  if (way == Vec2{}) return;
  // The closer the view, the slower it scrolls: half speed at size 6 or below, 0.75 at 13, full
  // speed from 20 up.
  float far = std::clamp((camera.get_OSize() - 6) / 14, 0.f, 1.f) * 0.5f + 0.5f;
  moveBy(camera, way * (GameDefine::CAMERA_SPEED * Time::realDelta() * far));
}

void CameraSteering::zoom() {
  if (inAdventure()) return;  // an adventure is seen from one distance
  auto& camera = *object()->get<MapCamera>();
  float wheel = overInterface() ? 0 : Input::wheel().y;
  float keys = float(Input::held(KeyCode::PageDown)) - float(Input::held(KeyCode::PageUp));
  if (wheel == 0 && keys == 0) return;
  constexpr float Nearest = 1, Farthest = 100;  // for keys; the wheel keeps to what looks well
  constexpr float FramesPerSecond = 60;         // that the speed of the keys is meant for
  const float old = camera.get_OSize();
  Vec2 limits = GameDefine::CAMERA_DISTANCE;
  Vec3 before = underPointer(camera);
  // A wheel value of 1 shrinks size 10 to about 8.93. The bounds stretch to take in the current
  // size, so a view that the keys brought outside the limits does not jump back at the first turn.
  if (wheel != 0)
    camera.SetOSize(std::clamp(old * std::pow(WheelStep, -wheel), std::min(limits.x, old), std::max(limits.y, old)));
  else
    camera.SetOSize(
        std::clamp(old + keys * GameDefine::CAMERA_UPSPEED * FramesPerSecond * Time::realDelta(), Nearest, Farthest));
  const bool follows = camera.lockthing && camera.lockthing->IsValid;
  // Brings the point that was under the pointer before the zoom back under it. Not while a valid
  // thing is followed, since moveBy would let go of it.
  if (wheel != 0 && !follows) moveBy(camera, before.xy() - underPointer(camera).xy());
}

}  // namespace Tolvaran

#include "ui/stage/camera_steering.inc"
