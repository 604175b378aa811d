/*
 * Runs steps in which a person waits or performs a timed action, and steps that hand work to
 * another job. The timed ones compare elapsed time with a limit in OnStepToil and call end() when
 * it is reached; what was changed on entry, such as consciousness or the egg's mark, is put back
 * on leaving. ToilDoJob instead starts a child job and ends when that job's finish event arrives,
 * so its subscription has to be kept in step with entering, leaving and loading.
 */
#include "work/toils/idle_toils.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "core/log/log.h"
#include "defs/enums/npc_base_property_type.h"
#include "game/world.h"
#include "npc/npc.h"
#include "npc/npc_animations.h"
#include "npc/npc_base_property.h"
#include "npc/npc_property_mgr.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/steps/item_steps.h"
#include "work/enums/job_toil_state.h"
#include "work/job_npc_engine.h"
#include "work/jobs/free_jobs.h"
#include "work/jobs/new_job.h"

namespace Tolvaran {

// --- Waiting ---

ToilIdle::ToilIdle(float t, bool down, const Str& des, const Str& ani, bool noloop, float anil, int facekey)
    : keeptime(t), down(down), desc(des), aniname(ani), aniL(anil), _facekey(facekey) {
  auto animation = ani.empty() ? nullptr : NpcAnimations::mapAnis.get(ani).get();
  if (animation && (noloop || !animation->loop)) {
    // A movement made once must be seen to its end, so a shorter limit is raised: with t = 2 and a
    // length of 3, keeptime becomes 3, and t = 0 also gives 3.
    aniL = animation->length;
    if (keeptime >= 0) keeptime = std::max(keeptime, aniL);  // below 0 it has no end, however short the animation
  } else {
    GException::G_Assert(keeptime != 0, "waiting without an end");
  }
}

void ToilIdle::OnEnterToil(KStateQUnit*) {
  if (down) npc->PropertyMgr->BaseData->AddAddion(g_emNpcBasePropertyType::Consciousness, -1);
  if (_facekey > 0) npc->Face2Pos(_facekey);
}

void ToilIdle::OnLeaveToil(KStateQUnit*) {
  if (down) npc->PropertyMgr->BaseData->AddAddion(g_emNpcBasePropertyType::Consciousness, 1);
}

void ToilIdle::OnStepToil(float, KStateQUnit* unit) {
  if (aniL > 0 && unit->keeptime >= aniL) {
    // Cleared so that the change to Idle happens once, while the waiting itself may go on.
    aniL = 0;
    npc->PlayAnimation("Idle");
  }
  if (!fristtalk && unit->keeptime > keeptime / 2 && Job->CMD) {
    auto name = Job->getClass()->shortName();
    auto story = name == "JobDismantle" ? "JGRuin" : name == "JobSimpleAction" ? "JGInteractive" : nullptr;
    fristtalk = true;
    if (story) TongLingMgr::storyIfSpirit(story, Job->CMD->get_OwnerThing(), npc);
  }
  if (keeptime > 0.5f && !(Job->jobdef && Job->jobdef->Name == "JobFree")) SetProgress(unit->keeptime / keeptime);
  if (keeptime > 0 && unit->keeptime >= keeptime) end(unit, true);
}

Str ToilIdle::GetDesc() { return desc.empty() ? TFMgr::Get(down ? "倒地" : "发呆") : desc; }

// --- Hatching ---

ToilBirth::ToilBirth(float t, ItemThing* egg, const Str& ani)
    : ToilIdle(t, false, TFMgr::Get("孵化中"), ani.empty() ? Str("Sleep") : ani), BirthTargetId(idOf(egg)) {}

// Does nothing when the egg is gone or has no hatching step, so entering and leaving may both call
// it.
void ToilBirth::setBirth(bool on) {
  auto egg = thingOf<ItemThing>(BirthTargetId);
  if (auto hatching = egg ? egg->GetStep<ThingStep::EggBirthStep>() : nullptr) hatching->inBirth = on;
}

void ToilBirth::OnEnterToil(KStateQUnit* unit) {
  if (!BirthTargetId) end(unit, false);
  ToilIdle::OnEnterToil(unit);
  setBirth(true);
}

void ToilBirth::OnStepToil(float dt, KStateQUnit* unit) {
  ToilIdle::OnStepToil(dt, unit);
  auto egg = thingOf<ItemThing>(BirthTargetId);
  if (!egg || !egg->IsValid) end(unit, true);
}

void ToilBirth::OnLeaveToil(KStateQUnit* unit) {
  ToilIdle::OnLeaveToil(unit);
  setBirth(false);
}

// --- Nothing, or something that its job knows ---

void ToilDoNothing::OnStepToil(float dt, KStateQUnit* unit) {
  if (NoEnd < 1) {
    RunTime += dt;
    // FinishNextStep sets NeedTime and NoEnd to 0, so the next step passes this test however
    // little time has run.
    if (RunTime >= NeedTime) end(unit, true);
  }
  SetProgress(NeedTime > 0 ? RunTime / NeedTime : 1);
}

ToilDo* ToilDo::with(const Value& p1, const Value& p2) {
  P1 = ExParam::Create(p1);
  P2 = ExParam::Create(p2);
  return this;
}

void ToilDo::OnEnterToil(KStateQUnit* unit) {
  if (Duration == 0) end(unit, true);
}
void ToilDo::OnStepToil(float, KStateQUnit* unit) { spend(unit, Duration); }

// Translates the names that older saves have for the actions of jobs.
static Str presentName(const Str& act) {
  static const Dict<Str, Str> names{{"lay", "_OnToilDo"},   {"rest", "_OnToilDo"}, {"fetch", "_OnToilDo1"},
                                    {"draw", "_OnToilDo2"}, {"rob", "_PickItem"},  {"enterFly", "_EnterFly"},
                                    {"kill", "_Kill"}};
  // Names outside the table come back unchanged, so present names need no entry.
  return names.get(act, act);
}

// The action runs on leaving whether or not the time was completed; m_bDid tells the job which.
// Exceptions are logged here, so they do not break off the leaving.
void ToilDo::OnLeaveToil(KStateQUnit*) {
  if (act.empty()) return;
  for (auto parameter : {&P1, &P2})
    if (!*parameter) *parameter = ExParam::Create({});  // a damaged save may lack them
  try {
    if (!Job->onAct(presentName(act), this, m_bDid))
      KLog::Err("{0} has no action {1}", Job->getClass()->shortName(), act);
  } catch (const std::exception& e) { KLog::Err(e.what()); }
}

// --- Other jobs ---

ToilDoJob::ToilDoJob(JobBase* job) : JobID(job ? job->ID : 0), ToilJob(job) {
  if (job) JobMgr::Instance->RegisterJob(job);
}

void ToilDoJob::OnEnterToil(KStateQUnit* unit) {
  if (!ToilJob) return npc->JobEngine->get_CurJob()->FinishJob();
  if (!npc->get_CanDoAction()) return end(unit, false);
  // Subscribed before the start, so that a child that finishes within BeginChildJob is still
  // heard.
  ToilJob->EventJobFinish += method(this, &ToilDoJob::jobFinish);
  npc->JobEngine->BeginChildJob(ToilJob, Job);
}

void ToilDoJob::jobFinish(JobBase* job, g_emJobToilState how) {
  if (!ToilJob) return;  // left meanwhile, with its own job
  GException::G_Assert(job == ToilJob, "another job's end is reported");
  job->EventJobFinish -= method(this, &ToilDoJob::jobFinish);
  if (auto unit = state->get_CurState()) end(unit, how == g_emJobToilState::Succeeded);
  drop();
}

// Can be repeated: if ending the toil has already led through OnLeaveToil, the second call finds
// ToilJob null and removes nothing.
void ToilDoJob::drop() {
  if (ToilJob) JobMgr::Instance->RemoveJob(ToilJob);
  ToilJob = nullptr;
  JobID = 0;
}

void ToilDoJob::OnLeaveToil(KStateQUnit*) {
  if (!ToilJob) return;
  // The local reference keeps the job alive while ToilJob is cleared, and unsubscribing first
  // keeps the interruption below from coming back through jobFinish.
  Ref<JobBase> job = ToilJob;
  job->EventJobFinish -= method(this, &ToilDoJob::jobFinish);
  if (!job->get_IsFinished()) job->InterruptJob("Parent leave", true);
  drop();
}

void ToilDoJob::OnAfterLoad(SL_Toil*) {
  ToilJob = JobMgr::Instance->FindJobByID(JobID);
  // A toil not yet entered subscribes in OnEnterToil; doing it here too would add the handler
  // twice.
  if (ToilJob && State == g_emJobToilState::Runing) ToilJob->EventJobFinish += method(this, &ToilDoJob::jobFinish);
}

Str ToilDoJob::GetDesc() { return ToilJob ? ToilJob->GetDesc() : Str(); }

void ToilFaceIdle::OnEnterToil(KStateQUnit* unit) {
  // This toil succeeds at once, even if nobody is found; the other person's waiting runs on
  // without it.
  end(unit, true);
  auto who = thingOf<Npc>(WhoID);
  if (!who || WhoID == TargetID) return;
  if (who->JobEngine->IsInJob("JobGoFishing")) who->JobEngine->InterruptJob({}, true);
  auto job = newJob<JobFaceIdle>(thingOf<Thing>(TargetID), T, desc, Job->ID, actani, jobflag, !only && nomove);
  if (!job) return;
  if (only) return who->JobEngine->BeginJob(job);
  job->DontDrop = true;
  who->JobEngine->BeginChildJob(job);
}

// --- Straight on ---

void ToilMoveTo::OnEnterToil(KStateQUnit*) { GException::G_Assert(!npc->InBuilding, "it sits in a building"); }

void ToilMoveTo::OnStepToil(float dt, KStateQUnit* unit) {
  Vec3 way = World::Instance->Key2Position(nextgrid) - npc->Pos;
  float step = 5 * dt, far = way.length();
  npc->SetPostion(npc->Pos + (far <= step ? way : way.normalized() * step));
  // Ends when less than one further step remains: with dt = 0.1 a step is 0.5, so from 0.8 away
  // the person moves to 0.3 and the toil is over.
  if (far - step < step) end(unit, true);
}

}  // namespace Tolvaran

#include "work/toils/idle_toils.inc"
