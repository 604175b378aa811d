/*
 * Turns a click or a dragged rectangle into one order for what it covers. OnModeEnter fixes
 * cmdtype, and the other methods branch on it. On the usual path the base class does the
 * selecting, CheckThing decides what fits, and Apply2Thing carries the order out. Two orders leave
 * that path: cancelling plans gathers steps in selectCancelDatas until DoSelectGrids clears them,
 * and a blueprint is collected while the rectangle is drawn. dragged_ and allow_ count only while
 * DoSelectGrids applies a selection.
 */
#include "ui/logic/ui_logic_mode_command.h"

#include "assets/tf_mgr.h"
#include "core/object/values_as.h"
#include "defs/building_data.h"
#include "defs/enums/building_state.h"
#include "defs/enums/harvest_tag.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/plant_kind.h"
#include "defs/enums/select_mode.h"
#include "defs/enums/thing_type.h"
#include "defs/making_data.h"
#include "defs/plant_data.h"
#include "defs/terrain_def.h"
#include "defs/thing_aspects.h"
#include "defs/thing_def.h"
#include "engine/input/input.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/world.h"
#include "map/areas/area_base.h"
#include "map/areas/area_mgr.h"
#include "map/enums/spread_kind.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/spread_map_data.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "things/buildings/building_thing.h"
#include "things/enums/plant_state.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_mgr.h"
#include "ui/logic/mode_screen.h"
#include "ui/logic/orders/order.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/teaching/teaching_mgr.h"
#include "ui/windows/map_editor/wnd_rpg_path_set.h"
#include "view/map/render_pool.h"
#include "work/orders/animal_commands.h"
#include "work/orders/building_commands.h"
#include "work/orders/command_mgr.h"
#include "work/orders/give.h"
#include "work/orders/work_commands.h"
#include "work/orders/workshop_commands.h"

