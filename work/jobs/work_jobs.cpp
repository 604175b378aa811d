#include "work/jobs/work_jobs.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "defs/enums/plant_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/making_data.h"
#include "defs/plant_data.h"
#include "defs/thing_def.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/areas/area_room.h"
#include "map/enums/map_property.h"
#include "map/enums/path_end_mode.h"
#include "map/enums/spread_kind.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/spread_map_data.h"
#include "map/things_data.h"
#include "npc/enums/npc_rank.h"
#include "npc/enums/npc_specail_flag.h"
#include "npc/npc_body_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "practice/enums/body_part_kind.h"
#include "story/progress/achievement_ids.h"
#include "story/progress/achievement_mgr.h"
#include "things/buildings/building_helper_base.h"
#include "things/buildings/building_move.h"
#include "things/enums/item_lable.h"
#include "things/item_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "work/enums/job_toil_state.h"
#include "work/orders/command_mgr.h"
#include "work/orders/work_commands.h"
#include "work/reach.h"
#include "work/toils/build_toils.h"
#include "work/toils/carry_toils.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/toil_goto.h"
#include "work/toils/work_toils.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;
using Toil_ = g_emJobToilState;
using Flag_ = g_emNpcSpecailFlag;

void WorkJob::requireTarget(bool found) { GException::G_Assert(found, "the order lies on something else"); }
void WorkJob::OnLeaveJob(KStateQUnit*) {
  if (Did && CMD) CMD->FinishCommand();
}

JobBase::Toils JobMine::GetToilList() { return {ToilGoto::GotoGrid(Mine->Key, Mode_::Touch), new ToilMine(Mine)}; }
JobBase::Toils JobHarvest::GetToilList() {
  return {ToilGoto::GotoGrid(Plant->Key, Mode_::Touch), new ToilHarvest(Plant)};
}
JobBase::Toils JobBuild::GetToilList() { return {ToilGoto::GotoThing(Building), new ToilBuild(Building)}; }
JobBase::Toils JobFixBuilding::GetToilList() { return {ToilGoto::GotoThing(Building), new ToilFixBuilding(Building)}; }
JobBase::Toils JobDismantle::GetToilList() {
  TongLingMgr::storyIfSpirit("JGBreak", Building, Worker, true);
  return {ToilGoto::GotoThing(Building), new ToilDismantle(Building)};
}

JobBase::Toils JobCleanFloor::GetToilList() {
  float speed = Worker->GetProperty("CleanSpeed") / 1.7f;
  float seconds = 10 - 9 * std::clamp(speed, 0.f, 1.f);
  return {ToilGoto::GotoGrid(CMD->get_GridKey())->SetMoveLock(true),
          new ToilIdle(seconds, false, TFMgr::Get("扫地"), "Saodi")};
}

// --- Felling and clearing ---

void JobCutoff::OnInit(const List<Value>& objs) {
  Plant = ownerAs<PlantThing>();
  remove = CMD && CMD->get_WorkParam1().toBool();
  Plants = objs.empty() ? List<Ref<PlantThing>>() : objs[0].to<List<Ref<PlantThing>>>();
  if (objs.Count() > 1) remove = objs[1];
  GException::G_Assert(Plant || Plants, "nothing to cut");
}

JobBase::Toils JobCutoff::GetToilList() {
  auto all = Plants ? Plants.copy() : Plants.make();
  if (Plant) all.Insert(0, Plant);
  auto toils = Toils::make();
  for (auto& plant : all) {
    TongLingMgr::storyIfSpirit("JGBreak", plant, Worker, true);
    toils.Add(new ToilLockThing(plant, 1));
  }
  for (auto& plant : all) {
    toils.Add(ToilGoto::GotoGrid(plant->Key, Mode_::Touch));
    if (plant->def->Plant->Kind == g_emPlantKind::Object)
      toils.Add(new ToilSeach(plant));
    else
      toils.Add(new ToilCutoff(plant, remove));
    auto release = new ToilLockThing(plant, 1, true);
    release->ContinuedJobIfInterrupt = true;  // the plant may be gone
    toils.Add(release);
  }
  return toils;
}

// --- Fields, floors, carcasses ---

