/*
 * Draws lines on the map's shared LineView and tells its own lines apart by id. Lines to the
 * pointed spot and links to picked targets are two stacks, each with a counter: drawing takes the
 * next id, erasing gives back the last one. Pointing starts afresh with every call, while links
 * stay until they are taken off or replaced.
 */
#include "ui/logic/aim.h"

#include "map/grid_mgr.h"
#include "things/thing.h"
#include "view/map/map_camera.h"
#include "view/map/map_render.h"

namespace Tolvaran {

namespace {

// The two id ranges start 9000 apart, so up to 9000 pointing lines fit before they would reach the
// links.
constexpr int FirstLine = 999, FirstLink = 9999;
constexpr Color Valid{0, 1, 0, 1}, Picked{1, 0.435f, 0, 1};

void draw(int id, Thing* from, Thing* target, Vec3 place, Color color) {
  if (!MapRender::Instance || !MapRender::Instance->LineView || !from) return;
  auto& lines = *MapRender::Instance->LineView;
  lines.SetLineBegin(id, from);
  target ? lines.LinkTarget(target, id) : lines.LinkTarget(place, id);
  lines.SetColor(color, id);
}

void erase(int id) {
  if (!MapRender::Instance || !MapRender::Instance->LineView) return;
  MapRender::Instance->LineView->SetLine(id);
  MapRender::Instance->LineView->ClearLineBegin(id);
}

}  // namespace

void Aim::point(const Things& from, Thing* target, Vec3 place, bool valid) {
  endPointing();
  for (auto& actor : from) draw(FirstLine + lines_++, actor, target, place, valid ? Valid : MapMarks::Bad);
  // A valid target needs no tint, as the line ends on it. An empty place or an invalid target has
  // its cell coloured.
  if (!target || !valid)
    marker_.tint(target ? target->Key : GridMgr::Inst->Pos2Grid(place), valid ? MapMarks::Good : MapMarks::Bad);
}

void Aim::endPointing() {
  while (lines_) erase(FirstLine + --lines_);
  marker_.clear();
}

void Aim::link(Thing* from, Thing* to) { draw(FirstLink + links_++, from, to, {}, Picked); }

void Aim::linkAll(Thing* from, const Things& targets) {
  while (links_) unlinkLast();
  for (auto& target : targets) link(from, target);
}

void Aim::unlinkLast() {
  if (links_) erase(FirstLink + --links_);
}

void Aim::clear() {
  endPointing();
  // An empty list removes the old links and draws none.
  linkAll(nullptr, {});
}

// Whoever follows somebody stays with him.
void Aim::lookAt(Vec3 place, float size) {
  // The camera glides only if it isn't locked to a thing that is still valid.
  auto camera = MapCamera::get_Instance();
  if (camera && !(camera->lockthing && camera->lockthing->IsValid)) camera->GlideTo(place, size);
}

}  // namespace Tolvaran
