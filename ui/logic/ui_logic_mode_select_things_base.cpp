#include "ui/logic/ui_logic_mode_select_things_base.h"

#include "engine/draw/pictures.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "view/map/map_camera.h"
#include "view/map/places.h"
#include "view/npc/npc_view.h"

namespace Tolvaran {

void MapMarks::addPicture(Vec2 place, const Str& picture, float scale, Vec2 offset, bool flip) {
  auto mark = make<MapSprite>();
  mark->sprite = Engine::Pictures::get(picture);
  mark->layer = Engine::SortingLayer::Marker;
  mark->scale = {scale, scale};
  mark->offset = offset;
  mark->flipX = flip;
  mark->moveTo(place);
  marks_.push_back(mark);
}

void MapMarks::add(int key, const Str& picture) {
  Vec2 size = Engine::Pictures::get(picture)->size();
  float scale = 0.75f / std::max({size.x, size.y, 0.01f});
  addPicture(toPicture(GridMgr::Inst->Grid2Pos(key)), picture, scale, {}, false);
}

void UILogicMode_SelectThingsBase::OnModeEnter(const List<Value>& objs) {
  UILogicModeBase::OnModeEnter(objs);
  CancelLastGrind();
}

void UILogicMode_SelectThingsBase::OnModeLeave() {
  CancelLastGrind();
  MaxArea = 9999;
  UILogicModeBase::OnModeLeave();
}

// --- What is accepted ---

// The top of what stands on the cell below may be lit.
bool UILogicMode_SelectThingsBase::DoCheckThing(int key, Thing* t, bool ignoreInDark) {
  auto& map = *World::Instance->map;
  int above = GridMgr::Inst->GetGrid(key, g_emGridDir::Up);
  if (CheckFog && !ignoreInDark && map.IsInDark(key) && map.CheckKeyVaild(above) && map.IsInDark(above)) return false;
  return CheckThing(key, t);
}

template <class F>
bool UILogicMode_SelectThingsBase::forAccepted(int key, F&& act) {
  auto& map = *World::Instance->map;
  if (CheckMapVaild && !map.CheckKeyVaild(key)) return false;
  std::vector<Ref<Thing>> things;
  auto type = SelectThing ? GetThingType() : g_emThingType::None;
  if (type == g_emThingType::None)
    things.push_back(nullptr);
  else if (type == g_emThingType::Npc)
    for (auto& npc : map.Things->GetNpcByKey(key)) things.push_back(npc);
  else
    things.push_back(map.Things->GetThingAtGrid(key, type));
  bool any = false;
  for (auto& t : things) {
    if (type != g_emThingType::None && (!t || !t->IsValid)) continue;
    if (!DoCheckThing(key, t)) continue;
    act(t.get());
    any = true;
  }
  return any;
}

void UILogicMode_SelectThingsBase::OnClickMap(Vec3 pos, int key, int bnt) {
  if (bnt != 0 || IsDraging || InWaitConfirm) return;
  if (!SelectThing || GetThingType() != g_emThingType::Npc)
    return OnApplyFinish(forAccepted(key, [&](Thing* t) { Apply2Thing(key, t); }));
  for (auto& npc : NpcView::At(pos)) {
    if (!npc->get_IsSelectAble() || !DoCheckThing(key, npc)) continue;
    Apply2Thing(key, npc);
    return OnApplyFinish(true);
  }
  OnApplyFinish(false);
}

// --- Shapes ---

List<int> UILogicMode_SelectThingsBase::GetShape(int ox, int oy, int ex, int ey) const {
  return SelectMode == g_emSelectMode::Path ? path_.copy() : GridMgr::Inst->GetShape(ox, oy, ex, ey, SelectMode);
}

static int nearestCell(Vec3 pos) { return GridMgr::Inst->P2Key(int(pos.x), int(pos.y), true); }

void UILogicMode_SelectThingsBase::showShape() {
  int ox, oy, ex, ey;
  GridMgr::Inst->Key2P(beginkey, ox, oy);
  GridMgr::Inst->Key2P(endkey, ex, ey);
  auto shape = GetShape(ox, oy, ex, ey);
  if (shape.Count() >= MaxArea) return;
  LastGrid = shape;
  marks_.clear();
  DoMapRender(LastGrid);
  auto camera = MapCamera::get_Instance();
  if (!camera || beginkey == endkey) return;
  camera->DrawRectBegin = Vec3(float(std::min(ox, ex)), float(std::min(oy, ey)));
  camera->DrawRectEnd = Vec3(float(std::max(ox, ex) + 1), float(std::max(oy, ey) + 1));
}

void UILogicMode_SelectThingsBase::MoveShape(int key) {
  auto& grid = *GridMgr::Inst;
  endkey = nearestCell(grid.Grid2Pos(endkey) + grid.Grid2Pos(key) - grid.Grid2Pos(beginkey));
  beginkey = key;
  showShape();
}

void UILogicMode_SelectThingsBase::MoveBuildPos(Vec3 offset) {
  if (InWaitConfirm) MoveShape(nearestCell(GridMgr::Inst->Grid2Pos(beginkey) + offset));
}

void UILogicMode_SelectThingsBase::OnDragBegin(Vec3 pos, int, int bnt) {
  if (!drags(bnt) || IsDraging) return;
  IsDraging = true;
  beginkey = nearestCell(pos);
  endkey = 0;
  path_.Clear();
}

void UILogicMode_SelectThingsBase::OnDraging(Vec3 pos, int, int bnt) {
  int key = nearestCell(pos);
  if (!drags(bnt) || !IsDraging || key == endkey) return;
  endkey = key;
  if (!path_.Contains(key)) path_.Add(key);
  showShape();
}

void UILogicMode_SelectThingsBase::OnDragEnd(Vec3, int, int) {
  if (std::exchange(IsDraging, false) && LastGrid.Count()) InWaitConfirm = true;
}

void UILogicMode_SelectThingsBase::DoMapRender(const List<int>& grids) {
  if (icon.empty()) return;
  for (int key : grids) forAccepted(key, [&](Thing*) { marks_.add(key, icon); });
}

void UILogicMode_SelectThingsBase::CancelLastGrind() {
  marks_.clear();
  LastGrid = List<int>::make();
  IsDraging = InWaitConfirm = false;
  if (MapCamera::Instance) MapCamera::Instance->DrawRectBegin = MapCamera::Instance->DrawRectEnd = {};
}

void UILogicMode_SelectThingsBase::DoSelectGrids() {
  auto cells = LastGrid;
  CancelLastGrind();
  bool did = false;
  for (int key : cells) did |= forAccepted(key, [&](Thing* t) { Apply2Thing(key, t); });
  OnApplyFinish(did);
}

}  // namespace Tolvaran

#include "ui/logic/ui_logic_mode_select_things_base.inc"