JobBase::Toils JobPlant::GetToilList() {
  auto field = target<SpaceThing>();
  auto toils = Toils::make();
  auto old = as<PlantThing>(Worker->get_map()->Things->GetThingAtGrid(field->Key, g_emThingType::Plant));
  if (old) toils.Add(new ToilLockThing(old, 1));
  toils.Add(ToilGoto::GotoGrid(field->Key)->SetMoveLock(true));
  if (old) {
    toils.Add(new ToilLockThing(old, 1, true));
    toils.Add(new ToilCutoff(old, true));
  }
  auto plant = ThingMgr::Instance->GetDef(g_emThingType::Plant, as<CommandPlant>(CMD)->PlantName, true);
  toils.Add(new ToilPlant(field, plant));
  return toils;
}

void JobRemoveFloor::OnInit(const List<Value>&) { space = target<SpaceThing>(); }
JobBase::Toils JobRemoveFloor::GetToilList() {
  return {ToilGoto::GotoGrid(space->Key, Mode_::Touch), new ToilRemoveFloor(space->Key)};
}

JobBase::Toils JobSlaughter::GetToilList() {
  auto animal = target<Npc>();
  auto toils = Toils::make();
  toils.Add(ToilGoto::GotoThing(animal, Mode_::Touch, 0, false, TFMgr::Get("前往")));
  if (!animal->IsCorpse) toils.Add(new ToilDo("_Kill", 1.1f, TFMgr::Get("击杀"), "kszdpugong4"));
  toils.Add(new ToilSlaughter(animal));
  return toils;
}
bool JobSlaughter::onAct(const Str& act, ToilDo*, bool) {
  if (act != "_Kill") return false;
  if (auto animal = ownerAs<Npc>()) animal->ChangeToCorpse();
  return true;
}
void JobSlaughter::OnLeaveJob(KStateQUnit*) {
  if (CMD && (Did || Worker->get_IsLingShou())) CMD->FinishCommand();
}

// --- Making and melting ---

JobBase::Toils JobMakeItem::GetToilList() {
  int place = Building->CheckWorkSpace();
  return {new ToilLockWorkSpace(Building, place), ToilGoto::GotoThing(Building, Mode_::Touch, place),
          new ToilJump2Building(Building, place), new ToilMakeItem(Building, as<CommandMakeItem>(CMD)->ProduceKind)};
}

JobBase::Toils JobMelting::GetToilList() {
  auto item = ownerAs<ItemThing>();
  TongLingMgr::storyIfSpirit("JGBreak", item, Worker, true);
  return {new ToilLockThing(item), ToilGoto::GotoThing(item),
          new ToilIdle(3, false, TFMgr::Get("熔炼中"), "chuangong1")};
}

void JobMelting::OnLeaveJob(KStateQUnit*) {
  Ref<ItemThing> item = Did ? ownerAs<ItemThing>() : nullptr;
  if (!item) return;
  Stage::Get().ShowMiniHelp("34");
  if (item->def->Item->Lable == g_emItemLable::FightFabao && item->get_Rate() > 11)
    AchievementMgr::unlock(AchievementId::WhatAWaste);
  int key = item->Key;
  item->PickUp();
  int grade = std::max(item->get_Rate() - 7, 1);
  int stones = item->get_IsFaBao() ? grade * grade * grade : int(item->get_LingV() / 5000);
  ThingMgr::Instance->RemoveThing(item);
  if (stones > 0) Worker->get_map()->DropItems("Item_LingStone", {}, stones, key, true, true, 0, 0);
  CMD->FinishCommand();
}

// --- Fires ---

void JobOutFire::OnInit(const List<Value>&) {
  outfiring = false;
  where = CMD->get_WorkParam2();
  terrainkey = where == CommandOutFire::FromWater ? CMD->get_WorkParam1().to<int>() : 0;
  building = where == CommandOutFire::FromBuilding ? as<BuildingThing>(CMD->workThing(CMD->_WP1)) : nullptr;
}

void JobOutFire::OnEnterJob(KStateQUnit*) { Worker->PropertyMgr->ModifierProperty("MoveSpeed", 0, 0.3f); }

