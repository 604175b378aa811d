/*
 * Runs a job whose course a script table decides: the job passes entering, steps, toil changes and
 * leaving on to the script, which hands back toils. The table must be set up, by given or after
 * loading, before the other hooks call into it. If the script's mod is gone after a load, leaving
 * moves the kept table into a second job that waits to report the end.
 */
#include "work/jobs/lua_job.h"

#include "game/script_bearer.h"
#include "game/stage/thing_picture.h"
#include "lua/script_class.h"
#include "map/enums/path_end_mode.h"
#include "npc/npc.h"
#include "work/jobs/job_mgr.h"
#include "work/toils/idle_toils.h"
#include "work/toils/toil_goto.h"

namespace Tolvaran {

// If no such class is found the table stays unset, which SetupLuat and OnAfterLoad notice through
// GetTable.
void GJobLuaTable::Init(const Str& jobname) {
  Ref table = makeScriptClass("JobHelper", "GetJob", jobname);
  if (!table) return;
  Init(table);
  CallFunctionNoRs("Init");
}

void JobLua::SetupLuat() {
  // An existing table is kept, so given must clear luat first to get a fresh one.
  if (luat) return;
  luat = make<GJobLuaTable>();
  luat->runFor(Bearer);
  luat->Init(luaJobName);
  if (luat->GetTable()) luat->Set("bind", this);
}

void JobLua::given(const Str& name) {
  luaJobName = name;
  AwaitsEnd = isOfGoneMod_ = false;
  Bearer = bearerAtWork();
  luat = nullptr;
  SetupLuat();
}

JobBase::Toils JobLua::GetToilList() {
  // Set before FirstToil, whose choice may depend on who works.
  luat->Set("Worker", Worker);
  Ref<ToilBase> first = luat->FirstToil();
  return first ? Toils{first} : Toils();
}

void JobLua::OnEnterJob(KStateQUnit*) { luat->JobEnter(); }
void JobLua::OnToilBegin(ToilBase* toil) {
  if (toil) luat->ToilBegin(toil->Flag2, toil->Flag);
}
void JobLua::OnToilFinish(ToilBase* toil, g_emJobToilState) { luat->ToilFinish(toil->Flag2, toil->Flag); }

void JobLua::OnStepJob(float dt, KStateQUnit*) {
  ToilBase* toil = GetCurToil();
  if (!toil || (!as<ToilDoNothing>(toil) && toil->Flag.empty())) return;
  if (toil->State == g_emJobToilState::Pause) return;  // added in this step: it can't be ended before it has begun
  int end = luat->JobStep(dt, toil->Flag2, toil->Flag);
  // 1 ends the toil as a success, -1 as a failure, and other numbers let it go on.
  if (end == 1 || end == -1) toil->FinishToil(end == 1);
}

void JobLua::OnLeaveJob(KStateQUnit*) {
  if (!luat) return;
  if (isOfGoneMod_) return awaitMod();
  luat->JobLeave(Did);
  luat->Destory();
  luat = nullptr;
}

// Jobs are used again, so another one waits, with what the script has kept.
void JobLua::awaitMod() {
  auto& jobs = *JobMgr::Instance;
  auto rest = make<JobLua>();
  rest->jobdef = jobdef;
  // A number of its own, so the entry in m_mapJobs doesn't clash with that of this job.
  rest->ID = jobs.sID++;
  rest->Worker = Worker;
  rest->WorkerId = WorkerId;
  rest->luaJobName = luaJobName;
  rest->Bearer = Bearer;
  // Moved and not shared, so using this job again can't touch what the script has kept.
  rest->luat = std::exchange(luat, nullptr);
  rest->AwaitsEnd = true;
  jobs.RegisterJob(rest);
}

void JobLua::endIfMissed() {
  if (!AwaitsEnd || isOfGoneMod_) return;
  luat->tell("JobLeave", {false});
  luat->Destory();
  luat = nullptr;
  // Comes last, as it may drop the final reference to this very job.
  JobMgr::Instance->m_mapJobs.Remove(ID);
}

void JobLua::OnGetSaveData(SL_Job* data) {
  if (luat) data->sP1 = luat->GetSaveData();
}
void JobLua::OnAfterLoad(SL_Job* data) {
  SetupLuat();
  isOfGoneMod_ = !luat->GetTable();
  if (data) luat->LoadData(data->sP1);
  luat->Set("Worker", Worker);
}

ToilBase* JobLua::MoveTo(int k, const Str& desc) { return ToilGoto::GotoGrid(k, g_emPathEndMode::OnPos, desc); }
ToilBase* JobLua::Idle(float t, const Str& ani, const Str& desc) { return new ToilIdle(t, false, desc, ani); }
ToilBase* JobLua::WaitInLua(const Str& desc) {
  auto toil = new ToilDoNothing;
  toil->NoEnd = 1;
  toil->desc = desc;
  return toil;
}
ToilBase* JobLua::SetToil(ToilBase* t, const Str& toilName, const Str& luaStepName) {
  // Flag holds the step and Flag2 the toil, while the script's callbacks get them the other way
  // round, toil first.
  t->Flag = luaStepName;
  t->Flag2 = toilName;
  return t;
}
void JobLua::Talk(const Str& talk, float t) {
  if (Worker && Worker->view) Worker->view->Say(talk, t);
}

}  // namespace Tolvaran

#include "work/jobs/lua_job.inc"
