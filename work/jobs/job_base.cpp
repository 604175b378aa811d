/*
 * Carries a job from setup to its end. Init wipes the object, Start takes the worker and the toils
 * and runs a state queue of one unit, whose hooks lead to EnterJob, StepJob and LeaveJob. Each
 * running step first asks whether the job can go on, then steps the toil at curTolisIndex and
 * moves on as toils succeed. LeaveJob reads Did to choose the final State, frees the command and
 * calls EventJobFinish; a job that never started is ended by Step instead. Saving keeps the toils'
 * places in the list, and loading ties them to the worker again.
 */
#include "work/jobs/job_base.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "core/log/log.h"
#include "core/script/faults.h"
#include "fight/damage_info.h"
#include "game/define/game_define.h"
#include "game/world.h"
#include "npc/enums/need_type.h"
#include "npc/enums/npc_health_state.h"
#include "npc/mind/npc_fun.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "things/enums/damage_source.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "work/jobs/carry_jobs.h"
#include "work/jobs/free_jobs.h"
#include "work/jobs/job_mgr.h"
#include "work/jobs/ordered_job.h"
#include "work/orders/command_mgr.h"
#include "work/toils/idle_toils.h"

namespace Tolvaran {

using Toil = g_emJobToilState;

JobBase::JobBase() {
  auto unit = make<KStateQUnit>();
  unit->EnterState = life_.only([this](KStateQUnit* u) { EnterJob(u); });
  unit->StateStep = life_.only([this](float dt, KStateQUnit* u) { StepJob(dt, u); });
  unit->LeaveState = life_.only([this](KStateQUnit* u) { LeaveJob(u); });
  state = make<KStateQ>(List<Ref<KStateQUnit>>{unit});
}

// The object may come out of JobMgr's cache with the leavings of an earlier job, so these fields
// are set back before OnInit fills in its own. CMD is left alone, because CreateJob sets it before
// it calls this.
void JobBase::Init(JobDef* def, int id, const List<Value>& objs) {
  m_lisToils = Toils::make();
  Did = CantInterruptJob = DontDrop = LockerFixByOther = hasFailed = makesWay = false;
  curTolisIndex = BehavioursSort = ParentJobID = FromNodeIdx = WorkerId = loadcmdid = 0;
  m_nAddOffset = 1;
  State = Toil::Pause;
  BehaviourWorkKind = {};
  ParentAni = {};
  Worker = nullptr;
  EventJobFinish = {};
  state->Restart();
  jobdef = def;
  ID = id;
  NeedCMD = true;
  GException::G_Assert(!OrderedJob::lacksItsOrder(this), "it can't be done without its order");
  OnInit(objs);
}

// --- Running ---

void JobBase::adopt(ToilBase* toil) {
  toil->npc = Worker;
  toil->Job = this;
  toil->FinishEvent += life_.only([this](ToilBase* t, Toil end) { ToilFinish(t, end); });
}

void JobBase::Start(Npc* npc) {
  try {
    Worker = npc;
    WorkerId = npc->ID;
    GException::G_Assert(!get_IsFinished(), "it couldn't be set up");
    GException::G_Assert(!OrderedJob::lacksItsOrder(this), "its order was taken away");
    if (ParentJobID > 0) ParentAni = npc->CurAni;
    Faults::contain([&] {
      OnPreStart(npc);
      if (auto toils = GetToilList()) m_lisToils = toils;
      // With no toil at all, OnToilBegin would be handed null and the first step would end the job
      // as a success.
      if (m_lisToils.empty()) m_lisToils.Add(make<ToilIdle>());
      for (auto& toil : m_lisToils) adopt(toil);
    });
  } catch (const std::exception& e) {
    return KLog::Err("{0}: {1}", jobdef ? jobdef->Name : Str(), e.what());  // the next step ends it
  }
  // The first toil begins before OnEnterJob, which waits for the queue to run. An error above
  // returns before this point, so the queue never gets a current unit; Step knows a failed start
  // by that.
  OnToilBegin(GetCurToil());
  state->Run();
}

void JobBase::Step(float dt) {
  if (get_IsFinished()) return;
  if (state->get_CurState()) return state->Step(dt);
  // The job couldn't start. Whoever waits for it, such as a job that it is a step of, has to know.
  Ref<JobBase> keep = this;
  if (CMD) CMD->RemoveWorkOn(Worker);
  UnLockCommand();
  State = Toil::Interrupt;
  if (EventJobFinish) EventJobFinish(this, State);
}

void JobBase::EnterJob(KStateQUnit* unit) {
  State = Toil::Runing;
  if (CMD) CMD->AddWorkOn(Worker);
  OnEnterJob(unit);
  LockCommand();
  // Even a job that can't go on at its first moment is entered in full, so that LeaveJob takes
  // back a lock and a work entry that were really made.
  if (!CheckFaildCondition()) {
    unit->IsFinished = true;
    Did = false;
  }
}

// True means that the job can go on. A missing worker, an invalid command, an invalid owner of the
// command and an error in the job's own check all count as no. With NeedCMD off, the command's end
// doesn't matter.
bool JobBase::CheckFaildCondition() {
  try {
    if (!Worker || !Worker->IsValid) return false;
    if (CMD && NeedCMD) {
      Thing* owner = CMD->get_OwnerThing();
      if (!CMD->IsValid() || (owner && !owner->IsValid)) return false;
    }
    return OnCheckFaildCondition();
  } catch (const std::exception& e) {
    KLog::Err(e.what());
    return false;
  }
}

void JobBase::StepJob(float dt, KStateQUnit* unit) {
  // While the job is paused, neither the toils nor the failure check run, but OnStepJob still
  // does.
  if (State != Toil::Runing) return OnStepJob(dt, unit);
  try {
    stepToils(dt, unit);
  } catch (const std::exception& e) {
    KLog::Err("{0}: {1}", jobdef ? jobdef->Name : Str(), e.what());
    hasFailed = true;
    InterruptJob("StepError", true);
  }
}

void JobBase::stepToils(float dt, KStateQUnit* unit) {
  // Toils added during this step line up behind the current one in the order they came: with the
  // index at 2, the first goes in at 3 and the next at 4.
  m_nAddOffset = 1;
  Ref<ToilBase> toil = GetCurToil();
  if (!CheckFaildCondition()) {
    unit->IsFinished = true;
    Did = false;
    if (toil && !toil->get_IsFinished()) toil->InterruptToil();
    return;
  }
  if (toil) toil->Step(dt);
  // Toils that succeed at once run within one step.
  while (!unit->IsFinished && State == Toil::Runing) {
    toil = GetCurToil();
    // A null entry is a toil that had ended before the game was saved; it is passed over like one
    // that succeeded.
    if (toil && toil->State != Toil::Succeeded) break;
    GoNextToil();
    // After the last toil the index stays where it is, so without this check the last toil would
    // begin a second time.
    if (unit->IsFinished) break;
    toil = GetCurToil();
    OnToilBegin(toil);
    if (toil) toil->Step(dt);
  }
  toil = GetCurToil();
  if (toil && toil->State == Toil::Interrupt) {
    unit->IsFinished = true;
    Did = false;
  } else {
    // This also runs in the step in which the last toil succeeds, when the unit is already
    // finished.
    OnStepJob(dt, unit);
  }
}

void JobBase::GoNextToil() {
  if (curTolisIndex < m_lisToils.Count() - 1) {
    ++curTolisIndex;
    return;
  }
  Did = true;
  if (auto unit = state->get_CurState()) unit->IsFinished = true;
}

ToilBase* JobBase::GetCurToil() const {
  return curTolisIndex >= 0 && curTolisIndex < m_lisToils.Count() ? m_lisToils[curTolisIndex].get() : nullptr;
}

// A toil that has ended is replaced at its own index, so the loop in stepToils finds an unfinished
// toil there and stays with it. One marked AlwaysSave must remain in the list for the next save,
// so the new toil goes behind it, as it does behind one that still runs.
void JobBase::insertToil(ToilBase* toil) {
  GException::G_Assert(State == Toil::Runing, "a toil is added to a job that does not run");
  Ref<ToilBase> current = GetCurToil();
  if (!current || !current->get_IsFinished() || current->get_AlwaysSave()) {
    m_lisToils.Insert(std::min(curTolisIndex + m_nAddOffset, m_lisToils.Count()), toil);
    ++m_nAddOffset;
  } else {
    m_lisToils[curTolisIndex] = toil;
    OnToilBegin(toil);
  }
  adopt(toil);
  toil->OnAdd2Job();
}

bool JobBase::HasToil(const Fn<bool(ToilBase*)>& test) const {
  // Without a test any entry counts, even a null one.
  for (auto& toil : m_lisToils)
    if (!test || (toil && test(toil))) return true;
  return false;
}

void JobBase::PauseOrContinue() {
  if (State == Toil::Pause)
    State = Toil::Runing;
  else if (State == Toil::Runing)
    State = Toil::Pause;
}

// --- Ending ---

void JobBase::FinishJob() {
  // Holds the job until the end of this method, in case a finish handler drops the last other
  // reference to it.
  Ref<JobBase> keep = this;
  // Has to come before the queue is left, because LeaveJob turns Did into the final State.
  Did = true;
  Ref<ToilBase> toil = GetCurToil();
  if (toil && !toil->get_IsFinished()) toil->FinishToil(true);
  auto unit = state->get_CurState();
  if (unit && !unit->IsFinished) state->Jump2End();
}

// A job that is a step of another is as protected as the jobs above it: the question climbs the
// parents until one refuses or none is left. A parent that can't be found protects nothing, and a
// job that names itself as its parent would recurse without end but for the comparison with this.
bool JobBase::CanInterruptJob() const {
  if (CantInterruptJob) return false;
  JobBase* parent = ParentJobID > 0 ? JobMgr::Instance->FindJobByID(ParentJobID) : nullptr;
  return !parent || parent == this || parent->CanInterruptJob();
}

bool JobBase::InterruptJob(const Str&, bool checkInterrupt, bool forceSuccess) {
  if (!forceSuccess) {
    if (checkInterrupt && !CanInterruptJob()) return false;
    // Pause is also the State between Init and EnterJob, so a job that was not entered yet refuses
    // as well, unless it is forced.
    if (State == Toil::Pause || State == Toil::Interrupt) return false;
  }
  Ref<JobBase> keep = this;
  try {
    Ref<ToilBase> toil = GetCurToil();
    if (toil && !toil->get_IsFinished()) toil->InterruptToil();
    auto unit = state->get_CurState();
    GException::G_Assert(unit || get_IsFinished(), "the job was never started");
    if (unit && !unit->IsFinished) state->Jump2End();
  } catch (const std::exception& e) {
    KLog::Err("{0}: {1}", jobdef ? jobdef->Name : Str(), e.what());
    // LeaveJob can't be relied on here, for instance when the queue never ran, so the final State
    // is set and the command given free by hand.
    State = Toil::Interrupt;
    if (CMD) CMD->RemoveWorkOn(Worker);
    UnLockCommand();
  }
  return true;
}

static void guarded(const std::function<void()>& act) {
  try {
    act();
  } catch (const std::exception& e) { KLog::Err(e.what()); }
}

void JobBase::LeaveJob(KStateQUnit* unit) {
  // A second leave stops here, so the finish handler isn't called again.
  if (get_IsFinished()) return;
  Ref<JobBase> keep = this;
  Ref<Npc> worker = Worker;
  // Each part is guarded by itself: an error in a job's own OnLeaveJob must not keep the command
  // locked or the finish handler waiting.
  guarded([&] {
    if (CMD) CMD->RemoveWorkOn(worker);
  });
  guarded([&] {
    if (FromNodeIdx > 0 && worker && worker->JobEngine) worker->JobEngine->treeJobFinish(FromNodeIdx, Did);
    if (CMD && CMD->SelectAddCommand && worker && worker->get_IsSelectByPlayer()) worker->JobEngine->SetWaitC(5);
    OnLeaveJob(unit);
  });
  if (!LockerFixByOther) guarded([&] { UnLockCommand(); });
  State = Did ? Toil::Succeeded : Toil::Interrupt;
  bool idle = as<JobFaceIdle>(this);
  if (!idle && worker) worker->PlayAnimation("Idle");
  if (EventJobFinish) EventJobFinish(this, State);
  if (idle || !worker) return;
  if (!DontDrop) worker->ClearHand();
  // Comes after the Idle animation above, so that a worker who can't stand ends up lying down.
  if (worker->CheckHealthState(g_emNpcHealthState::Coma) || worker->CheckHealthState(g_emNpcHealthState::Downed))
    worker->PlayAnimation("Down", false);
}

void JobBase::LockCommand() {
  if (CMD) CMD->Lock(Worker, 1);
}
void JobBase::UnLockCommand() {
  if (CMD && Worker) CMD->UnLock(Worker, 1);
}

// --- What work does to the worker ---

void JobBase::RandomDamage() {
  if (!jobdef || jobdef->Damages.empty() || !Worker || !Worker->IsValid) return;
  float basep = World::RandomRange(0.1f, 0.5f);
  Ref<DamageInfo> info = new DamageInfo(nullptr, {}, g_emDamageSource::Work);
  GameDefine::RandomDamage(Worker, jobdef->Damages, basep, jobdef->DisplayName, true, 1, info);
}

// Work of a kind that one likes is fun, until one is tired of it.
void JobBase::DoLoveJob() {
  if (!jobdef || !Worker || !Worker->PropertyMgr || !Worker->PropertyMgr->SkillData) return;
  auto skill = GameDefine::BehaviourLinkSkill.find(BehaviourWorkKind);
  int love = skill ? Worker->PropertyMgr->SkillData->GetSkillLove(*skill) : 0;
  // Work that is linked to no skill also ends here, since its love counts as 0.
  if (love == 0) return;
  float fun = love == 2 ? 0.48f : love == 1 ? 0.192f : 0.16f;
  if (love == 2) Worker->AddMood("FavoriteWork", jobdef->DisplayName);
  if (love == 1) Worker->AddMood("Work", jobdef->DisplayName);
  Str name = findEnum("g_emNpcSkillType")->nameOf(int(*skill));
  // Each point of tiredness takes a tenth off the gain: with love 2 and tiredness 5 it is 0.48 *
  // 0.5 = 0.24. Tiredness grows only afterwards, so this piece of work is still judged by the
  // earlier value.
  Worker->Needs->AddNeedValue(g_emNeedType::Fun, fun * (1 - 0.1f * (Worker->Fun ? Worker->Fun->GetTired(name) : 0)));
  if (Worker->Fun) Worker->Fun->AddTired(name, 0.075f);
}

void JobBase::AddNodeIData(int idx, float v) {
  if (FromNodeIdx > 0 && Worker) Worker->JobEngine->treeAddIData(FromNodeIdx, idx, v);
}

// --- Descriptions ---

Str JobBase::GetDesc() {
  if (!jobdef) return {};
  ToilBase* toil = GetCurToil();
  return toil ? Str(formatText(TFMgr::Get("({0}){1}.."), jobdef->DisplayName, toil->GetDesc())) : jobdef->DisplayName;
}

Str JobBase::GetSimpleDesc() {
  ToilBase* toil = GetCurToil();
  return jobdef && toil ? toil->GetDesc() : Str();
}

Str JobBase::GetDebugLog() {
  ToilBase* toil = GetCurToil();
  return formatText("{0}:{1} Toil: {2} State:{3}", jobdef ? jobdef->Name : Str(), State,
                    toil ? toil->getClass()->name : "", toil ? toil->State : g_emJobToilState());
}

// --- Saving ---

Ref<SL_Job> JobBase::GetSaveData() {
  auto data = make<SL_Job>();
  data->CMD = CMD ? CMD->ID : 0;
  data->State = state;
  // Ended toils are written as null instead of being left out, or curTolisIndex would point at the
  // wrong toil after loading. With three toils and the second one running at index 1, the list
  // holds null, the second and the third.
  for (auto& toil : m_lisToils)
    data->Toils.Add(toil && (!toil->get_IsFinished() || toil->get_AlwaysSave()) ? toil : nullptr);
  try {
    OnGetSaveData(data);
  } catch (const std::exception& e) {
    KLog::Err(e.what());
    FinishJob();
  }
  return data;
}

void JobBase::LoadSaveData(SL_Job* data) {
  if (!data) return;
  m_lisToils.AddRange(data->Toils);
  curTolisIndex = std::max(curTolisIndex, 0);  // a script can have written anything
  // The command stays a mere ID until LoadStart looks it up.
  loadcmdid = data->CMD;
  state->LoadFrom(data->State);
  TempLoadData = data;
}

void JobBase::AfterLoad() {
  try {
    if (WorkerId > 0) Worker = Npc::byId(WorkerId);
    // The job restores its own data first, so that it is in place when the toils are adopted and
    // run their own AfterLoad.
    OnAfterLoad(TempLoadData);
    TempLoadData = nullptr;
    for (auto& toil : m_lisToils)
      if (toil) {
        adopt(toil);
        toil->AfterLoad();
      }
  } catch (const std::exception& e) {
    KLog::Err(e.what());
    InterruptJob("error");
  }
}

void JobBase::LoadStart(Npc*) {
  if (loadcmdid > 0) CMD = CommandMgr::Instance->FindCommandByID(loadcmdid);
}

bool JobExtension::IsCarryJob(JobBase* job) { return as<JobCarry>(job) || as<JobCarryOut>(job); }

}  // namespace Tolvaran

#include "work/jobs/job_base.inc"
