// How people at a visited place react to thefts, attacks and deaths.
#include "assets/tf_mgr.h"
#include "core/object/values_as.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_specail_flag.h"
#include "fight/fight_body.h"
#include "fight/last_hitter.h"
#include "game/define/game_define.h"
#include "game/game_watch.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/areas/area_base.h"
#include "map/areas/area_mgr.h"
#include "npc/npc.h"
#include "practice/enums/gong_stage_level.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "work/jobs/free_jobs.h"
#include "work/jobs/new_job.h"
#include "world/fight_maps/fight_map_helper.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/people/jianghu_mgr.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

namespace {

using Flag = g_emNpcSpecailFlag;
constexpr int PreciousRate = 4;

// People who are at leisure and see somebody.
List<Ref<Npc>> witnessesOf(Npc* seen) {
  // The list is complete before anybody reacts, so one witness who starts a fight doesn't change
  // who else is asked.
  auto witnesses = List<Ref<Npc>>::make();
  for (auto& npc : ThingMgr::Instance->NpcList)
    if (npc != seen && npc->IsValid && npc->AtG && npc->get_IsSmartRace() && !npc->get_IsDeath() &&
        !npc->FightBody->IsFighting && GameDefine::CanSee(npc, seen))
      witnesses.Add(npc);
  return witnesses;
}

void gesture(Npc* npc, const char* animation, const Str& caption) {
  npc->JobEngine->BeginJobImmediately(newJob<JobIdle>(5.f, animation, caption));
}

void addOnce(List<int>& list, int value) {
  if (!list.Contains(value)) list.Add(value);
}

}  // namespace

// --- Thefts ---

void FightMapMgr::NpcPickItem(Npc* npc, ItemThing* item, int) {
  if (!Helper || !isVisiting()) return;
  // Scripts hear of each pick-up during a visit, also of those that the checks below don't count
  // as theft.
  Helper->tell("NpcPickItem", {npc, item});
  if (!npc->get_IsPlayerThing() || item->get_IsPlayerThing()) return;
  bool seat = MapSchool >= 1 && IsSchoolCore;
  // The highest rate taken is kept for thefts away from a sect's seat, or hidden ones at it. An
  // open theft at the seat doesn't raise it.
  if (!seat || npc->IsInConcealment())
    MainMap->MaxRateItemTakeInMap = std::max(MainMap->MaxRateItemTakeInMap, item->get_Rate());
  NpcPickItemResult(seat, IsSubmission, item, npc);
}

void FightMapMgr::NpcPickItemResult(bool schoolResult, bool submission, ItemThing* item, Npc* npc) {
  bool precious = item->get_Rate() >= PreciousRate;
  // Nobody reacts on the spot to a precious theft at a seat that hasn't surrendered. The thief
  // gets a modifier scaled by the item's rate, and Warning lets the next call of
  // BeginSchoolAttack() go ahead even if the school was no enemy.
  if (schoolResult && !submission && precious) {
    Warning = true;
    npc->AddModifier("SysConcealmentRobModifier", 1, false, item->get_Rate());
    return;
  }
  // Disciples make a gesture whatever was taken. Others do so for a rate of 3, or for a hidden
  // thief; for a rate of 4 taken openly they attack. Whether they are fighting is asked again
  // there, as an earlier witness's fight may have drawn them in.
  for (auto& witness : witnessesOf(npc)) {
    if (witness->Camp == npc->Camp) continue;
    witness->Face2Pos(npc->Pos);
    if (witness->view) witness->view->Say("?", 5);
    if (witness->get_IsDisciple())
      gesture(witness, "ksXL", TFMgr::Get("抱拳"));
    else if (!precious || npc->IsInConcealment())
      gesture(witness, "ksYH", TFMgr::Get("疑惑"));
    else if (!witness->FightBody->IsFighting)
      witness->FightWith(npc);
  }
}

// --- Blows and steps ---

void FightMapMgr::FightBodyBeHit(Thing* t, const List<Value>& objs) {
  if (!t || !isVisiting() || !isDefendedSeat()) return;
  if (t->Camp != g_emFightCamp::Friend && t->Camp != g_emFightCamp::Enemy) return;
  // Things that aren't people, such as buildings, pass this check, while people of another school
  // don't count as an attack on the seat.
  if (auto victim = as<Npc>(t); victim && victim->SchoolID != MapSchool) return;
  auto [through, where, attacker] = valuesAs<bool, Value, Npc*>(objs);
  if (!attacker || !attacker->get_IsPlayerThing()) return;
  Warning = true;
  // Each further blow comes through here as well; alreadymakedn keeps the elders from being raised
  // again.
  BeginSchoolAttack(attacker, false);
}

void FightMapMgr::tellOfArea(const char* hook, Thing* t, const List<Value>& objs) {
  if (!Helper || !isVisiting() || !as<Npc>(t) || !t->get_IsPlayerThing()) return;
  auto [cell, id] = valuesAs<int, int>(objs);
  if (AreaBase* area = AreaMgr::Instance->FindAreaByID(id)) Helper->tell(hook, {t, area});
}

// --- Those who fall ---

