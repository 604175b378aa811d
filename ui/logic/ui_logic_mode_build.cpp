#include "ui/logic/ui_logic_mode_build.h"

#include "assets/tf_mgr.h"
#include "defs/building_data.h"
#include "defs/thing_def.h"
#include "engine/draw/pictures.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/running.h"
#include "map/things_data.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_collider_data.h"
#include "things/thing_mgr.h"
#include "ui/framework/input_mgr.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "uikit/root.h"
#include "view/things/building_view.h"

namespace Tolvaran {

void UILogicMode_Build::OnModeEnter(const List<Value>& objs) {
  UILogicMode_SelectThingsBase::OnModeEnter(objs);
  auto given = [&](int i) { return i < objs.Count() ? objs[i] : Value(); };
  def = ThingMgr::Instance->GetDef(g_emThingType::Building, objs[0].toText());
  StuffDef = given(1).isNull() ? ThingMgr::WoodDef.get() : as<ThingDef>(given(1).toObject());
  MoveBuilding = as<BuildingThing>(given(2).toObject());
  MoveBuildingItem = as<ItemThing>(given(3).toObject());
  dir = MoveBuilding ? MoveBuilding->Dir : g_emThingDir::Down;
  SelectThing = CheckFog = false;
  auto shape = MoveBuilding ? g_emSelectMode::Single : def->Building->BuildMode;
  outline_ = shape == g_emSelectMode::Line;
  SelectMode = shape > g_emSelectMode::Single ? g_emSelectMode::Rect : g_emSelectMode::Single;
  if (!planning_) planning_.emplace();
  ChangeDir();
  if (Wnd_GameMain::get_HasInstance())
    Wnd_GameMain::get_Instance()->BeginHeadMsg(TFMgr::Get(single() ? "选择建造地点" : "框选铺设范围"));
}

void UILogicMode_Build::OnModeLeave() {
  planning_.reset();
  mapPicture().CleanTileData(g_emTileMapType::BuildingShowUI);
  MoveBuilding = nullptr;
  MoveBuildingItem = nullptr;
  UILogicMode_SelectThingsBase::OnModeLeave();
}

// --- Shape ---

void UILogicMode_Build::ChangeDir() {
  if (def->Collider) coldata->Init(def->Collider->GetGridsData(dir, def), def->Collider->GetOffset(dir, def));
}

void UILogicMode_Build::DoBuildRot() {
  using enum g_emThingDir;
  auto ways = def->Building->get_Orientation();
  auto next = dir == Up ? Right : dir == Right ? Down : dir == Down ? Left : Up;
  bool sideways = next == Left || next == Right;
  dir = ways.Contains(Down) ? next : sideways ? Left : Right;
  ChangeDir();
  if (LastGrid.Count()) MoveShape(beginkey);
}

List<int> UILogicMode_Build::GetShape(int ox, int oy, int ex, int ey) const {
  if (single()) return {GridMgr::Inst->P2Key(ox, oy)};
  return GridMgr::Inst->GetRectGrid(ox, oy, ex, ey, outline_);
}

void UILogicMode_Build::pick(int key) {
  beginkey = endkey = key;
  MoveShape(key);
}

// A single building follows the pointer until its place is picked.
void UILogicMode_Build::OnUpdate(int key, float) {
  bool typing = UI::Root::instance()->get_focus();
  if (!typing && InputMgr::Instance && InputMgr::Instance->GetInputKeyDown("RotBuilding")) DoBuildRot();
  if (single() && !InWaitConfirm && key > 0 && key != beginkey) pick(key);
}

void UILogicMode_Build::OnClickMap(Vec3, int key, int bnt) {
  if (bnt != 0 || key <= 0) return;
  if (single()) {
    pick(key);
    InWaitConfirm = true;
  } else if (InWaitConfirm) {
    MoveShape(key);
  }
}

void UILogicMode_Build::DoMapRender(const List<int>& grids) {
  using enum g_emTileMapType;
  constexpr int Covered = 2, Workspace = 3;
  constexpr Color Good{0, 1, 0, 0.8f}, Bad{1, 0, 0, 1}, Free{1, 0.92f, 0.02f, 1};
  mapPicture().CleanTileData(BuildingShowUI);
  auto map = World::Instance->map.get();
  for (int key : grids) {
    std::vector<Cell> cells;
    CheckPutDown(
        def, key, map, coldata, StuffDef, dir, [&](int cell) { return changesMaterial(cell); }, &cells);
    for (auto& cell : cells) {
      if (!map->CheckKeyVaild(cell.key)) continue;
      mapPicture().SetTileData(BuildingShowUI, cell.key, 0, cell.workspace ? Workspace : Covered);
      mapPicture().SetTileColor(BuildingShowUI, cell.key, 0, !cell.fits ? Bad : cell.workspace ? Free : Good);
    }
  }
  if (!single() || def->TexPath.empty() || grids.empty()) return;
  auto covered = coldata->GetObstacle(grids[0]);
  auto view = def->Building->GetViewDir(dir);
  Str path = BuildingView::GetBaseSprPath(def->GetTexPath(), StuffDef, view, def);
  marks_.addPicture(BuildingView::placeOn(covered.empty() ? grids : covered), path, def->TexScale,
                    {0, BuildingView::Foot}, view == g_emThingDir::Left && path.sv().ends_with("_R"));
}

// --- Planning ---

// Walls and doors can get another material where they stand.
bool UILogicMode_Build::changesMaterial(int key) const {
  if (def->Building->IsDoor <= 0 && def->Building->IsWall <= 0) return false;
  auto there = as<BuildingThing>(World::Instance->map->Things->GetThingAtGrid(key, g_emThingType::Building));
  if (!there || there->def != def || there->Key != key || !there->StuffDef || there->StuffDef == StuffDef) return false;
  auto state = there->get_BuildingState();
  return (state == g_emBuildingState::Working || state == g_emBuildingState::WaitChangeMats) &&
         !TongLingMgr::Instance->IsJingGuai(there->ID);
}

bool UILogicMode_Build::CheckThing(int key, Thing*) {
  return CheckThing(def, key, World::Instance->map, coldata, StuffDef, dir,
                    [this](int cell) { return changesMaterial(cell); }) > 0;
}

void UILogicMode_Build::DoSelectGrids() {
  int last = beginkey;
  UILogicMode_SelectThingsBase::DoSelectGrids();
  mapPicture().CleanTileData(g_emTileMapType::BuildingShowUI);
  if (MoveBuilding && _did) return UILogicMgr::Instance->ToDefaultMode();
  if (!single()) return;
  auto range = coldata->GetRange(last);
  int width = range.Count() == 2 ? int(range[1].x - range[0].x) + 1 : 1;
  pick(GridMgr::Inst->P2Key(last % GridMgr::Inst->Size + width, last / GridMgr::Inst->Size, true));
  InWaitConfirm = true;
}

void UILogicMode_Build::Apply2Thing(int key, Thing*) { plan(key); }

void UILogicMode_Build::plan(int key) {
  auto map = World::Instance->map.get();
  auto& things = *ThingMgr::Instance;
  if (changesMaterial(key)) {
    static_cast<BuildingThing*>(map->Things->GetThingAtGrid(key, g_emThingType::Building))
        ->AddChangeMatsNeed(StuffDef->Name);
    return;
  }
  auto& data = *def->Building;
  if (data.IsVirtualBuilding > 0) {
    for (auto& there : map->Things->GetVirtualBuildings(key).copy()) {
      auto& other = *there->def->Building;
      if (there->def == def && there->StuffDef == StuffDef) return;
      if ((data.IsFloor > 0 && other.IsFloor > 0) || (data.IsRoof > 0 && other.IsRoof > 0)) things.RemoveThing(there);
    }
  } else if (auto wall = map->Things->GetThingAtGrid(key, g_emThingType::Building)) {
    things.RemoveThing(wall);  // only a plan: a door comes there
  }
  auto building = things.AddBuildingThing(key, def->Name, map, StuffDef ? StuffDef->Name : Str(), dir,
                                          g_emFightCamp::Player, MoveBuilding);
  if (!building || !MoveBuilding) return;
  MoveBuilding->WaitMove(building, MoveBuildingItem != nullptr);
  if (MoveBuildingItem) MoveBuildingItem->AddCommand("MoveBuilding", {building->ID});
}

}  // namespace Tolvaran

#include "ui/logic/ui_logic_mode_build.inc"
