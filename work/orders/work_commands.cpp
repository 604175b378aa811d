#include "work/orders/work_commands.h"

#include "core/log/assert.h"
#include "defs/enums/building_state.h"
#include "defs/enums/produce_kind.h"
#include "defs/terrain_def.h"
#include "defs/thing_def.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_room.h"
#include "map/enums/path_end_mode.h"
#include "map/enums/spread_kind.h"
#include "map/enums/weather_kind.h"
#include "map/map.h"
#include "map/spread_map_data.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "map/weather_map_data.h"
#include "npc/enums/npc_rank.h"
#include "npc/enums/npc_specail_flag.h"
#include "npc/npc.h"
#include "story/enums/treasure_book_count_kind.h"
#include "things/buildings/building_drive.h"
#include "things/buildings/building_produce.h"
#include "things/buildings/building_thing.h"
#include "things/plants/plant_thing.h"
#include "things/player_news.h"
#include "things/space_thing.h"
#include "things/things_bag.h"
#include "work/reach.h"
#include "work/toils/toil_on.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;

static bool ownerTouched(Command* cmd, Npc* npc) { return canReach(npc, cmd->get_OwnerThing()->Key, Mode_::Touch); }
static bool ownerEntered(Command* cmd, Npc* npc) { return canReach(npc, cmd->get_OwnerThing()->Key, Mode_::OnPos); }

bool CommandMine::CouldBeFind(Npc* npc) { return ownerTouched(this, npc); }
bool CommandRemoveFloor::CouldBeFind(Npc* npc) { return ownerTouched(this, npc); }
bool CommandMelting::CouldBeFind(Npc* npc) { return ownerTouched(this, npc); }
bool CommandHunting::CouldBeFind(Npc* npc) { return ownerTouched(this, npc); }
bool CommandHarvest::CouldBeFind(Npc* npc) { return ownerEntered(this, npc); }
bool CommandDismantle::CouldBeFind(Npc* npc) { return canTouch(npc, get_OwnerThing()); }
bool CommandSlaughterBoss::CouldBeFind(Npc* npc) { return canTouch(npc, get_OwnerThing()); }
bool CommandAlarmbell::CouldBeFind(Npc* npc) { return canTouch(npc, get_OwnerThing()); }

// --- Felling and clearing ---

void CommandCutoff::OnInit(const List<Value>& objs) { carry = !objs.empty() && objs[0].toBool(); }

bool CommandCutoff::CouldBeFind(Npc* npc) {
  if (!ownerTouched(this, npc)) return false;
  set_WorkParam1(carry);
  return true;
}

void CommandCutoff::DoAdd() {
  Thing* plant = get_OwnerThing();
  if (!plant || !plant->def) return Command::DoAdd();
  PlayerNews::note(g_emTreasureBookCountKind::FinishedCMD, 1, {CommandType, plant->def->Name});
}

// --- Buildings ---

bool CommandBuild::CouldBeFind(Npc* npc) { return canTouch(npc, get_OwnerThing()); }
bool CommandBuild::CheckRemoveAble() {
  auto building = as<BuildingThing>(get_OwnerThing());
  return !building || building->get_BuildingState() == g_emBuildingState::Working;
}

bool CommandFixBuilding::CouldBeFind(Npc* npc) { return canTouch(npc, get_OwnerThing()); }
bool CommandFixBuilding::CheckRemoveAble() {
  auto building = as<BuildingThing>(get_OwnerThing());
  return !building || building->Hp >= building->get_MaxHp() ||
         building->get_BuildingState() == g_emBuildingState::Destroied;
}

BuildingThing* CommandMoveBuilding::placeholder() const { return thingOf<BuildingThing>(MoveToID); }
void CommandMoveBuilding::OnInit(const List<Value>& objs) { MoveToID = objs[0]; }

bool CommandMoveBuilding::CheckRemoveAble() {
  auto place = placeholder();
  return !place || !place->IsValid;
}

bool CommandMoveBuilding::CouldBeFind(Npc* npc) {
  Thing* owner = get_OwnerThing();
  if (auto building = as<BuildingThing>(owner)) {
    if (building->WorkerCount > 0 || building->Lock->get_IsLocked() || !canTouch(npc, building)) return false;
  } else if (!ownerTouched(this, npc)) {
    return false;
  }
  auto place = placeholder();
  return place && place->IsValid && canTouch(npc, place);
}

void CommandMoveBuilding::OnFinished(bool did) {
  Command::OnFinished(did);
  Ref<BuildingThing> place = placeholder();
  if (!place) return;
  ThingMgr::Instance->RemoveThing(place, true);
  if (auto building = as<BuildingThing>(get_OwnerThing())) building->QuitWaitMove();
}

