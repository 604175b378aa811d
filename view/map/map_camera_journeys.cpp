// The camera moves by itself.
#include "core/state/puts_back.h"
#include "engine/app/frame.h"
#include "engine/tween/tween.h"
#include "game/define/game_define.h"
#include "map/grid_mgr.h"
#include "view/map/map_camera.h"
#include "view/overlay.h"

namespace Tolvaran {

using namespace Engine;

// Speeds for a journey without a duration of its own: 80 cells take 2 seconds, a change of size
// from 10 to 25 takes 2.5.
constexpr float CellsPerSecond = 40, SizePerSecond = 6;
static int journeys = 0;  // begun so far; each ends the one before it

static float secondsTo(const MapCamera& camera, Vec3 place) {
  return distance(camera.get_Pos().xy(), place.xy()) / CellsPerSecond;
}
static float secondsTo(const MapCamera& camera, float size) {
  return std::abs(size - camera.get_OSize()) / SizePerSecond;
}

// Without a duration that ends it arrives at once.
static float lasting(float seconds) { return std::isfinite(seconds) ? seconds : 0; }

// Starts from the size of this moment. The camera owns the tween, so that killAll in a later
// journey ends it too.
static Tween* zoomTo(MapCamera& camera, float size, float seconds) {
  Tween* zoom = Tween::value<float>(camera.get_OSize(), size, lasting(seconds),
                                    [view = &camera](float v) { view->ForceSetOSize(v); });
  return zoom->clock(TweenClock::Real)->owner(&camera);
}

static Task<> journey(Ref<MapCamera> camera, Vec3 to, float seconds, float size, float zoomSeconds, Ease ease) {
  // The number tells later whether this journey is still the newest. A newer one kills these
  // tweens, which ends the loop below; the goal that is set by then belongs to the newer one and
  // must stay.
  const int own = ++journeys;
  camera->headFor(to);
  const AtEnd arrived([&] {
    if (journeys == own) camera->headFor({});
  });
  camera->lockthing = nullptr;
  Tween::killAll(camera);  // two journeys at once would pull it to and fro
  Ref<Tween> move = Tween::value<Vec3>(camera->get_Pos(), to, lasting(seconds),
                                       [view = camera.get()](Vec3 at) { view->LookPos(at); });
  move->clock(TweenClock::Real)->owner(camera)->ease(ease);
  // Without a size, it leaves the zoom to the player.
  Ref<Tween> zoom = size > 0 ? zoomTo(*camera, size, zoomSeconds)->ease(ease) : nullptr;
  while (move->active() || (zoom && zoom->active())) co_await NextFrame();
}

// Place and zoom keep separate times here, and the size is taken without the limits of the other
// MoveCamera.
Task<> MapCamera::MoveCamera(int key, float size, float moveD, float sizeD) {
  const Vec3 to = GridMgr::Inst->Grid2Pos(key);
  return journey(this, to, moveD > 0 ? moveD : secondsTo(*this, to), size, sizeD > 0 ? sizeD : secondsTo(*this, size),
                 Ease::OutQuad);
}

Task<> MapCamera::MoveCamera(Vec3 tpos, float size, float moveD, float sizeD, float spfix) {
  const float now = get_OSize();
  float next = size > 0 ? size : now;
  if (fLockOSize <= 0) next = std::clamp(next, GameDefine::CAMERA_DISTANCE.x, GameDefine::CAMERA_DISTANCE.y);
  // Both movements share the longer time and so end together: 40 cells (1 s) and 12 of size (2 s)
  // take 2 s, or 0.6 s with the spfix of GlideTo.
  const float t = spfix * std::max(secondsTo(*this, tpos), secondsTo(*this, next));
  // A size of 0 stays 0 while the present zoom is within the limits, and the journey then leaves
  // it alone. Otherwise the zoom is brought back within them on the way.
  if (size > 0 || next != now) size = next;
  return journey(this, tpos, moveD > 0 ? moveD : t, size, sizeD > 0 ? sizeD : t, Ease::Linear);
}

// Not counted as a journey: it ends none and lets go of nobody who is followed, but a later
// journey ends it.
Task<> MapCamera::MoveCameraSize(float v) {
  Ref<MapCamera> keep = this;
  Ref<Tween> zoom = zoomTo(*this, v, secondsTo(*this, v));
  while (zoom->active()) co_await NextFrame();
}

void MapCamera::GlideTo(Vec3 tpos, float size) { tasks().start(MoveCamera(tpos, size, 0, 0, 0.3f)); }

Task<> MapCamera::ToMoveCamera(Vec3 tpos, float size, float moveD, float sizeD, float spfix) {
  Overlay::get().lockKeys(true);
  // Bound to the scope, so the keys also come back when a newer journey cuts this one short.
  const AtEnd unlock([] { Overlay::get().lockKeys(false); });
  co_await MoveCamera(tpos, size, moveD, sizeD, spfix);
}

// --- Ways that scripts lay out ---

void MapCamera::SavePoint(int index) {
  Vec3 at = get_Pos();
  CameraSave[index] = {at.x, at.y, get_OSize()};
}

// Each stop is a place, with the size as its z.
static Task<> travel(Ref<MapCamera> camera, std::vector<Vec3> stops, float sp, Action<> arrived) {
  for (Vec3 stop : stops) {
    if (camera->destroyed()) co_return;
    // MoveCamera raises the count by one. If it is higher afterwards, another journey has begun
    // meanwhile and the remaining stops are dropped.
    const int own = journeys + 1;
    co_await camera->MoveCamera(Vec3(stop.x, stop.y), stop.z, 0, 0, sp);
    if (journeys != own) break;  // the camera is wanted elsewhere
  }
  // Also reached after a break or without any stops, but not when the camera was destroyed between
  // stops.
  if (arrived) arrived();
}

void MapCamera::PlayPoint(float sp, const List<int>& table) {
  std::vector<Vec3> stops;
  for (int index : table)
    if (List<float> saved = CameraSave.get(index)) stops.emplace_back(saved[0], saved[1], saved[2]);
  if (stops.empty()) return;
  // The first point is jumped to, the rest are travelled. Indices that were never saved have been
  // left out.
  LookPos({stops[0].x, stops[0].y, 0});
  ForceSetOSize(stops[0].z);
  tasks().start(travel(this, {stops.begin() + 1, stops.end()}, sp, {}));
}

void MapCamera::PlayTable(float sp, const List<List<float>>& table, Action<> callback) {
  std::vector<Vec3> stops;
  for (auto& entry : table) {
    Vec3 at = GridMgr::Inst->Grid2Pos(int(entry[0]));
    stops.emplace_back(at.x, at.y, entry[1]);
  }
  tasks().start(travel(this, stops, sp, [camera = Ref<MapCamera>(this), callback] {
    // The stops zoom in spite of a locked size, so it is restored before the callback runs.
    if (camera->fLockOSize > 0) camera->ForceSetOSize(camera->fLockOSize);
    if (callback) callback();
  }));
}

}  // namespace Tolvaran
