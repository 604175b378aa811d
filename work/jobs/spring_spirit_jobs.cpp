/*
 * Leads a visiting spirit over the map and removes it at the end. If its goal can be reached, it
 * walks there, by way of the living area when possible; if not, it wanders from one near spot to
 * the next and goes back to where it began. The flag on each walk tells OnToilFinish what comes
 * next. A second job plays the startled spirit, which jumps and then runs off the map.
 */
#include "work/jobs/spring_spirit_jobs.h"

#include "map/enums/path_end_mode.h"
#include "map/map.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "work/jobs/job_func.h"
#include "work/jobs/leaving_jobs.h"
#include "work/jobs/new_job.h"
#include "work/toils/idle_toils.h"
#include "work/toils/toil_goto.h"

namespace Tolvaran {

// Serves as the limit for wandering and as the length of the idle where no spot is free.
static constexpr float WanderingTime = 30;

// Key 0 stands for no grid and is refused before a path is looked for.
static bool reaches(Npc* npc, int key) {
  return key > 0 && npc->get_map()->CheckPath(npc, key, g_emPathEndMode::OnPos, {.seen = false}) > 0;
}

static ToilBase* walk(int key, const char* flag) { return ToilGoto::GotoGrid(key)->SetFogFind(false)->SetFlag(flag); }

void JobSpringXiaoYao::given(int to) {
  remove = fromkey = 0;
  addsec = 0;
  tokey = to;
}

void JobSpringXiaoYao::OnEnterJob(KStateQUnit*) { fromkey = Worker->Key; }

int JobSpringXiaoYao::RandomNearKey(int key) const { return JobFunc::RandomNearOkKey(Worker, key); }

ToilBase* JobSpringXiaoYao::wander() const {
  int near = RandomNearKey(Worker->Key);
  return near ? walk(near, "Path1") : nullptr;
}

JobBase::Toils JobSpringXiaoYao::GetToilList() {
  if (!reaches(Worker, tokey)) {
    ToilBase* near = wander();
    return {near ? near : (new ToilIdle(WanderingTime, false, {}, "Idle"))->SetFlag("Arrive")};
  }
  auto toils = Toils::make();
  // The detour is left out if no grid was found or no path leads there.
  if (int home = Worker->get_map()->GetRandomWalkAbleKeyinLifeArea(); reaches(Worker, home))
    toils.Add(walk(home, "A1"));
  toils.Add(walk(tokey, "Arrive"));
  return toils;
}

void JobSpringXiaoYao::OnToilFinish(ToilBase* toil, g_emJobToilState how) {
  bool done = how == g_emJobToilState::Succeeded;
  if (toil->Flag == "Path1") {
    // addsec counts from the start of the job. With walks of 12 seconds, new ones begin at 12 and
    // 24, and at 36 it turns back to fromkey.
    ToilBase* near = addsec < WanderingTime ? wander() : nullptr;
    AddToil(near ? near : walk(fromkey, "Arrive"));
  } else if (done ? toil->Flag == "Arrive" : remove == 0) {
    vanish();
  }
}

void JobSpringXiaoYao::OnLeaveJob(KStateQUnit*) {
  if (remove == 0) vanish();
}

void JobSpringXiaoYao::vanish() {
  // Both the end of a walk and leaving the job can lead here, so the flag keeps it from being
  // destroyed twice.
  if (!Worker->SelfDestroyFlag) Worker->DestroySelf();
}

// --- Startled ---

void JobSpringXiaoYaoEscape::OnEnterJob(KStateQUnit*) {
  Worker->PropertyMgr->ModifierProperty("MoveSpeed", 0, 1, 0, 0);
}

JobBase::Toils JobSpringXiaoYaoEscape::GetToilList() {
  return {new ToilIdle(0.767f, false, {}, "JinXia"), new ToilDoJob(newJob<JobLeaveMap>())};
}

void JobSpringXiaoYaoEscape::OnToilBegin(ToilBase* toil) {
  // Only noted here; the next step plays it once, as the exchange empties nextani.
  if (as<ToilDoJob>(toil)) nextani = "Pao";
}

void JobSpringXiaoYaoEscape::OnStepJob(float, KStateQUnit*) {
  if (!nextani.empty()) Worker->PlayAnimation(std::exchange(nextani, {}));
}

void JobSpringXiaoYaoEscape::OnLeaveJob(KStateQUnit*) {
  if (!Worker->SelfDestroyFlag) Worker->DestoryNextStep();
}

}  // namespace Tolvaran

#include "work/jobs/spring_spirit_jobs.inc"
