// What happens when a building is finished, and what it means for the map and the colony.
#include "defs/enums/building_state.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/fengshui_rank.h"
#include "defs/enums/thing_type.h"
#include "defs/item_data.h"
#include "defs/terrain_def.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/game_main.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_room.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "map/terrain_mgr.h"
#include "map/things_data.h"
#include "story/enums/achievement_count_kind.h"
#include "story/enums/ill_hand_label.h"
#include "story/enums/ill_hand_type.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/progress/lesson_ids.h"
#include "things/buildings/building_drive.h"
#include "things/buildings/building_helper_base.h"
#include "things/buildings/building_produce.h"
#include "things/buildings/building_thing.h"
#include "things/collier_data.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/remote_storage.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "things/world_warehouse.h"
#include "work/orders/command.h"

namespace Tolvaran {

using enum g_emBuildingState;

void BuildingThing::BuildFinish(bool putdown, bool fightload) {
  bool loading = WorldMgr::Instance->IsLoading, silent = loading || fightload;
  Map& map = *get_map();
  if (!GameMain::Instance->get_SpecialMap())
    PlayerNews::light(IllHandType::Environmental, IllHandLabel::Building, def->Name);
  const bool remade = !loading && (_BuildingState == ChangeMats || _BuildingState == WaitChangeMats);
  if (remade) takeNewMaterial();
  if (!def->Building->FloorDefName.empty())
    map.Terrain->SetTerrain(Key, TerrainMgr::Instance->GetTerraniDef(def->Building->FloorDefName), true,
                            StuffDef ? StuffDef->Name : Str(), Dir, -1, false);
  coverBelow(silent || WorldMgr::Instance->FightLoading);
  if (!RoofDef.empty()) ShowRoof();
  if (IsVirtualBuilding) return finishVirtual();
  if (!silent) tellPlayer();
  if (!putdown) map.Things->RemoveThing(this);
  if (!silent && _BuildingState != g_emBuildingState::WaitMove) {
    ItemDataBeMaterial* material = materialOf(StuffDef);
    ThingBeMadeData* made = def->Building->BeMade;
    int count = material && made ? material->GetCostCount(made->get_RealCostStuffCount()) : 0;
    InheritDataFromMade(StuffDef, count, std::exchange(m_fBuildTempLing, 0.f), m_lisBuildTempCost);
    m_lisBuildTempCost = nullptr;
  }
  DoPreWorking();
  if (_BuildingState == g_emBuildingState::WaitMove && !loading) {
    if (auto queue = savedQueue()) queue->UpdateAfterMove();
    if (DriveMachine) DriveMachine->UpdateAfterMove();
  }
  if (loading) {
    const bool keepsState = _BuildingState == Stoped || _BuildingState == WaitChangeMats ||
                            _BuildingState == ChangeMats || _BuildingState == g_emBuildingState::WaitMove;
    if (!keepsState) set_BuildingState(Working);
    if (IsSleeveSpace()) map.SpaceRing->NotifyBuildingState(this, _BuildingState == Working);
  } else {
    ChangeState(Working);
    // A scene or a tool may finish a blueprint at once: nobody carries its material there any more.
    if (Bag && Bag->AngBegExist()) Bag->RemoveBeg(ThingsBag::emBegType::Build);
  }
  if (!map.Things->AddThing(this) && loading) return PickUp();
  if (!remade) AddLifeArea();  // else it was counted when it was built
  if (Helper) Helper->OnPutDown();
  if (!silent) map.CheckRoom(Key, true, GetRoomCheckKeys());
  if (auto room = as<AreaRoom>(AreaMgr::Instance->CheckArea(Key, "Room"))) room->OnBuildingFinished(Key, this);
  if (!remade) get_world()->Warehouse->AddNewBuilding(def);
  if (!loading && IsSleeveSpace()) get_world()->CheckFinaleAll(0);  // now that it is counted
  requestWaitingItem();
  for (auto& above : map.Things->GetVirtualBuildings(Key))
    if (above->def->Building->IsRoof >= 1) enableRequests(above, true);
}

// A roof goes onto what stands there, a filling changes the ground; anything else pushes aside what lies in its way.
void BuildingThing::coverBelow(bool leaveThings) {
  Map& map = *get_map();
  if (def->Building->IsRoof >= 1) {
    Thing* below = map.Things->GetThingAtGrid(Key, g_emThingType::Building);
    if (!below) below = map.Things->GetThingAtGrid(Key, g_emThingType::Plant);
    if (!below) return;
    bool showsStuff = def->Building->BeMade && def->Building->BeMade->InheritStuffTileID > 0;
    below->RoofDef = def->Name;
    below->RoofStuff = showsStuff && StuffDef ? StuffDef->Name : Str();
    below->ShowRoof();
  } else if (!def->Building->FillTarrain.empty()) {
    map.Terrain->FullTerrain(Key, def->Building->FillTarrain, true);
  } else if (!leaveThings && !IsVirtualBuilding) {
    clearCells();
  }
}

void BuildingThing::clearCells() {
  Map& map = *get_map();
  for (int key : GetObstacle().copy()) {
    ThingMgr::Instance->RemoveThing(map.Things->GetThingAtGrid(key, g_emThingType::Plant));
    auto item = as<ItemThing>(map.Things->GetThingAtGrid(key, g_emThingType::Item));
    if (!item || item->InWhoseBag > 0) continue;
    item->PickUp();
    map.DropItem(item, key, {.found = false, .beside = true});
  }
}

// Floors and roofs bar no cell, so that nothing counts as being in their way. What lies on a shelf stays.
static void clearGround(Thing& laid) {
  for (auto& thing : laid.get_map()->Things->GetThingsAtGrid(laid.Key).copy()) {
    auto item = as<ItemThing>(thing.get());
    if (thing->ThingType == g_emThingType::Plant || (item && item->InWhoseBag <= 0))
      ThingMgr::Instance->RemoveThing(thing);
  }
}

void BuildingThing::finishVirtual() {
  ChangeState(Working);
  if (def->Building->IsFloor >= 1) supplyBuildingOnFloor();
  if (def->Building->DontRemoveVirtual <= 0) {
    if (GameMain::Instance->QuickBuild) clearGround(*this);
    return ThingMgr::Instance->RemoveThing(this, true);
  }
  ThingsData& things = *get_map()->Things;
  if (def->Building->VAddToMap >= 1) things.RemoveThing(this);
  DoPreWorking();
  if (def->Building->VAddToMap >= 1) things.AddThing(this);
}

void BuildingThing::supplyBuildingOnFloor() {
  Map& map = *get_map();
  auto building = as<BuildingThing>(map.Things->GetThingAtGrid(Key, g_emThingType::Building));
  if (!building || building == this) return;
  List<int> cells = building->ColliderData ? building->ColliderData->GetObstacle(building->Key) : List<int>();
  if (cells.empty() || def->Building->IsDoor > 0) cells.Add(building->Key);
  bool carries = std::all_of(cells.begin(), cells.end(), [&](int key) {
    TerrainDef* terrain = map.Terrain->GetTerrain(key);
    return terrain && terrain->CheckVaild(building->def->Building->TerrainAffordanceNeeded);
  });
  if (carries) enableRequests(building, true);
}

void BuildingThing::requestWaitingItem() {
  if (WaittingItem.empty() || GameMain::Instance->QuickBuild) return;
  if (Bag->m_lisItems.empty() && CheckCommand("BagBegItem").empty()) {
    Bag->AddBegItem(WaittingItem, 1, ThingsBag::emBegType::None);
    if (!Bag->AngBegExist()) Bag->FinishBegByRemoteStorage();
  }
  WaittingItem = nullptr;
}

// --- What the player hears of it ---

void BuildingThing::tellPlayer() {
  static const Dict<Str, Str> help{
      {"FengShui", "9"}, {"RefiningCushion", "10"}, {"DanStove", "11"}, {"Building_BookShelf_CangJing", "54"}};
  if (Str topic = help.get(def->Name); !topic.empty()) Stage::Get().ShowMiniHelp(topic, this);
  if (def->Name == "Well") PlayerNews::learn(LessonId::Well);
  if (ProduceMachine) Stage::Get().ShowMiniHelp("18", this);
  EventMgr::Instance->EventTrigger(g_emEvent::BuildingFinished, this);
  if (get_IsPlayerThing()) countForPlayer();
}

void BuildingThing::countForPlayer() {
  using Kind = g_emTreasureBookCountKind;
  auto special = [&](const char* what) { PlayerNews::note(Kind::Special, 1, {what}); };
  std::vector<BuildingThing*> neighbours;
  for (int key : GridMgr::Inst->GetNeighbor(Key))
    if (auto near = as<BuildingThing>(get_map()->Things->GetThingAtGrid(key, g_emThingType::Building));
        near && near->CanWork())  // what is only planned counts once it is finished
      neighbours.push_back(near);
  auto becomesBest = [](BuildingThing* building) {
    building->RefreshFengShui(true);
    return building->get_FengShui() == g_emFengshuiRank::Best;
  };
  auto isTable = [](BuildingThing* b) { return b->def->Name == "Building_SacrificialTable"; };
  if (isTable(this) ? becomesBest(this) : std::any_of(neighbours.begin(), neighbours.end(), [&](auto near) {
        return isTable(near) && becomesBest(near);
      }))
    PlayerNews::count(g_emAchievementCountKind::MakeSacrificialTableBest);
  PlayerNews::note(Kind::Build, 1, {def->Name, StuffDef ? StuffDef->Name : Str()});
  if (!StuffDef) return;
  auto isMetalBed = [](BuildingThing* b) {
    return b->def->Building->IsBed >= 1 && b->StuffDef && b->StuffDef->ElementKind == g_emElementKind::Jin;
  };
  auto isEarthenLight = [](BuildingThing* b) {
    return b->def->Name == "Candlestick" && b->StuffDef && b->StuffDef->ElementKind == g_emElementKind::Tu;
  };
  if (isMetalBed(this)) {
    special("BulidJinBed");
    if (std::ranges::any_of(neighbours, isEarthenLight)) special("BornJinBed");
    if (becomesBest(this)) special("MakeJinBedBest");
  }
  if (StuffDef->ElementKind == g_emElementKind::Tu) {
    if (isEarthenLight(this) && std::ranges::any_of(neighbours, isMetalBed)) special("BornJinBed");
    for (auto near : neighbours)
      if (becomesBest(near) && isMetalBed(near)) {
        special("MakeJinBedBest");
        break;
      }
  }
  auto hasLingWood = [](BuildingThing* b) {
    return b->def->Name == "Building_ItemShelf" && b->Bag && b->Bag->GetItemCount("Item_LingWood") > 0;
  };
  if (def->Name == "Cushion" && std::any_of(neighbours.begin(), neighbours.end(), hasLingWood))
    special("JuLingAroundCushion");
}

}  // namespace Tolvaran