JobBase::Toils JobOutFire::GetToilList() {
  auto toils = Toils::make();
  if (building) {
    int place = building->CheckWorkSpace();
    toils.Add(new ToilLockWorkSpace(building, place));
    toils.Add(ToilGoto::GotoThing(building, Mode_::Touch, place));
    toils.Add(new ToilJump2Building(building, place));
  } else if (terrainkey) {
    toils.Add(ToilGoto::GotoGrid(terrainkey, Mode_::Touch));
  }
  if (building || terrainkey) {
    toils.Add(new ToilDo("_OnToilDo", 2, TFMgr::Get("打水"), "assemble"));
    toils.Add(ToilJump2Building::Out());
  }
  toils.Add(ToilGoto::GotoGrid(CMD->get_GridKey(), Mode_::TouchOnly));
  float seconds = 0.5f;
  if (where == CommandOutFire::Beat) {
    float speed = Worker->GetProperty("DisasterFightingSpeed") +
                  World::SafeGetWeatherProperty(g_emMapProperty::DisasterFightingSpeed);
    seconds = std::min(15 / (Worker->GetWorkEfficiency(this) * speed), 5.f);
  }
  bool arts = Worker->Rank == g_emNpcRank::Disciple;
  toils.Add((new ToilIdle(seconds, false, TFMgr::Get("灭火"), arts ? "OutFireD" : "kszdpugong2"))->SetFlag("ing"));
  return toils;
}

bool JobOutFire::onAct(const Str& act, ToilDo*, bool did) {
  if (act != "_OnToilDo") return false;
  if (did) Worker->AddSpecialFlag(Flag_::OutFireCount, 5);
  return true;
}

void JobOutFire::OnToilBegin(ToilBase* toil) {
  if (!toil || toil->Flag != "ing") return;
  outfiring = true;
  NpcMgr::Instance->TriggerNpcStory("OutFire", Worker);
}

bool JobOutFire::OnCheckFaildCondition() {
  auto fire = Worker->get_map()->Spread->GetSpreadPower(CMD->get_GridKey(), g_emSpreadKind::Fire);
  return fire > 0 && !(outfiring && where == CommandOutFire::FromBuilding && !(building && building->IsValid));
}

void JobOutFire::putOut(int key) { Worker->get_map()->Spread->AddFireAtKey(key, 0); }

void JobOutFire::scald() {
  bool worse = World::RandomRate(0.5f), worst = World::RandomRate(0.2f);
  auto wound = Worker->PropertyMgr->BodyData->RandomDamage(World::RandomRange(0.3f, 0.8f),
                                                           worst   ? "Scald3"
                                                           : worse ? "Scald2"
                                                                   : "Scald1",
                                                           g_emBodyPartKind::Flesh);
  if (wound) wound->From = TFMgr::Get("灭火失败");
}

void JobOutFire::OnLeaveJob(KStateQUnit*) {
  Worker->PropertyMgr->ModifierProperty("MoveSpeed", 0, -0.3f);
  if (!Did || !CMD) return;
  int key = CMD->get_GridKey();
  auto map = Worker->get_map();
  if (Worker->Rank == g_emNpcRank::Disciple) {
    float now = World::Instance->get_TolSecond();
    if (Worker->DOutFire < now) Worker->DOutFire = now + 60;
    putOut(key);
    CMD->FinishCommand();
    for (int near : GridMgr::Inst->GetAroundGrid(key, 3)) putOut(near);
    return;
  }
  if (where != CommandOutFire::Beat && where != CommandOutFire::ByArts) Worker->SubSpecialFlag(Flag_::OutFireCount);
  float chance = where != CommandOutFire::Beat
                     ? 1
                     : Worker->GetProperty("DisasterFightingSuccessChance") +
                           World::SafeGetWeatherProperty(g_emMapProperty::DisasterFightingSuccessChance);
  if (!World::RandomRate(chance)) return scald();
  CMD->FinishCommand();
  putOut(key);
  for (int near : GridMgr::Inst->GetAroundGrid(key, 1)) {
    if (where == CommandOutFire::ByArts)
      putOut(near);
    else if (map->Spread->GetSpreadPower(near, g_emSpreadKind::Fire) >= 1 && canReach(Worker, near, Mode_::OnPos))
      CommandMgr::Instance->AddSingleCMD("OutFire", near);
  }
}

// --- The bell ---

