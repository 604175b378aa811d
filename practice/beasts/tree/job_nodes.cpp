/*
 * Lets a beast's npc carry out jobs on behalf of tree leaves. DoJob marks the node and starts the
 * job; jobFinish or NeedStop clears the mark. JobNode has scripts check and create the job, with
 * the check's result passed from Check to Enter, and turns finished work into bodily gains.
 */
#include "practice/beasts/tree/job_nodes.h"

#include "core/log/log.h"
#include "npc/ls_data.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/beasts/tree/tree_thing_func.h"
#include "work/job_npc_engine.h"
#include "work/jobs/fight_jobs.h"
#include "work/jobs/job_base.h"
#include "work/jobs/new_job.h"

namespace Tolvaran {

void DoJobNode::SaveData(TreeSaveData* record) {
  ActionNode::SaveData(record);
  record->Write(int(inJob));
}
bool DoJobNode::LoadSave(TreeSaveData* record) {
  if (!ActionNode::LoadSave(record) || !record->CheckDataCount(0, 1, 0)) return false;
  inJob = record->ReadInt() == 1;
  return true;
}

void DoJobNode::DoJob(JobBase* job) {
  job->FromNodeIdx = NodeIdx;
  // Set before the job begins, since a job that finishes at once clears it again through
  // jobFinish.
  inJob = true;
  get_npc()->JobEngine->BeginChildJob(job);
}

// A job may end without a word.
bool DoJobNode::NeedStop() {
  if (!get_npc()->JobEngine->get_CurJob()) inJob = false;
  return !inJob;
}

void DoJobNode::jobFinish(bool did) {
  inJob = false;
  // The outcome is kept as 1 or 0 under the node's first Save name; AddIData ignores an empty
  // name.
  Tree->data->AddIData(GetSaveV(1), int(did));
}

void DoJobNode::OnInterrupt() {
  ActionNode::OnInterrupt();
  get_npc()->JobEngine->ClearJob();
}

// --- Jobs of the scripts ---

void JobNode::SaveData(TreeSaveData* record) {
  DoJobNode::SaveData(record);
  record->Write(jobp);
}
bool JobNode::LoadSave(TreeSaveData* record) {
  // The saved text only confirms that the node still has the same job; a different one makes the
  // load fail.
  return DoJobNode::LoadSave(record) && record->CheckDataCount(1, 0, 0) && record->ReadString() == jobp;
}

Str JobNode::get_RJobp() const { return LingShouMgr::Instance->GetRealJobp(jobp); }

bool JobNode::Check() {
  if (!NodeBase::Check()) return false;
  // The result is more than a yes: Enter hands it to the script that makes the job.
  jobCheckRs = LingShouMgr::Instance->callScript("GameUlt.CheckTreeJob", get_npc(), get_RJobp(), this);
  return !jobCheckRs.isNull();
}

void JobNode::Enter() {
  LingShouMgr* beasts = LingShouMgr::Instance;
  // The exchange empties jobCheckRs, so one check serves one job.
  Value made = beasts->callScript("GameUlt.CreateTreeJob", get_npc(), get_RJobp(), std::exchange(jobCheckRs, {}), this);
  auto job = as<JobBase>(made.counted());
  // Without a job inJob isn't set here, and NeedStop won't wait for one.
  if (!job) return;
  DoJob(job);
  if (Str action = beasts->GetJobpAction(jobp); !action.empty()) beasts->GetLsData(get_npc())->AddHappenAction(action);
}

// A spirit beast's jobs shape its body.
void JobNode::jobFinish(bool did) {
  DoJobNode::jobFinish(did);
  LingShouMgr* beasts = LingShouMgr::Instance;
  Str action = beasts->GetJobpAction(jobp);
  // An unfinished job, or one without an action or its properties, brings no gain.
  LsJobProperty* gains = did && !action.empty() ? beasts->GetLsActionProp(action) : nullptr;
  if (!gains) return;
  Npc* npc = get_npc();
  int level = beasts->GetActionLevel(npc, action);
  if (int fat = gains->GetFat(level)) npc->LsInfo->AddP(npc, "Fat", float(fat));
  if (int strength = gains->GetStr(level)) npc->LsInfo->AddP(npc, "Stronger", float(strength));
}

void WaitNode::InitByDef(const StringArray& ps) {
  // Cell 1 is the time here, not the job as in JobNode. A missing, unreadable or non-positive
  // number leaves the default.
  if (float given = numberOf(ps, 1); given > 0) waitsec = given;
  t = cellOf(ps, 2);
}

void TalkWait::Enter() {
  KLog::Err("Enter:{0}", talk);
  WaitNode::Enter();
}
void TalkWait::Run() { KLog::Err("Run:{0}", talk); }
void TalkWait::Leave() { KLog::Err("Leave:{0}", talk); }

void FightWithNode::Enter() {
  TreeIntermediateData* value = GetLoadIData(1);
  Npc* target = value ? as<Npc>(value->thing()) : nullptr;
  if (!target) return;
  // Only the kill is a job that this node waits for; after FightWith inJob stays as it was.
  if (TreeThingFunc::IsComa(target))
    DoJob(newJob<JobKill>(target));
  else if (TreeThingFunc::CanAttack(get_npc(), target))
    get_npc()->FightWith(target);
}

}  // namespace Tolvaran

#include "practice/beasts/tree/job_nodes.inc"