// --- Dirt ---

void CommandClean::show(bool dirty) {
  auto map = World::Instance->map.get();
  map->AddBeauty(get_GridKey(), dirty ? -10 : 10);
  auto picture = Stage::Get().get_MapPicture();
  dirty ? picture->AddDust(get_GridKey()) : picture->RemoveDust(get_GridKey());
}

void CommandClean::updateRoom() {
  if (auto room = AreaMgr::Instance->roomAt(get_GridKey())) room->UpdateData(1);
}

void CommandClean::OnInit(const List<Value>&) {
  show(true);
  updateRoom();
}
void CommandClean::OnAfterLoad() {
  if (get_OwnerThing()) show(true);
}
void CommandClean::OnFinished(bool did) {
  Command::OnFinished(did);
  show(false);
  updateRoom();
}

bool CommandClean::CheckRemoveAble() {
  auto weather = World::Instance->Weather.get();
  Thing* owner = get_OwnerThing();
  bool rains = weather && weather->CurWeather == g_emWeatherKind::Rain;
  return rains && owner && !owner->AtRoom && World::RandomRate(weather->CurWeatherWeight * 0.005f);
}

bool CommandClean::CouldBeFind(Npc* npc) { return npc->CheckKeyStayOK(get_GridKey()) && ownerEntered(this, npc); }

// --- Fields ---

bool CommandPlant::CouldBeFind(Npc* npc) {
  auto field = as<SpaceThing>(get_OwnerThing());
  auto grown = field ? as<PlantThing>(field->get_CurThing()) : nullptr;
  if (grown && grown->def->Name == PlantName && grown->get_IsAlive()) return false;  // sown already
  return ownerEntered(this, npc);
}

void CommandBirthMe::OnInit(const List<Value>& objs) {
  set_WorkParam(objs[0]);
  set_WorkParam0(objs[1]);
}
bool CommandBirthMe::CouldBeFind(Npc* npc) { return npc->CheckKeyStayOK(get_GridKey()); }

// --- Workshops ---

void CommandMakeItem::OnInit(const List<Value>& objs) {
  GException::G_Assert(!objs.empty(), "what is to be made?");
  ProduceKind = objs[0];
}

bool CommandMakeItem::CouldBeFind(Npc* npc) {
  auto building = as<BuildingThing>(get_OwnerThing());
  if (!building) return ownerEntered(this, npc);
  if (building->DriveMachine && !building->DriveMachine->Driving) return false;
  auto queue = building->ProduceMachine.get();
  if (!queue || queue->GetTaskCount() < 1 || building->CheckWorkSpace(true) < 1) return false;
  bool personal = ProduceKind == g_emProduceKind::RefiningDan || ProduceKind == g_emProduceKind::Refining;
  int maker = queue->GetTask(0)->Maker;  // none: ordered at the stove, for whoever is able
  return (!personal || maker == 0 || maker == npc->ID) && canTouch(npc, building);
}

// --- Fires ---

bool CommandOutFire::CheckRemoveAble() {
  return World::Instance->map->Spread->GetSpreadPower(get_GridKey(), g_emSpreadKind::Fire) < 1;
}

CommandOutFire::Way CommandOutFire::choose(Npc* npc) {
  if (npc->Rank == g_emNpcRank::Disciple) return ByArts;
  if (npc->CheckSpecialFlag(g_emNpcSpecailFlag::OutFireCount) >= 1) return CarriesWater;
  auto map = npc->get_map();
  auto filled = [](BuildingThing* b) {
    return b->def->Name != "WaterTank" || (b->Bag && b->Bag->GetItemCount("Item_Water") > 0);
  };
  if (auto building = map->Things->FindBuilding(npc, 5, "Water", get_GridKey(), true, true, 0, 9999, filled)) {
    set_WorkParam1(building);
    return FromBuilding;
  }
  auto isWater = [map](TerrainDef* ground, int key) {
    return ground && ground->get_IsWater() && !map->IsInDark(key, true);
  };
  int key = map->Terrain->FindTerrain(npc->Key, isWater, Mode_::OnPos, 0, 5);
  if (key < 1) return Beat;
  set_WorkParam1(key);
  return FromWater;
}

bool CommandOutFire::CouldBeFind(Npc* npc) {
  if (!canReach(npc, get_GridKey(), Mode_::Touch)) return false;
  set_WorkParam1({});
  set_WorkParam2(int(choose(npc)));
  return true;
}

}  // namespace Tolvaran

#include "work/orders/work_commands.inc"
