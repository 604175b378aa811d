/*
 * Keeps the strength, relations and elders of a sect and turns an elder's seed into a fighter for
 * the map. Relations with the player are passed on to SchoolMgr, while those with other sects stay
 * in the object's own table. Elders are held as seeds only; who is away or dead is recorded by
 * SchoolGlobleMgr, so the elder methods change the list and that register together. An Npc is
 * built from the seed on demand, and its strength follows from the sect's Power at that moment.
 */
#include "world/schools/school_power.h"

#include "defs/enums/npc_specail_flag.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "npc/npc.h"
#include "practice/enums/gong_stage_level.h"
#include "story/events/game_event_mgr.h"
#include "story/progress/challenge_mgr.h"
#include "world/people/jianghu_mgr.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace {

constexpr float UsualPower = 10000;
constexpr float WeakestCounted = 100;      // below it, gains would grow without bound
constexpr float MoodLastsSeconds = 33600;  // 56 days

SchoolGlobleMgr& sects() { return *SchoolGlobleMgr::Instance; }

}  // namespace

void SchoolPower::Submission() {
  // A second call changes nothing, so SubmissionDay stays the day of the first submission and the
  // challenge is counted once.
  if (IsSubmission()) return;
  Suzerain = Player;
  SubmissionDay = World::Instance->DayCount;
  ChallengeMgr::Instance->AddCount("Suzerain_" + std::to_string(ID), 1, true);
}

void SchoolPower::AddPower(float v) {
  // At Power 20000 a gain of 100 adds 50 and a loss of 100 takes 200; at 5000 they come to 200 and
  // 50.
  Power += v >= 0 ? v / (std::max(Power, WeakestCounted) / UsualPower) : v * (Power / UsualPower);
}

// --- Towards other sects ---

float SchoolPower::AddRelation(int id, float v) {
  // SchoolMgr keeps the player's relations under this sect's ID, so id is not passed on in that
  // case.
  return id == Player ? SchoolMgr::Instance->AddSchoolRelation(ID, v) : Relation[id] += v;
}

float SchoolPower::GetRelation(int id) const {
  return id == Player ? SchoolMgr::Instance->GetSchoolRelation(ID) : Relation.get(id);
}

int SchoolPower::GetRandomSchool() const {
  return Relation.empty() ? 0 : Relation.Keys()[World::RandomRange(1, Relation.Count() + 1) - 1];
}

float SchoolPower::GetSpcailAddtion(int id) {
  List<float> entry = SpecailAddtion.get(id);
  if (entry.Count() < 2) return 0;
  // A bonus that has run out is removed by the first query that finds it.
  if (World::now() - entry[1] < MoodLastsSeconds) return entry[0];
  SpecailAddtion.Remove(id);
  return 0;
}

// A new value replaces the old one and restarts its time; the two are not added up.
void SchoolPower::AddSpcailAddtion(int id, float v) { SpecailAddtion[id] = List<float>{v, World::now()}; }

// --- Elders ---

int SchoolPower::AddElder() {
  constexpr int Stage = int(g_emGongStageLevel::God2);
  // People who are away are refused as well as present elders, otherwise someone sent off by
  // ElderOut could be drawn again.
  auto drawn = sects().GetRandomSchoolNpcIndex(
      ID, 1, Stage, Stage, [&](int seed) { return !sects().IsJianghuNpcLeave(seed) && !Elders.Contains(seed); });
  if (drawn.empty()) return 0;
  Elders.Add(drawn[0]);
  return drawn[0];
}

int SchoolPower::RandomElder() const { return Elders.empty() ? 0 : Elders[World::RandomRange(0, Elders.Count())]; }

void SchoolPower::RemoveElder(int seed, bool save) {
  Elders.Remove(seed);
  if (save) sects().SaveJianghuNpcDie(seed, false);
}

void SchoolPower::ElderOut(int lseed) {
  Elders.Remove(lseed);
  sects().AddJianghuNpcLeave(lseed);
}

void SchoolPower::ElderBack(int lseed) {
  // One who died while away is not listed again, and one already listed is not doubled; the mark
  // of absence is lifted in either case.
  if (!sects().IsJianghuNpcDie(lseed) && !Elders.Contains(lseed)) Elders.Add(lseed);
  sects().AddJianghuNpcBack(lseed);
}

Str SchoolPower::GetElderName(int seed) { return JianghuMgr::Instance->GetJHNpcName(seed); }

Npc* SchoolPower::CreateElderNpc(int index) const {
  return index >= 0 && index < Elders.Count() ? CreateElderNpcBySeed(Elders[index], ID) : nullptr;
}

Npc* SchoolPower::CreateElderNpcBySeed(int seed, int school) {
  if (school == 0) school = JianghuMgr::JHNpcLocaltionSeed2School(seed);
  Npc* elder = JianghuMgr::Instance->GetNpc(seed);
  if (!elder) return nullptr;
  elder->SchoolID = school;
  elder->SetSpecialFlag(g_emNpcSpecailFlag::FightMapElderSeed, seed);
  SchoolPower* power = sects().GetSchoolPower(school);
  // Each full 10000 of Power adds a half: 9999 gives 0.5, 25000 gives 1.5, and a sect without a
  // record gets 0.5.
  float backing = std::floor((power ? power->Power : 0) / UsualPower) * 0.5f + 0.5f;
  elder->AddModifier("Modifier_SpNpc_BaseFightPropertie",
                     backing * GameEventMgr::Instance->GetCurDriver()->FightDifficultCoefficient *
                         RuntimeVar::get_Var()->SchoolPowerScale);
  elder->AddLing(elder->get_MaxLing());
  elder->MakeTianqian(seed, false);
  return elder;
}

}  // namespace Tolvaran

#include "world/schools/school_power.inc"