int JobAlarmbell::GetWalkAbleTouchGrid(int okey) {
  int key = Worker->get_map()->GetWalkAbleTouchGrid(Worker->Key, okey, true);
  return key < 1 ? okey : key;
}

JobBase::Toils JobAlarmbell::GetToilList() {
  auto bell = ownerAs<BuildingThing>();
  auto room = bell->AtRoom.get();
  int key = room && room->get_IsConnected() && World::RandomRate(0.6f) ? room->RandomGridWableAble(Worker) : 0;
  auto walk = key >= 1 ? ToilGoto::GotoGrid(key)
                       : ToilGoto::GotoGrid(GetWalkAbleTouchGrid(bell->Key))
                             ->SetMoveLock(true)
                             ->SetMinDis(World::RandomRange(0.f, 0.5f));
  return {walk, new ToilIdle(World::RandomRange(8.f, 12.f), false, TFMgr::Get("不安"))};
}

// --- Moving buildings ---

BuildingThing* JobMoveBuilding::placeholder() const {
  auto order = as<CommandMoveBuilding>(CMD);
  return order ? order->placeholder() : nullptr;
}

void JobMoveBuilding::OnInit(const List<Value>&) {
  Building = ownerAs<BuildingThing>();
  Item = ownerAs<ItemThing>();
}
void JobMoveBuilding::OnGetSaveData(SL_Job* data) {
  data->nP1 = idOf(Building);
  data->nP2 = idOf(Item);
}
void JobMoveBuilding::OnAfterLoad(SL_Job* data) {
  Building = thingOf<BuildingThing>(data->nP1);
  Item = thingOf<ItemThing>(data->nP2);
}

bool JobMoveBuilding::OnCheckFaildCondition() {
  auto place = placeholder();
  return place && place->IsValid;
}

JobBase::Toils JobMoveBuilding::GetToilList() {
  auto toils = Toils::make();
  if (Building) {
    toils.Add(ToilGoto::GotoThing(Building));
    float speed = Worker->GetProperty("BuildingRemoveSpeed") +
                  World::SafeGetWeatherProperty(g_emMapProperty::BuildingRemoveSpeed);
    auto made = Building->def->Building->BeMade.get();
    float seconds = made ? made->WorkToMake / (Worker->GetWorkEfficiency(this) * speed) : 5;
    auto packing = new ToilIdle(std::min(seconds, 60.f), false, TFMgr::Get("打包建筑"), "assemble");
    toils.Add(packing->SetFlag("Pick"));
  }
  if (Item) {
    int count = Item->get_FreeCount();
    toils.Add(new ToilLockThing(Item, count));
    toils.Add(ToilGoto::GotoGrid(Item->Key, Mode_::Touch)->SetMoveLock(true));
    toils.Add(new ToilLockThing(Item, count, true));
    toils.Add(new ToilPickUp(Item, 1));
  }
  toils.Add(ToilGoto::GotoThing(placeholder()));
  toils.Add((new ToilSetupBuilding(idOf(placeholder())))->SetFlag("Put"));
  return toils;
}

void JobMoveBuilding::OnToilFinish(ToilBase* toil, Toil_ how) {
  if (how != Toil_::Succeeded) return;
  if (toil->Flag == "Pick") pack();
  if (toil->Flag == "Put") unpack();
}

void JobMoveBuilding::pack() {
  NeedCMD = false;
  Building->PickUp();
  Ref<ItemThing> box = ThingMgr::Instance->AddItemThing(0, "Item_BuildingBox", Worker->get_map());
  box->PackBuilding = Building->ID;
  box->SetName(Building->GetName() + TFMgr::Instance->get_SpaceConnectStr() + TFMgr::Get("打包"));
  Worker->PickItem(box, false);
}

void JobMoveBuilding::unpack() {
  Ref<ItemThing> box = Worker->get_ItemInHand();
  auto building = box ? thingOf<BuildingThing>(box->PackBuilding) : nullptr;
  if (!building) return;
  takePlace(*building, placeholder());
  Worker->PutDownItem();
  box->PackBuilding = 0;
  ThingMgr::Instance->RemoveThing(box);
}

void JobMoveBuilding::OnLeaveJob(KStateQUnit*) {
  if (CMD) CMD->FinishCommand();
}

}  // namespace Tolvaran

#include "work/jobs/work_jobs.inc"