void FightMapMgr::stirWitnesses(Npc* victim, Npc* killer) {
  // Applies where the place has no school, and to the player's people striking down somebody
  // else's. Seats answer through BeginSchoolAttack() instead.
  if (!killer || MapSchool != 0 || !killer->get_IsPlayerThing() || victim->get_IsPlayerThing()) return;
  for (auto& witness : witnessesOf(victim)) {
    if (witness->Camp != victim->Camp) continue;
    if (World::RandomRate(0.5f))
      witness->FightWith(killer);
    else
      witness->JobEngine->BeginJobImmediately(newJobAs<JobFree>("JobRunAway", nullptr, true));
  }
}

// Writes the death down in each place that could bring the person back: by his seed, by the index
// he appeared under, and among the elders of his school. A flag of 0 counts as not set.
void FightMapMgr::recordDeath(Npc* npc) {
  if (int seed = npc->get_JiangHuSeed(); seed > 0) {
    SchoolGlobleMgr::Instance->SaveJianghuNpcDie(seed, true);
    auto who = JianghuNpcSeed::split(seed);
    // Counted from 1, so that 0 can mean no group: group 1 is SecretNpcs[0].
    int group = npc->CheckSpecialFlag(Flag::FightMapStayNpcIndex);
    if (who.s >= 0 && who.s < MAX_SCHOOL_ID && who.l <= int(g_emGongStageLevel::God) && group >= 1)
      MainMap->NpcFail.Add(List<int>{seed, GameWatch::Instance()->ChangePack->SecretNpcs[group - 1]->sindex});
  } else {
    KillSecretAnimal(npc);
  }
  if (int spawn = npc->CheckSpecialFlag(Flag::FightMapNpcIndex)) addOnce(memory()->DieNpcIndex, spawn);
  if (int seed = npc->CheckSpecialFlag(Flag::FightMapElderSeed)) {
    AddElderFail(npc->SchoolID, seed);
    SchoolGlobleMgr::Instance->GetSchoolPower(npc->SchoolID)->Elders.Remove(seed);
  }
}

// Heard when somebody lingers and again when they die; the first time counts.
void FightMapMgr::NpcBeKill(Thing* t, const List<Value>&) {
  Ref npc = as<Npc>(t);
  // Adding to fallen_ comes last, so that a death which fails the other checks isn't marked as
  // heard. Add() must tell whether the id was new, which is what keeps a death from being recorded
  // twice.
  if (!npc || !Helper || !isVisiting() || !fallen_.Add(npc->ID)) return;
  Npc* killer = lastHitter(*npc);
  stirWitnesses(npc, killer);
  recordDeath(npc);
  Helper->tell("NpcDie", {npc, killer});
  if (npc->get_IsPlayerThing()) CheckPlayerNpcActive();
  if (!kill2submissionNpc) return;
  kill2submissionNpc.Remove(npc->ID);
  // attackhappen is asked too, so that deaths before the attack don't bring about a surrender.
  if (kill2submissionNpc.empty() && attackhappen) Submission();
}

void FightMapMgr::NpcDown(Thing* t, const List<Value>& objs) {
  constexpr float StaysAwayRate = 0.4f;  // of people; beasts always do
  Ref npc = as<Npc>(t);
  if (!npc || objs.empty() || !Helper || !isVisiting()) return;
  Npc* killer = lastHitter(*npc);
  stirWitnesses(npc, killer);
  int spawn = npc->CheckSpecialFlag(Flag::FightMapNpcIndex);
  // A value of -1 is a fall, others a recovery. On a fall, beasts are always noted as not
  // returning and people with a chance of 0.4.
  if (valuesAs<int>(objs) == -1) {
    if (spawn != 0 && (!npc->get_IsSmartRace() || World::RandomRate(StaysAwayRate)))
      addOnce(memory()->DieNpcIndex, spawn);
    Helper->tell("NpcDown", {npc, killer});
  } else if (!npc->get_IsDeath()) {
    // Undoes what the fall noted: a later death is heard afresh, and the person may appear again
    // under his index.
    fallen_.Remove(npc->ID);
    if (spawn != 0) memory()->DieNpcIndex.Remove(spawn);
  }
  if (npc->get_IsPlayerThing()) CheckPlayerNpcActive();
}

void FightMapMgr::CheckPlayerNpcActive() {
  // beaten_ lets the defeat be told once, although each further fall comes by here. A party with
  // nobody in it counts as beaten too.
  if (beaten_ || leaving_ || !isVisiting()) return;
  if (std::ranges::any_of(npcsOf(PlayerAttackNpcs), [](auto& npc) { return npc->get_CanDoAction(); })) return;
  beaten_ = true;
  // Runs when the player answers, perhaps much later, so it asks again whether the visit still
  // goes on. What was taken no longer counts once they are thrown out.
  Fn<Str(int)> thrownOut = [](int) {
    if (Instance && isVisiting()) {
      MainMap->MaxRateItemTakeInMap = 0;
      Instance->Back2School();
    }
    return Str();
  };
  // If the story can't be shown, no answer will come, and the party is sent back at once.
  if (!Stage::Get().ShowStory(TFMgr::Get("失败"),
                              TFMgr::Get("你们悉数被击败，已无人有一战之力，一股巨大的力量将你们推出了此地。"),
                              thrownOut))
    thrownOut(0);  // nobody is there to answer
}

}  // namespace Tolvaran