namespace Tolvaran {

using enum g_emUICommandType;
using State = g_emBuildingState;
using Orders::costsNothing;

namespace {

// The areas that an order shrinks
const char* areaOf(g_emUICommandType type) {
  // Null also tells the callers that the order isn't about an area. A new area order has to be
  // listed here, or CheckThing and Apply2Thing treat it as one for things.
  switch (type) {
    case RemoveStorageArea: return "Storage";
    case RemovePlantArea: return "Plant";
    case RemoveDiscipleAreaPlant: return "DisciplePlant";
    case RemoveTangArea: return "Tang";
    case RemoveAreaBreeding: return "Breeding";
    case RemoveMapFlagArea: return "MapFlagArea";
    case RemoveRoomArea: return "Room";
    case RemoveAreaTrade: return "Trade";
    case RemoveAreaTrap: return "Trap";
    default: return nullptr;
  }
}

// One matching tag is enough. A plant without harvest data gives nothing, so it never matches.
bool givesBy(PlantThing& plant, std::initializer_list<g_emHarvestTag> tags) {
  auto harvest = plant.def->Harvest.get();
  return harvest &&
         std::any_of(tags.begin(), tags.end(), [harvest](auto tag) { return harvest->CheckHarvestTag(tag); });
}

}  // namespace

void UILogicMode_Command::OnModeEnter(const List<Value>& objs) {
  UILogicMode_SelectThingsBase::OnModeEnter(objs);
  auto [type, about, tip] = valuesAs<g_emUICommandType, Value, Str>(objs);  // about: an area's id, or an icon
  cmdtype = type;
  bool single = cmdtype == Explore || cmdtype == AddNpcPathKey;
  SelectThing = !single;
  SelectMode = single ? g_emSelectMode::Single : g_emSelectMode::Rect;
  CheckFog = !single && cmdtype != CancelCMD && cmdtype != ItemBan && !marksPlans();
  // Without a number it becomes -1, which areaAt reads as "no particular trap".
  removetrapid = about.isNumber() ? about.to<int>() : -1;
  if (!marksPlans()) pauseGame(/*lit=*/true);
  if (auto area = areaOf(cmdtype)) AreaMgr::Instance->ShowAllArea(area);
  ModeScreen::beginHead(TFMgr::Get(cmdtype == BlueprintCreat ? "请框选导出的蓝图范围"
                                   : single                  ? "单击选择目标"
                                                             : "单击选择目标，长按框选范围"));
  if (!about.isNumber()) ModeScreen::headIcon(about.toText());
  ModeScreen::commandTip(tip);
  RenderPool::outlineOrders(true);
}

void UILogicMode_Command::OnModeLeave() {
  // Has to end a drag that is still going on as well: it reaches CancelLastGrind, which brings the
  // small map back.
  dropMarks();
  RenderPool::outlineOrders(false);
  AreaMgr::Instance->ShowAllArea({});
  if (cmdtype == AddNpcPathKey) Wnd_RPGPathSet::take(-1);
  ModeScreen::commandTip({});
  UILogicMode_SelectThingsBase::OnModeLeave();
}

ModeButtons UILogicMode_Command::buttons() {
  if (!marksPlans()) return UILogicMode_SelectThingsBase::buttons();
  // Confirm and undo depend on recorded steps, not on a waiting rectangle, since OnDragEnd has
  // already turned that into a step.
  bool marked = !selectCancelDatas.empty();
  return {.confirm = marked, .undo = marked, .dragging = IsDraging};
}

void UILogicMode_Command::OnClickMap(Vec3 pos, int key, int bnt) {
  if (InWaitConfirm) return;  // the selection is answered first
  if (!marksPlans()) return UILogicMode_SelectThingsBase::OnClickMap(pos, key, bnt);
  // A click is a step of its own, so one undo takes back just this click.
  if (bnt == 0) markPlans({key});
}

// The small map lies over cells that the player may want.
void UILogicMode_Command::OnDragBegin(Vec3 pos, int key, int bnt) {
  UILogicMode_SelectThingsBase::OnDragBegin(pos, key, bnt);
  // Or-ing keeps an earlier true: if a second drag begins before the first is cleaned up, the map
  // is already hidden, but it must still come back.
  if (IsDraging) openminimap |= ModeScreen::showSmallMap(false);
}

void UILogicMode_Command::CancelLastGrind() {
  UILogicMode_SelectThingsBase::CancelLastGrind();
  // The flag is reset as it is read, so repeated cancelling doesn't open a small map that this
  // mode didn't hide.
  if (std::exchange(openminimap, false)) ModeScreen::showSmallMap(true);
}

void UILogicMode_Command::OnDraging(Vec3 pos, int key, int bnt) {
  if (cmdtype == BlueprintCreat) {
    Vec3 from = GridMgr::Inst->Grid2Pos(beginkey);
    // Both end cells count, hence the 1 less: with bluemax 20 the reach is 19, and a drag from x =
    // 50 is held between 31 and 69. That makes at most 20 cells to either side.
    constexpr float Reach = bluemax - 1;
    pos = {std::clamp(pos.x, from.x - Reach, from.x + Reach), std::clamp(pos.y, from.y - Reach, from.y + Reach), 0};
  }
  UILogicMode_SelectThingsBase::OnDraging(pos, key, bnt);
}

void UILogicMode_Command::OnDragEnd(Vec3 pos, int key, int bnt) {
  UILogicMode_SelectThingsBase::OnDragEnd(pos, key, bnt);
  if (!marksPlans() || !InWaitConfirm) return;
  // Taken before CancelLastGrind, which gives up the selection that these cells belong to. A plan
  // order doesn't wait for an answer to each rectangle; it becomes a step at once, and the next
  // can be drawn.
  auto cells = LastGrid;
  CancelLastGrind();
  markPlans(cells);
}

void UILogicMode_Command::DoMapRender(const List<int>& grids) {
  if (cmdtype == BlueprintCreat) return DoBlueprintCheck(grids);
  if (!marksPlans()) UILogicMode_SelectThingsBase::DoMapRender(grids);
}

// With a trap id of 1 or more, only that trap counts: for id 7, a cell of trap 8 gives null.
// Otherwise the area of the order's kind at this cell is taken.
AreaBase* UILogicMode_Command::areaAt(int key) const {
  if (cmdtype != RemoveAreaTrap || removetrapid < 1) return AreaMgr::Instance->CheckArea(key, areaOf(cmdtype));
  auto trap = AreaMgr::Instance->FindAreaByID(removetrapid);
  return trap && trap->m_lisGrids.Contains(key) ? trap : nullptr;
}

void UILogicMode_Command::OnApplyFinish(bool did) {
  UILogicMode_SelectThingsBase::OnApplyFinish(did);
  if (auto area = areaOf(cmdtype)) AreaMgr::Instance->ShowAllArea(area);
}

void UILogicMode_Command::DoSelectGrids() {
  if (cmdtype == BlueprintCreat) return offerBlueprint();
  if (marksPlans()) {
    // The steps are moved out first, so the mode holds no marks while the plans are being removed.
    for (auto& step : std::exchange(selectCancelDatas, {}))
      for (int key : step) DoClearBuildingCMD(key);
    return doomed_.clear();
  }
  // All items become what the one under the start of the drag becomes.
  if (auto first =
          cmdtype == ItemBan && InWaitConfirm ? World::Instance->map->Things->GetItemAtGrid(beginkey) : nullptr)
    allow_ = !first->get_Actable();
  // Tells CheckThing and Apply2Thing that a whole selection is being handled, as IsDraging may be
  // over by then. allow_ is emptied afterwards, so that a later order doesn't inherit this answer.
  dragged_ = true;
  UILogicMode_SelectThingsBase::DoSelectGrids();
  dragged_ = false;
  allow_ = {};
}

// --- Which things ---

const char* UILogicMode_Command::foundNoneText() const {
  // Its crown covers cells that the tree doesn't stand on.
  return cmdtype == Log ? "框里没有能砍的树；算树根，不算树冠。{0}" : UILogicMode_SelectThingsBase::foundNoneText();
}

// None means that the order isn't tied to one type of thing. Orders for cells, such as floors,
// fire and areas, rely on it.
g_emThingType UILogicMode_Command::GetThingType() {
  switch (cmdtype) {
    case Log:
    case Mine:
    case Cutoff:
    case Harvest:
    case ClearPlant:
    case ClearMine: return g_emThingType::Plant;
    case Dismantle:
    case ClearBuilding:
    case ReBuilding: return g_emThingType::Building;
    case Melting:
    case ClearItem:
    case ItemBan: return g_emThingType::Item;
    case Hunting: return g_emThingType::Npc;
    default: return g_emThingType::None;
  }
}

// Scripts may offer anything.
static bool isOf(g_emThingType wanted, Thing* t) {
  // For None even a null thing passes. For any other type a true result promises that t isn't
  // null, and the switches below use t on the strength of that.
  return wanted == g_emThingType::None || (t && t->ThingType == wanted);
}

bool UILogicMode_Command::CheckThing(int key, Thing* t) {
  if (TeachingMgr* lesson = TeachingMgr::Instance; lesson && !lesson->acceptsOrder(key, t)) return false;
  auto& map = *World::Instance->map;
  // Area orders are settled by the cell alone, before anything looks at t.
  if (areaOf(cmdtype)) return areaAt(key);
  if (!isOf(GetThingType(), t)) return false;
  auto plant = as<PlantThing>(t);
  bool there = plant && !plant->get_IsHide();
  // A spirit plant is too precious to fall with a whole wood.
  if (plant && plant->bLingPlant && (IsDraging || dragged_) && cmdtype != Harvest) return false;
  switch (cmdtype) {
    case Log:
      // A tree that died by fire is no longer alive but can still be felled.
      return there && givesBy(*plant, {g_emHarvestTag::Cut}) &&
             (plant->get_IsAlive() || plant->get_PlantState() == g_emPlantState::FireDie);
    case Mine:
    case ClearMine: return plant && givesBy(*plant, {g_emHarvestTag::Dig}) && plant->GetHarvestValue() != 0;
    case Harvest:
      return there && plant->GetHarvestValue() != 0 &&
             givesBy(*plant,
                     {g_emHarvestTag::Harvest, g_emHarvestTag::SquatCollection, g_emHarvestTag::StandCollection});
    case Cutoff:
    case ClearPlant: {
      // A hidden plant, or one without plant data, is given the kind Mine, which the next test
      // refuses. Kind Object passes only in the RPG editor.
      auto kind = there && t->def->Plant ? t->def->Plant->Kind : g_emPlantKind::Mine;
      return kind != g_emPlantKind::Mine &&
             (kind != g_emPlantKind::Object || GameWatch::Instance()->Mode == g_emGameMode::EditorRPG);
    }
    case Dismantle: return t->get_IsPlayerThing();
    case ClearBuilding:
    case ItemBan:
    case AddNpcPathKey:
    case Explore: return true;
    case ReBuilding: return as<BuildingThing>(t)->get_BuildingState() == State::Destroied;
    case Melting:
    // At least one piece must be free, not just present: a stack whose FreeCount is 0 is refused.
    case ClearItem: return t->Count != 0 && !t->get_IsHide() && as<ItemThing>(t)->get_FreeCount() > 0;
    case Hunting: {
      auto& npc = *as<Npc>(t);
      return !npc.get_IsHide() && !npc.get_IsDeath() && !npc.IsCorpse && !npc.get_IsPlayerThing() &&
             npc.get_RaceType() == g_emNpcRaceType::Animal;
    }
    case RemoveFloor:
    case ClearFloor: {
      auto top = map.Terrain->GetTerrain(key);
      auto under = map.Terrain->GetTerrainUnder2Top(key);
      // A floor laid over water stays while a building stands on it, since the building would be
      // left on water.
      bool carries = under && under->get_IsWater() && map.Things->GetThingAtGrid(key, g_emThingType::Building);
      return top && top->IsFloor > 0 && !carries;
    }
    case OutFire: return map.Spread->GetSpreadPower(key, g_emSpreadKind::Fire) > 0;
    // Passes any cell that holds something, whether or not it has orders; cancelOrders then
    // removes what there is.
    case CancelCMD:
      return map.Things->GetThingsAtGrid(key).Count() || map.Things->GetNpcByKey(key).Count() ||
             map.Things->GetVirtualBuildings(key).Count();
    default: return false;
  }
}

// --- What happens to them ---

void UILogicMode_Command::Apply2Thing(int key, Thing* t) {
  if (TeachingMgr* lesson = TeachingMgr::Instance;
      lesson && lesson->Ctrl && !Engine::Input::held(Engine::KeyCode::LeftControl))
    return;
  // Things that a spirit lives in take orders one by one only.
  if (dragged_ && t && TongLingMgr::Instance->GetTongLingData(t->ID)) return;
  if (areaOf(cmdtype)) {
    // Looked up again, as the cell can have left its area since CheckThing ran; then nothing
    // happens.
    if (AreaBase* area = areaAt(key)) area->RemoveGrid(key);
    return;
  }
  if (!isOf(GetThingType(), t)) return;
  auto& things = *ThingMgr::Instance;
  switch (cmdtype) {
    case Log: giveOnceAs<CommandCutoff>("Log", t); break;
    case Mine: giveOnce<CommandMine>(t); break;
    case Harvest: giveOnce<CommandHarvest>(t); break;
    case Hunting: giveOnce<CommandHunting>(t); break;
    case Cutoff:
    case ClearPlant:
      // In a sandbox the plant vanishes at once, elsewhere someone has to be ordered to do it. The
      // cast to void gives both branches the same type.
      isSandbox(World::Instance->GameMode) ? things.RemoveThing(t) : void(giveOnce<CommandCutoff>(t, true));
      break;
    case Melting:
      // A banned item is allowed again first, so the ban doesn't stand against the order to melt
      // it.
      if (!t->get_Actable()) t->SetActable(true);
      if (!GameWatch::Instance()->LoadTeachKey.empty()) UILogicMgr::Instance->BasicMode->SelectThing(t);
      giveOnce<CommandMelting>(t);
      break;
    case ClearBuilding:
    case ClearItem:
    case ClearMine: things.RemoveThing(t); break;
    case Dismantle: dismantle(as<BuildingThing>(t)); break;
    case ReBuilding: {
      auto building = as<BuildingThing>(t);
      // The state changes before the materials are asked for; dismantle() keeps the same order
      // when it rebuilds a ruin.
      building->ChangeState(State::WaitMats);
      building->AddMatNeed();
      break;
    }
    case RemoveFloor:
    case ClearFloor:
      isSandbox(World::Instance->GameMode) ? World::Instance->map->Terrain->RemoveTerrain(key)
                                           : void(CommandMgr::Instance->AddSingleCMD("RemoveFloor", key));
      break;
    case Explore: CommandMgr::Instance->AddSingleCMD("Explore", key); break;
    case OutFire: CommandMgr::Instance->AddSingleCMD("OutFire", key); break;
    case AddNpcPathKey: Wnd_RPGPathSet::take(key); break;
    // Works on the whole cell, not only on t, so other items lying there change too.
    case ItemBan: banItems(key); break;
    case CancelCMD: cancelOrders(key); break;
    default: break;
  }
}

// With Ctrl held, ruins are rebuilt and everything else is left alone. Without it, ruins and mere
// plans go at once, and only a building that something was spent on needs an order to be taken
// down.
void UILogicMode_Command::dismantle(BuildingThing* building) {
  auto state = building->get_BuildingState();
  bool ruin = state == State::Destroied;
  if (Engine::Input::held(Engine::KeyCode::LeftControl)) {
    if (!ruin) return;
    building->ChangeState(State::WaitMats);
    building->AddMatNeed();
  } else if (ruin || isMerePlan(building)) {
    ThingMgr::Instance->RemoveThing(building, true);
  } else {
    giveOnce<CommandDismantle>(building);
  }
}

// Virtual buildings are refused here, so callers must handle them separately.
bool UILogicMode_Command::isMerePlan(Thing* t) {
  auto building = as<BuildingThing>(t);
  if (!building || !building->get_IsPlayerThing() || building->def->Building->IsVirtualBuilding > 0) return false;
  auto state = building->get_BuildingState();
  // Compares by position in the enum: a state inserted between WaitMoveHere and WaitBuild counts
  // as a plan too. A building that costs nothing qualifies in any state.
  return (state >= State::WaitMoveHere && state <= State::WaitBuild) || costsNothing(*building);
}

void UILogicMode_Command::banItems(int key) {
  for (auto& t : World::Instance->map->Things->GetThingsAtGrid(key).copy()) {
    if (t->ThingType != g_emThingType::Item) continue;
    // In a selection allow_ decides for all: if the first item was allowed, it is false, so
    // allowed items become banned and banned ones stay so. Without it, each item flips by itself,
    // as when the drag began on a cell without items.
    bool allow = allow_.value_or(!t->get_Actable());
    if (allow != t->get_Actable()) t->SetActable(allow);
  }
}

void UILogicMode_Command::cancelOrders(int key) {
  auto& map = *World::Instance->map;
  // Goes through a copy, so the loop stays valid if removing a command changes what lies on the
  // cell. Each type is tried on each thing, without asking which orders it has.
  for (auto& t : map.Things->GetThingsAtGrid(key).copy())
    for (auto type :
         {"Log", "Mine", "Cutoff", "Harvest", "Dismantle", "RemoveFloor", "Explore", "Melting", "Hunting", "Sacrifice"})
      t->RemoveCommand(type);
  for (auto& npc : map.Things->GetNpcByKey(key)) npc->RemoveCommand("Hunting");
  // Plans on the cell go as well, by the same rules as in the order that cancels only plans.
  DoClearBuildingCMD(key);
}

}  // namespace Tolvaran

#include "ui/logic/ui_logic_mode_command.inc"
