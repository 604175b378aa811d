/*
 * Drives one toil through a queue with a single state, whose callbacks lead to EnterToil, StepToil
 * and LeaveToil. These guard the virtual hooks: State keeps entering and leaving from running
 * twice, and each step first checks the worker, the target and the job's command. A hook ends the
 * toil by marking the unit finished and setting m_bDid, which LeaveToil turns into the final State
 * before it tells FinishEvent.
 */
#include "work/toils/toil_base.h"

#include "core/log/log.h"
#include "core/script/before_call.h"
#include "game/world.h"
#include "npc/npc.h"
#include "npc/population/npc_mgr.h"
#include "work/jobs/job_base.h"

namespace Tolvaran {

using Toil = g_emJobToilState;

[[maybe_unused]] static const auto GetsWorker = isCompletedLater = [](const Object* self) {
  return self->getClass()->isA(ToilBase::classInfo()) && !static_cast<const ToilBase*>(self)->Job;
};

// The callbacks capture this, while scripts can hold the unit for longer than the toil lives; that
// is why they go through life_.
ToilBase::ToilBase() {
  auto unit = make<KStateQUnit>();
  unit->EnterState = life_.only([this](KStateQUnit* u) { EnterToil(u); });
  unit->StateStep = life_.only([this](float dt, KStateQUnit* u) { StepToil(dt, u); });
  unit->LeaveState = life_.only([this](KStateQUnit* u) { LeaveToil(u); });
  state = make<KStateQ>(List<Ref<KStateQUnit>>{unit}, true);
}

Ref<SL_Toil> ToilBase::GetSaveData() {
  auto data = make<SL_Toil>();
  data->State = state;
  try {
    OnGetSaveData(data);
  } catch (const std::exception& e) { KLog::Err(e.what()); }
  return data;
}

// The record is kept until AfterLoad, because OnAfterLoad needs it again in a second pass.
void ToilBase::LoadSaveData(SL_Toil* data) {
  if (!data) return;
  TempLoadData = data;
  state->LoadFrom(data->State);
  OnLoadSaveData(data);
}

void ToilBase::AfterLoad() {
  OnAfterLoad(TempLoadData);
  TempLoadData = nullptr;
}

void ToilBase::EnterToil(KStateQUnit* unit) {
  // A toil loaded while running keeps its State, so it isn't set up again.
  if (State == Toil::Runing) return;
  npc->IsSleeping = false;
  if (!get_NoToilAni())
    if (Str animation = get_ToilAnimation(); !animation.empty()) npc->PlayAnimation(animation);
  State = Toil::Runing;
  NpcStoryP = World::RandomRange(0.1f, 0.9f);
  if (!lacksItsTarget()) OnEnterToil(unit);
}

void ToilBase::StepToil(float dt, KStateQUnit* unit) {
  if (get_IsFinished()) return;  // somebody ended it from outside
  if (!CheckCondition()) return end(unit, false);
  try {
    OnStepToil(dt, unit);
  } catch (const std::exception& e) {
    // Leaving comes first, while State is still Runing, so the hook can clean up. A later call of
    // LeaveToil then returns at once.
    LeaveToil(unit);
    end(unit, false);
    throw std::invalid_argument(std::string("StepToil: ") + e.what());
  }
}

bool ToilBase::CheckCondition() {
  try {
    if (!npc || !npc->IsValid || lacksItsTarget()) return false;
    if (Job && Job->CMD && Job->NeedCMD && !Job->CMD->IsValid()) return false;
    return OnCheckCondition();
  } catch (const std::exception& e) {
    KLog::Err(e.what());
    return false;
  }
}

void ToilBase::LeaveToil(KStateQUnit* unit) {
  if (State != Toil::Runing) return;
  // FinishEvent may drop the last reference to this toil, and the lines after it still use
  // members.
  Ref<ToilBase> keep = this;
  if (!lacksItsTarget()) OnLeaveToil(unit);
  // With ContinuedJobIfInterrupt set, even a toil that wasn't done counts as Succeeded.
  State = m_bDid || ContinuedJobIfInterrupt ? Toil::Succeeded : Toil::Interrupt;
  if (FinishEvent) FinishEvent(this, State);
  if (!get_NoToilAni() && !get_ToilAnimation().empty()) npc->PlayAnimation("Idle");
}

void ToilBase::OnStepToil(float, KStateQUnit* unit) { end(unit, true); }

void ToilBase::FinishToil(bool did) {
  m_bDid = did;
  state->Jump2End();
}

void ToilBase::SetProgress(float p) {
  Progress = std::clamp(p, 0.f, 1.f);
  // With NpcStoryP at 0.4, a progress of 0.39 does nothing and 0.41 triggers. Zeroing it before
  // the call keeps the story from firing twice.
  if (NpcStoryP > 0 && p >= NpcStoryP) {
    NpcStoryP = 0;
    OnNpcStoryTrigger();
  }
}

void ToilBase::OnNpcStoryTrigger() { NpcMgr::Instance->TriggerNpcStory("Normal", npc); }

ToilBase* ToilBase::SetFlag(const Str& name) {
  Flag = name;
  return this;
}
ToilBase* ToilBase::SetFlag2(const Str& name) {
  Flag2 = name;
  return this;
}

}  // namespace Tolvaran

#include "work/toils/toil_base.inc"
