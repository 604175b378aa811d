#pragma once
// One piece of work that one NPC carries out: a list of toils, stepped one after another until the last succeeds, one
// fails, or somebody interrupts. A job may serve a command; it reserves it while it runs.
// Job objects are used again: what a job keeps for itself is set in OnInit.
#include "core/json/live_object.h"
#include "core/state/state_queue.h"
#include "defs/job_def.h"
#include "npc/npc.h"
#include "save/records/sl_job.h"
#include "work/enums/job_toil_state.h"
#include "work/orders/command.h"
#include "work/toils/toil_base.h"

namespace Tolvaran {

class ToilDo;
enum class g_emBehaviourWorkKind;

class JobBase : public SLClassDataAddion<SL_Job> {
  GAME_CLASS(JobBase)
 public:
  using FinishHandler = Action<JobBase*, g_emJobToilState>;
  using Toils = List<Ref<ToilBase>>;

  SAVED int FromNodeIdx = 0;  // the node of the behaviour tree that began it
  SAVED int curTolisIndex = 0;
  SAVED int m_nAddOffset = 1;
  SAVED int ParentJobID = 0;
  SAVED Str ParentAni;                  // how the worker moved before it
  SAVED bool LockerFixByOther = false;  // somebody else gives the command free
  SAVED_P g_emJobToilState State = {};
  SAVED_P bool NeedCMD = true;  // ends with its command
  SAVED_P int ID = 0;
  SAVED_P int BehavioursSort = 0;  // priority of the behaviour that found it
  SAVED_P g_emBehaviourWorkKind BehaviourWorkKind = {};
  SAVED_P bool CantInterruptJob = false;
  SAVED_P bool DontDrop = false;  // the worker keeps what it holds
  SAVED_P bool Did = false;
  HIDDEN float begunAt = 0;       // second of the world
  HIDDEN bool hasFailed = false;  // an error has ended it
  HIDDEN bool makesWay = false;   // for what is more important, within seconds
  SAVED_P Ref<JobDef> jobdef;
  SAVED_P int WorkerId = 0;
  Ref<Command> CMD;
  Ref<Npc> Worker;
  Toils m_lisToils = Toils::make();
  Ref<KStateQ> state;
  FinishHandler EventJobFinish;  // once, when the job is left
  int loadcmdid = 0;
  Ref<SL_Job> TempLoadData;

  JobBase();
  Ref<SL_Job> GetSaveData() override;
  void LoadSaveData(SL_Job* data) override;

  // --- What the kinds of jobs do in their own way ---
  virtual bool OnCheckFaildCondition() { return true; }  // false: it can't go on
  virtual Toils GetToilList() { return {}; }             // null: those that were added
  virtual void OnToilFinish(ToilBase*, g_emJobToilState) {}
  virtual void OnToilBegin(ToilBase*) {}
  virtual void OnInit(const List<Value>&) {}
  virtual void OnEnterJob(KStateQUnit*) {}
  virtual void OnStepJob(float /*dt*/, KStateQUnit*) {}
  virtual void OnLeaveJob(KStateQUnit*) {}
  virtual void OnPreStart(Npc*) {}
  virtual void BeenHit(Npc* /*from*/) {}
  virtual void OnAfterLoad(SL_Job*) {}
  virtual void OnGetSaveData(SL_Job*) {}
  virtual void LockCommand();
  virtual void UnLockCommand();
  virtual Str GetDesc();
  virtual Str GetSimpleDesc();
  // A timed step of this name has ended; false: there is none of this name.
  HIDDEN virtual bool onAct(const Str& /*act*/, ToilDo*, bool /*did*/) { return false; }

  void Init(JobDef* def, int id, const List<Value>& objs);
  void Start(Npc* npc);
  void Step(float dt);
  bool get_IsFinished() const { return State == g_emJobToilState::Succeeded || State == g_emJobToilState::Interrupt; }
  // Adds a toil while the job runs: behind the present one, or in its place if that has ended.
  template <class T>
  T* AddToil(T* toil) {
    insertToil(toil);
    return toil;
  }
  ToilBase* AddToil(ToilBase* toil) { return AddToil<ToilBase>(toil); }  // for scripts, which see no templates
  ToilBase* GetCurToil() const;
  void FinishJob();
  bool InterruptJob(const Str& msg, bool checkInterrupt = false, bool forceSuccess = false);
  bool CanInterruptJob() const;
  bool CheckFaildCondition();
  void SetParentJob(JobBase* job) { ParentJobID = job->ID; }
  bool HasToil(const Fn<bool(ToilBase*)>& test = {}) const;
  void PauseOrContinue();
  void RandomDamage();  // the work may hurt
  void DoLoveJob();     // who loves this work enjoys it
  void AddNodeIData(int idx, float v);
  Str GetDebugLog();
  void LoadStart(Npc* npc);
  void AfterLoad();

 protected:
  Thing* owner() const { return CMD ? CMD->get_OwnerThing() : nullptr; }
  template <class T>
  T* ownerAs() const {
    return as<T>(owner());
  }

 private:
  Life life_;

  void insertToil(ToilBase* toil);
  void adopt(ToilBase* toil);
  void ToilFinish(ToilBase* toil, g_emJobToilState end) { OnToilFinish(toil, end); }
  void EnterJob(KStateQUnit* unit);
  void StepJob(float dt, KStateQUnit* unit);
  void LeaveJob(KStateQUnit* unit);
  void GoNextToil();
  void stepToils(float dt, KStateQUnit* unit);
};

class JobExtension : public Object {
  GAME_CLASS(JobExtension)
 public:
  static bool IsCarryJob(OrNull<JobBase> job);
};

}  // namespace Tolvaran
