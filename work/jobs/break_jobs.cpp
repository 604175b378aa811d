/*
 * Turns an order of inner demons into one of several fits, and plays out confusion.
 * BehaviourIamDemon draws a job by the order's urgency; DemonJob then draws a duration, marks the
 * Worker, and finishes when the world clock passes overtime. The kinds of fit differ in their
 * toils and in the Kind they return. JobConfuse has no clock of that sort but counts down its own
 * keep.
 */
#include "work/jobs/break_jobs.h"

#include "assets/tf_mgr.h"
#include "defs/terrain_def.h"
#include "game/world.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_room.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "npc/enums/npc_health_state.h"
#include "npc/enums/npc_sex.h"
#include "story/messages/message_ids.h"
#include "story/modifiers/modifier_base.h"
#include "things/player_news.h"
#include "work/behaviours/find.h"
#include "work/enums/job_toil_state.h"
#include "work/toils/idle_toils.h"
#include "work/toils/toil_goto.h"

namespace Tolvaran {

using Toil_ = g_emJobToilState;

bool CommandIamDemon::CouldBeFind(Npc* npc) {
  return Command::CouldBeFind(npc) && npc->HealthState == g_emNpcHealthState::Normal;
}

Ref<JobBase> BehaviourIamDemon::Check(Npc* npc, int, bool) {
  static const char* const wail = "JobDemonWail";
  // Indexed by urgency, so slot 0 is only a filler. Level 1 draws from two jobs, level 3 from
  // four.
  static const std::vector<const char*> DemonJobs[] = {
      {},
      {"JobDemonClaustrophobia", "JobDemonBlank"},
      {"JobDemonLoseSoul", "JobDemonClaustrophobia", "JobDemonBlank"},
      {"JobDemonLoseSoul", "JobDemonClaustrophobia", wail, "JobDemonBlank"},
  };
  Command* cmd = ownOrder(npc, "IamDemon");
  int level = cmd ? cmd->get(Param::Urgency) : 0;
  // Keeps the index inside the table and off the empty slot; no order counts as level 0.
  if (level < 1 || level > 3) return nullptr;
  auto& jobs = DemonJobs[level];
  return newJob(jobs[size_t(World::RandomRange(0, int(jobs.size())))], cmd);
}

Str DemonJob::name() const { return TFMgr::Get(kind().name); }

void DemonJob::OnEnterJob(KStateQUnit*) {
  // One draw serves both the clock and the modifier, so they run equally long: 700 seconds drawn
  // at second 5000 give an overtime of 5700.
  float seconds = World::RandomRange(kind().least, kind().most);
  overtime = World::Instance->get_TolSecond() + seconds;
  Worker->AddHealthState(g_emNpcHealthState::Demon);
  if (auto modifier = Worker->AddModifier("Sys_Demon", 1, false, 1, seconds))
    modifier->Name = TFMgr::Get(kind().modifier);
  if (Worker->get_IsPlayerThing()) PlayerNews::message(MessageId::LostControl, Worker, name());
}
void DemonJob::OnStepJob(float, KStateQUnit*) {
  if (World::Instance->get_TolSecond() >= overtime) FinishJob();
}
// State, modifier and message are cleared however the job ends, but the order is finished only if
// the fit ran its course. Otherwise it stays open.
void DemonJob::OnLeaveJob(KStateQUnit*) {
  if (Did && CMD) CMD->FinishCommand();
  Worker->RemoveHealthState(g_emNpcHealthState::Demon);
  Worker->RemoveModifier("Sys_Demon");
  Worker->AddModifier("SysDemonColdDown");
  PlayerNews::endMessage(MessageId::LostControl, Worker);
}

// The own room comes first, then with anyRoom a random one, else key 0 and no walk. A room that
// cannot be reached is dropped too, and the caller's idle happens on the spot. Callers rely on
// toils being a handle to their own list.
void DemonJob::toOwnRoom(Toils toils, bool anyRoom) const {
  auto room = Worker->get_MyRoom();
  int key = room ? room->RandomGrid() : anyRoom ? AreaMgr::Instance->RandomAreaSpace("Room", Worker, true) : 0;
  if (key > 0 && Worker->get_map()->CheckPath(Worker, key) > 0) toils.Add(ToilGoto::GotoGrid(key));
}

JobBase::Toils JobDemonBlank::GetToilList() { return {new ToilIdle(5, false, name(), "fadai2")}; }

// Wanders and stares.
void JobDemonBlank::OnToilFinish(ToilBase* toil, Toil_ how) {
  if (how == Toil_::Succeeded && as<ToilGoto>(toil)) return;  // the stare that was added with the walk is next
  auto easy = [](TerrainDef* ground, int) { return ground && ground->PathCost < 5; };
  int key = Worker->get_map()->Terrain->RandomTerrain(Worker->Key, easy, true, 2, 10);
  if (key > 0) AddToil(ToilGoto::GotoGrid(key));
  AddToil(new ToilIdle(5, false, name()));
}

JobBase::Toils JobDemonClaustrophobia::GetToilList() {
  auto toils = Toils::make();
  toOwnRoom(toils, true);
  // The idle gets -1 for its time; it is overtime in OnStepJob that ends the fit.
  toils.Add(new ToilIdle(-1, false, name(), "fadai3"));
  return toils;
}

// More than one toil means that toOwnRoom found a walk. With the idle alone, only a room of his
// own makes this true.
bool JobDemonClaustrophobia::OnCheckFaildCondition() { return m_lisToils.Count() > 1 || Worker->get_MyRoom(); }

JobBase::Toils JobDemonLoseSoul::GetToilList() { return {new ToilIdle(-1, false, name(), "dazuo")}; }

JobBase::Toils JobDemonWail::GetToilList() {
  auto toils = Toils::make();
  toOwnRoom(toils, false);
  bool woman = Worker->get_Sex() == g_emNpcSex::Female;
  toils.Add(new ToilIdle(-1, false, name(), woman ? "kscry2@F" : "fadai2"));
  return toils;
}

// --- Confusion ---

ToilBase* JobConfuse::Toil() const { return new ToilIdle(0.5f, false, TFMgr::Get("迷惑"), "Idle", keep > 0); }
// Confusion is a row of half-second idles: with keep at 2 about four of them follow each other,
// and once keep has run out no more is added.
void JobConfuse::OnToilFinish(ToilBase*, Toil_) {
  if (keep > 0) AddToil(Toil());
}
void JobConfuse::OnEnterJob(KStateQUnit*) { Worker->AddModifier("LcConfuse"); }
void JobConfuse::OnStepJob(float dt, KStateQUnit*) {
  if (keep > 0) keep -= dt;
}
void JobConfuse::OnLeaveJob(KStateQUnit*) {
  Worker->RemoveModifier("LcConfuse");
  if (Did && CMD) CMD->FinishCommand();
}

}  // namespace Tolvaran

#include "work/jobs/break_jobs.inc"
