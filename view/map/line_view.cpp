/*
 * Keeps numbered lines over the map, each a renderer on a child object made when first needed.
 * Some are given their points once through SetLine(); others are links, whose ends onLateFrame()
 * looks up every frame and passes to the same SetLine(). lines, links and lineBegin are keyed by
 * the same number, so one number means one line in all three.
 */
#include "view/map/line_view.h"

#include "engine/scene/scene_object.h"
#include "map/grid_mgr.h"
#include "npc/where_seen.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "view/map/places.h"
#include "view/npc/npc_view.h"

namespace Tolvaran {

using Engine::LineRenderer;
using Engine::SceneObject;

LineRenderer* LineView::GetLine(int index, bool create) {
  auto& line = lines[index];
  // Asking without `create` may leave an empty entry under this number, so users of lines must
  // expect null.
  if (line || !create) return line;
  line = SceneObject::create(std::to_string(index), object())->add<LineRenderer>();
  line->sortingLayer = Engine::SortingLayer::Marker;
  line->startWidth = line->endWidth = 0.05f;
  line->startColor = line->endColor = {1, 1, 1, 0.6f};
  return line;
}

void LineView::SetLine(const List<Vec3>& poss, int index, std::optional<Vec3> beginpos) {
  LineRenderer* line = GetLine(index);
  line->points.clear();
  auto add = [&](Vec3 place) {
    Vec2 at = toPicture(place);
    line->points.push_back({at.x, at.y, 0});
  };
  // A given start goes before the View's place; with neither, the line runs through the listed
  // points alone. An empty list leaves the line without points, as a start by itself is not added.
  if (!poss.empty() && (beginpos || View)) add(beginpos ? *beginpos : View->get_Pos());
  for (Vec3 place : poss) add(place);
}

void LineView::SetLine(const List<int>& keys, int index, std::optional<Vec3> beginpos) {
  auto places = List<Vec3>::make();
  for (int key : keys) places.Add(GridMgr::Inst->Grid2Pos(key));
  SetLine(places, index, beginpos);
}

void LineView::SetLine(int index) {
  // The link must go as well, or the next late frame would make the line again.
  links.Remove(index);
  lineBegin.Remove(index);
  auto line = lines.find(index);
  if (line == lines.end()) return;
  if (line->second) line->second->object()->destroy();
  lines.erase(line);
}

void LineView::SetLineBegin(int id, Thing* t, std::optional<Vec3> pos) {
  auto begin = make<LinkData>();
  // Without a thing the ID is 0, and placeOf() then uses the fixed place.
  begin->ThingID = t ? t->ID : 0;
  begin->Pos = pos.value_or(Vec3());
  lineBegin[id] = begin;
}

void LineView::LinkTarget(Vec3 pos, int index) {
  // Replaces an earlier target of this number; the line itself is first drawn in onLateFrame().
  links[index] = new LinkData;
  links[index]->Pos = pos;
}

void LineView::LinkTarget(Thing* t, int index) {
  links[index] = new LinkData;
  links[index]->ThingID = t->ID;
}

void LineView::SetColor(Color c, int index) {
  LineRenderer* line = GetLine(index);
  line->startColor = line->endColor = c;
}

void LineView::SetWidth(float sw, float ew, int index) {
  LineRenderer* line = GetLine(index);
  line->startWidth = sw;
  line->endWidth = ew;
}

// Nothing once the thing has gone. What lies in a bag is where its bearer is.
std::optional<Vec3> LineView::placeOf(const LinkData& end) const {
  if (end.ThingID < 1) return end.Pos;
  Thing* thing = ThingMgr::Instance->FindThingByID(end.ThingID);
  auto item = as<ItemThing>(thing);
  // If the bearer cannot be found, the item's own place is used.
  if (item && item->InWhoseBag > 0)
    if (Thing* bearer = ThingMgr::Instance->FindThingByID(item->InWhoseBag)) thing = bearer;
  return thing ? std::optional(whereSeen(*thing)) : std::nullopt;
}

void LineView::onLateFrame() {
  if (!ThingMgr::Instance) return;  // the game has ended, its scene goes in the next frame
  // SetLine() changes lines but not links, so this loop may call it while walking the links.
  for (auto& [index, link] : links) {
    auto target = placeOf(*link);
    std::optional<Vec3> begin;
    // A start of its own counts only without a View. If its thing has gone, the link is skipped
    // and the line keeps its last points.
    if (auto from = lineBegin.get(index); from && !View && !(begin = placeOf(*from))) continue;
    // The same holds for a target that has gone: the points stay until SetLine(index) ends the
    // line.
    if (target) SetLine(List<Vec3>{*target}, index, begin);
  }
}

}  // namespace Tolvaran

#include "view/map/line_view.inc"
