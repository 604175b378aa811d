/*
 * Turns a rectangle drawn on the map into cells of an area. OnModeEnter fixes the type of area
 * from the order it is given, and DoMapRender tints the cells while the frame is being laid out.
 * DoSelectGrids then looks up the area to extend and keeps it in area_ while the base class works
 * through the selection; Apply2Thing adds cells to it, or founds it with the first cell if there
 * is none. A lesson can refuse the frame as soon as the drag ends.
 */
#include "ui/logic/ui_logic_mode_area.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "core/object/values_as.h"
#include "defs/area_type_def.h"
#include "defs/enums/select_mode.h"
#include "defs/enums/ui_command_type.h"
#include "defs/terrain_def.h"
#include "game/define/game_define.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "map/areas/area_base.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_plant.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "things/plants/plant_thing.h"
#include "ui/logic/mode_screen.h"
#include "ui/teaching/teaching_mgr.h"
#include "ui/windows/tips/wnd_public_tips.h"

namespace Tolvaran {

Str UILogicMode_Area::GetAreaName(g_emUICommandType type) {
  using enum g_emUICommandType;
  switch (type) {
    case AreaStorage: return "Storage";
    case AreaPlant: return "Plant";
    case DiscipleAreaPlant: return "DisciplePlant";
    case AreaTang: return "Tang";
    case AreaBreeding: return "Breeding";
    case MapFlagArea: return "MapFlagArea";
    case RoomArea: return "Room";
    case AreaTrade: return "Trade";
    case AreaTrap: return "Trap";
    default: return {};
  }
}

void UILogicMode_Area::OnModeEnter(const List<Value>& objs) {
  UILogicMode_SelectThingsBase::OnModeEnter(objs);
  SelectThing = false;
  // One more than the map has cells, so no rectangle reaches it.
  MaxArea = GridMgr::Inst->GridCount + 1;
  auto [type, area] = valuesAs<g_emUICommandType, int>(objs);
  cmdtype = type;
  awaitsCrop_ = false;
  AreaName = GetAreaName(cmdtype);
  GException::G_Assert(!AreaName.empty(), "no area");
  // Without a second value the area is looked up later, under the cell where the rectangle begins.
  beginid = objs.Count() > 1 ? area : -1;
  SelectMode = g_emSelectMode::Rect;
  pauseGame(/*lit=*/true);
  showAreas();
  ModeScreen::beginHead(TFMgr::Get("请框选区域范围!"));
}

void UILogicMode_Area::showAreas() const {
  if (GameWatch::Instance()->Mode != g_emGameMode::EditorRPG) AreaMgr::Instance->ShowAllArea(AreaName);
}

void UILogicMode_Area::DoMapRender(const List<int>& grids) {
  constexpr Color Accepted{0.4f, 0.9f, 1, 0.6f};
  auto& areas = *AreaMgr::Instance;
  // No area takes the ground of another one of its group.
  bool begun = beginid > 0 || areas.CheckArea(beginkey, AreaName);
  const Str group = AreaMgr::GetDef(AreaName)->AreaType;
  for (int key : grids) {
    if (!World::Instance->map->CheckKeyVaild(key)) continue;
    // Ground of the same type is free to take only once the area has begun, so the order of the
    // cells counts. After an accepted free cell, a Storage cell is accepted too; if the first cell
    // is unusable, that same Storage cell is marked bad.
    const bool taken = areas.CheckType(key, group) && !(begun && areas.CheckArea(key, AreaName));
    const bool accepted = DoCheckThing(key, nullptr) && !taken;
    begun |= accepted;
    marks_.tint(key, accepted ? Accepted : MapMarks::Bad);
  }
  soil_ = soilOf(grids);
}

ModeButtons UILogicMode_Area::buttons() {
  ModeButtons buttons = UILogicMode_SelectThingsBase::buttons();
  // The soil shows while a frame is laid out, the reminder about the crop only once it is gone.
  if (!LastGrid.empty() && !soil_.empty()) buttons.note = soil_;
  if (LastGrid.empty() && awaitsCrop_)
    buttons.note = TFMgr::Get("田里种什么还没定：返回后点这块田来选。点到野草，便再点一下。");
  return buttons;
}

Str UILogicMode_Area::soilOf(const List<int>& cells) const {
  if (cmdtype != g_emUICommandType::AreaPlant) return {};
  auto& map = *World::Instance->map;
  std::vector<float> found;
  for (int key : cells) {
    const float fertility = map.CheckKeyVaild(key) && !map.IsInDark(key) ? map.GetFertility(key) : 0;
    if (fertility > 0) found.push_back(fertility);
  }
  if (found.empty()) return {};
  // That of a cell in the frame, as the cell itself tells it: an average can fall between two words.
  auto middle = found.begin() + found.size() / 2;
  // Only the middle element gets its sorted place, which is enough. With 0.2, 0.9, 0.5 and 0.7 it
  // is the one at index 2, 0.7.
  std::nth_element(found.begin(), middle, found.end());
  return TFMgr::Get(GameDefine::GetValueByMap(GameDefine::FertilityDesc, *middle));
}

void UILogicMode_Area::OnModeLeave() {
  if (InWaitConfirm && !isCancel) Wnd_PublicTips::PopupToCheterSimple(TFMgr::Get("区域没有确认，不会划出"));
  AreaMgr::Instance->ShowAllArea({});
  UILogicMode_SelectThingsBase::OnModeLeave();
}

// A lesson takes only what covers all of its cells.
void UILogicMode_Area::OnDragEnd(Vec3 pos, int key, int bnt) {
  UILogicMode_SelectThingsBase::OnDragEnd(pos, key, bnt);
  TeachingMgr* lesson = TeachingMgr::Instance;
  if (!lesson || !lesson->IsTeachArea || !InWaitConfirm) return;
  if (!lesson->CanBuild(LastGrid)) return CancelLastGrind();
  lesson->selectitems.Clear();
  lesson->CheckTeachArea();
}

bool UILogicMode_Area::CheckThing(int key, Thing*) {
  using enum g_emUICommandType;
  auto& map = *World::Instance->map;
  auto terrain = map.Terrain->GetTerrain(key);
  if (!terrain) return false;
  // These four need only terrain; the others also need walkable ground without a building or a
  // bLingPlant, and AreaPlant some fertility.
  if (cmdtype == AreaTang || cmdtype == MapFlagArea || cmdtype == RoomArea || cmdtype == AreaTrap) return true;
  auto plant = as<PlantThing>(map.Things->GetThingAtGrid(key, g_emThingType::Plant));
  return map.CheckGridWalkAble(key, false) && !map.Things->GetThingAtGrid(key, g_emThingType::Building) &&
         !(plant && plant->bLingPlant) && (cmdtype != AreaPlant || terrain->Fertility > 0);
}

void UILogicMode_Area::DoSelectGrids() {
  auto& areas = *AreaMgr::Instance;
  area_ = beginid > 0 ? areas.FindAreaByID(beginid) : areas.CheckArea(beginkey, AreaName);
  // An id that belongs to another type of area drops the selection before anything is applied.
  if (area_ && area_->def->Name != AreaName) return Reset();
  UILogicMode_SelectThingsBase::DoSelectGrids();
  // Read after the base class has run, since area_ may have been founded just then.
  auto field = as<AreaPlant>(area_);
  awaitsCrop_ = field && field->PlantName.empty();
  area_ = nullptr;
}

void UILogicMode_Area::Apply2Thing(int key, Thing*) {
  if (area_) return area_->AddGrid(key);
  // CreateArea takes the first cell itself. If it gives null, the next cell tries again.
  area_ = AreaMgr::Instance->CreateArea(AreaName, key, World::Instance->map);
  if (area_ && cmdtype == g_emUICommandType::RoomArea) area_->ChangeName("_SYSROOM_");
}

void UILogicMode_Area::OnApplyFinish(bool did) {
  UILogicMode_SelectThingsBase::OnApplyFinish(did);
  showAreas();
}

}  // namespace Tolvaran

#include "ui/logic/ui_logic_mode_area.inc"
