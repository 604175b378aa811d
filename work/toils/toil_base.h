#pragma once
// One step of a job: walk to a cell, pick an item up, mine for a while. A toil is entered once, stepped until it ends,
// and left once. Its job owns it.
#include "core/json/live_object.h"
#include "core/object/life.h"
#include "core/state/state_queue.h"
#include "save/records/sl_toil.h"
#include "work/enums/job_toil_state.h"

namespace Tolvaran {

class JobBase;
class Npc;

class ToilBase : public SLClassDataAddion<SL_Toil> {
  GAME_CLASS(ToilBase)
 public:
  SAVED g_emJobToilState State = {};
  SAVED bool m_bDid = false;
  SAVED Str Flag;  // names by which its job knows it
  SAVED Str Flag2;
  SAVED float NpcStoryP = 0;  // progress at which something may happen to the worker
  SAVED bool ContinuedJobIfInterrupt = false;
  float Progress = 0;  // 0 to 1
  Ref<KStateQ> state;
  Action<ToilBase*, g_emJobToilState> FinishEvent;
  Ref<Npc> npc;
  Ref<JobBase> Job;
  Ref<SL_Toil> TempLoadData;

  ToilBase();
  Ref<SL_Toil> GetSaveData() override;
  void LoadSaveData(SL_Toil* data) override;

  // --- What the kinds of toils do in their own way ---
  virtual bool get_AlwaysSave() const { return false; }  // even when it has ended; it is never replaced
  virtual bool get_NoToilAni() const { return false; }
  virtual Str get_ToilAnimation() const { return {}; }
  virtual bool lacksItsTarget() const { return false; }  // then it fails, and none of its own code runs
  virtual void OnAfterLoad(SL_Toil*) {}
  virtual void OnGetSaveData(SL_Toil*) {}
  virtual void OnLoadSaveData(SL_Toil*) {}
  virtual void OnAdd2Job() {}
  virtual bool OnCheckCondition() { return true; }
  virtual void OnEnterToil(KStateQUnit*) {}
  virtual void OnStepToil(float dt, KStateQUnit* unit);  // ends it as done
  virtual void OnLeaveToil(KStateQUnit*) {}
  virtual void OnNpcStoryTrigger();
  virtual Str GetDesc() { return {}; }
  virtual Str GetToilKey() { return "toil"; }

  void Step(float dt) { state->Step(dt); }
  void FinishToil(bool did);
  void InterruptToil() { state->Jump2End(); }
  bool CheckCondition();
  void SetProgress(float p);
  ToilBase* SetFlag(const Str& name);
  ToilBase* SetFlag2(const Str& name);
  void ForceSetRuning() { State = g_emJobToilState::Runing; }
  void AfterLoad();
  bool get_IsFinished() const { return State == g_emJobToilState::Succeeded || State == g_emJobToilState::Interrupt; }
  Npc* GetActor() const { return npc; }

 protected:
  Life life_;  // scripts can hold its states for longer

  void end(KStateQUnit* unit, bool did) {
    unit->IsFinished = true;
    m_bDid = did;
  }
  // For work that takes a certain time: shows how far it is, and ends it as done.
  void spend(KStateQUnit* unit, float seconds) {
    SetProgress(seconds > 0 ? unit->keeptime / seconds : 1);
    if (unit->keeptime >= seconds) end(unit, true);
  }

 private:
  void EnterToil(KStateQUnit* unit);
  void StepToil(float dt, KStateQUnit* unit);
  void LeaveToil(KStateQUnit* unit);
};

}  // namespace Tolvaran
