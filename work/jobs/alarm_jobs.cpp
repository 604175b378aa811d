/*
 * Sends workers to put out a burning cell, and gathers people when a bell rings. The order tells
 * how a fire is fought: OnInit copies that choice, GetToilList builds the trip from it, and
 * OnLeaveJob settles the result once the toils are done. Beating the flames can fail and burn the
 * worker, and a fire put out by ordinary means may raise new orders for its neighbours. The bell
 * job picks a place to wait, near the bell or in its room.
 */
#include "work/jobs/alarm_jobs.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/areas/area_room.h"
#include "map/enums/map_property.h"
#include "map/enums/path_end_mode.h"
#include "map/enums/spread_kind.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/spread_map_data.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc_body_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "practice/enums/body_part_kind.h"
#include "things/buildings/building_helper_base.h"
#include "things/item_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "work/orders/alarm_commands.h"
#include "work/orders/command_mgr.h"
#include "work/reach.h"
#include "work/toils/carry_toils.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/toil_goto.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;
using Flag_ = g_emNpcSpecailFlag;

// --- Fires ---

void JobOutFire::OnInit(const List<Value>&) {
  outfiring = false;
  where = CMD->get(Param::SourceKind);
  // At most one of terrainkey and building is set; with neither, the worker goes straight to the
  // fire.
  terrainkey = where == CommandOutFire::FromWater ? CMD->get(Param::SourceCell) : 0;
  building = where == CommandOutFire::FromBuilding ? as<BuildingThing>(CMD->get(Param::Source)) : nullptr;
}

void JobOutFire::OnAfterLoad(SL_Job*) {
  if (CMD) OnInit({});  // the order still knows how the fire is fought
}

// OnLeaveJob takes the same 0.3 back, so the two amounts must stay equal.
void JobOutFire::OnEnterJob(KStateQUnit*) { Worker->PropertyMgr->ModifierProperty("MoveSpeed", 0, 0.3f); }

JobBase::Toils JobOutFire::GetToilList() {
  auto toils = Toils::make();
  if (building) {
    // Chosen once, because the lock, the walk and the jump must all mean the same place.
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
  // Only beating depends on skill and weather. With efficiency 1 and speed 5 it takes 15 / 5 = 3
  // seconds; a product under 3 would take longer than 5 and is cut to 5. The other ways take 0.5.
  if (where == CommandOutFire::Beat) {
    float speed = Worker->GetProperty("DisasterFightingSpeed") +
                  World::SafeGetWeatherProperty(g_emMapProperty::DisasterFightingSpeed);
    seconds = std::min(15 / (Worker->GetWorkEfficiency(this) * speed), 5.f);
  }
  bool arts = Worker->Rank == g_emNpcRank::Disciple;
  // The flag lets OnToilBegin tell this toil from the walking and drawing before it.
  toils.Add((new ToilIdle(seconds, false, TFMgr::Get("灭火"), arts ? "OutFireD" : "kszdpugong2"))->SetFlag("ing"));
  return toils;
}

bool JobOutFire::onAct(const Str& act, ToilDo*, bool did) {
  if (act != "_OnToilDo") return false;
  // Drawing that was broken off adds nothing to the count.
  if (did) Worker->AddSpecialFlag(Flag_::OutFireCount, 5);
  return true;
}

void JobOutFire::OnToilBegin(ToilBase* toil) {
  if (!toil || toil->Flag != "ing") return;
  outfiring = true;
  NpcMgr::Instance->TriggerNpcStory("OutFire", Worker);
}

// True means that the job can go on: the cell still burns, and a building used as the source
// hasn't been lost since the fighting began. Before that moment a lost building isn't judged here.
bool JobOutFire::OnCheckFaildCondition() {
  auto fire = Worker->get_map()->Spread->GetSpreadPower(CMD->get_GridKey(), g_emSpreadKind::Fire);
  return fire > 0 && !(outfiring && where == CommandOutFire::FromBuilding && !(building && building->IsValid));
}

void JobOutFire::putOut(int key) { Worker->get_map()->Spread->AddFireAtKey(key, 0); }

void JobOutFire::scald() {
  // Two separate draws, the worst looked at first: Scald3 in 20% of the cases, Scald2 in half of
  // the other 80%, which is 40%, and Scald1 in the remaining 40%.
  bool worse = World::RandomRate(0.5f), worst = World::RandomRate(0.2f);
  const char* burn = worst ? "Scald3" : worse ? "Scald2" : "Scald1";
  Worker->PropertyMgr->BodyData->RandomDamage(World::RandomRange(0.3f, 0.8f), burn, g_emBodyPartKind::Flesh,
                                              {.from = TFMgr::Get("灭火失败")});
}

void JobOutFire::OnLeaveJob(KStateQUnit*) {
  // Comes before the returns below, since a job that was broken off has also had the extra speed.
  Worker->PropertyMgr->ModifierProperty("MoveSpeed", 0, -0.3f);
  if (!Did || !CMD) return;
  int key = CMD->get_GridKey();
  auto map = Worker->get_map();
  // A disciple doesn't draw for success. He clears the wider surroundings as well and leaves no
  // orders behind.
  if (Worker->Rank == g_emNpcRank::Disciple) {
    float now = World::Instance->get_TolSecond();
    // A time that still lies ahead isn't extended.
    if (Worker->DOutFire < now) Worker->DOutFire = now + 60;
    putOut(key);
    CMD->FinishCommand();
    for (int near : GridMgr::Inst->GetAroundGrid(key, 3)) putOut(near);
    return;
  }
  // Beating and arts use no water, so they leave the count that onAct raised by 5 alone.
  if (where != CommandOutFire::Beat && where != CommandOutFire::ByArts) Worker->SubSpecialFlag(Flag_::OutFireCount);
  // Every way but beating is certain. For beating, the worker's chance and the weather's are
  // added: 0.6 and -0.1 give 0.5.
  float chance = where != CommandOutFire::Beat
                     ? 1
                     : Worker->GetProperty("DisasterFightingSuccessChance") +
                           World::SafeGetWeatherProperty(g_emMapProperty::DisasterFightingSuccessChance);
  // After a failure the order isn't finished and the cell burns on, so it can be tried again.
  if (!World::RandomRate(chance)) return scald();
  CMD->FinishCommand();
  putOut(key);
  // Arts clear the neighbours at once. Otherwise a neighbour with a fire of 1 or more gets an
  // order of its own, if this worker can reach it; one at 0.5 gets none.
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
  // Without a walkable cell beside it, the bell's own cell is the goal.
  return key < 1 ? okey : key;
}

JobBase::Toils JobAlarmbell::GetToilList() {
  auto bell = ownerAs<BuildingThing>();
  GException::G_Assert(bell, "only a building can sound the alarm");
  auto room = bell->AtRoom.get();
  // Six times in ten the choice falls on a random cell of the bell's room, if that is connected. A
  // key under 1, whether from this draw or from a room without a fitting cell, leads to the bell
  // instead.
  int key = room && room->get_IsConnected() && World::RandomRate(0.6f) ? room->RandomGridWableAble(Worker) : 0;
  auto walk = key >= 1 ? ToilGoto::GotoGrid(key)
                       : ToilGoto::GotoGrid(GetWalkAbleTouchGrid(bell->Key))
                             ->SetMoveLock(true)
                             ->SetMinDis(World::RandomRange(0.f, 0.5f));
  return {walk, new ToilIdle(World::RandomRange(8.f, 12.f), false, TFMgr::Get("不安"))};
}

}  // namespace Tolvaran

#include "work/jobs/alarm_jobs.inc"
