/*
 * Declares the jobs by which a worker deals with someone or something else, from acting, talking
 * and waiting to robbing, offering and following. Each job gives its steps through GetToilList,
 * and hooks for entering, stepping, leaving and the begin or finish of a toil hold what goes on
 * around those steps. Some jobs derive from OrderedJob, and JobSimpleAction gets at its command
 * through order(); the others build on JobBase directly. Values marked SAVED belong to the saved
 * state, while a plain member such as Follow has no such mark and is cleared in OnInit.
 */
#pragma once
// Small actions at things and people, talks, visitors who wait and those who answer them, robbing, offerings.
#include "work/jobs/job_base.h"
#include "work/jobs/ordered_job.h"

namespace Tolvaran {

// What happens at the end depends on the order's flag.
class JobSimpleAction : public OrderedJob {
  GAME_CLASS(JobSimpleAction)
 public:
  // Unlike Doing, newjobT and tdt are not marked SAVED, so in a newly built job they start from 0.
  float newjobT = 0;
  SAVED bool Doing = false;
  float tdt = 0;

  void OnInit(const List<Value>& objs) override;
  bool OnCheckFaildCondition() override;
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnToilBegin(ToilBase* toil) override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnStepJob(float dt, KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  void LockCommand() override;
  void UnLockCommand() override;

 private:
  CommandSimpleAction* order() const;
  Str GetAni() const;
  void done();
  void ringAlarm();
  void chosenByTreasure();
  void ShowTeach();
};

// Two people talk, or fight with fists; what comes of it is decided before.
class JobTalk : public JobBase {
  GAME_CLASS(JobTalk)
 public:
  // Neither `target` nor `fight` is marked SAVED, but this job overrides OnGetSaveData and
  // OnAfterLoad, which work on the SL_Job record. A new field that must outlast a save needs the
  // mark or a place in those two.
  Ref<Npc> target;
  bool fight = false;

  void OnInit(const List<Value>& objs) override;
  bool OnCheckFaildCondition() override;
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnAfterLoad(SL_Job* data) override;
  void OnGetSaveData(SL_Job* data) override;
};

// Adds no fields of its own; it differs from OrderedJob in its toils and in what happens on
// leaving.
class JobTryTalk : public OrderedJob {
  GAME_CLASS(JobTryTalk)
 public:
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

// --- Visitors ---

class JobWaitHelp : public JobBase {
  GAME_CLASS(JobWaitHelp)
 public:
  // Ask to Visitor are 1 to 3, Guest to NewMember 10 to 13. The value is kept as a plain int in a
  // SAVED field, so add new kinds at the end of a group: one put before Joiner would make a stored
  // 2 mean something else.
  enum Type { Ask = 1, Joiner, Visitor, Guest = 10, Watcher, GrabbedJoiner, NewMember };

  // 0 is none of the Type values, so it stands for a kind not yet set.
  SAVED int type = 0;
  SAVED bool free = false;  // walks in until the light of the living area
  SAVED Str desc;
  SAVED int eventid = 0;

  void OnInit(const List<Value>& objs) override;
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnToilBegin(ToilBase* toil) override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  void OnAfterLoad(SL_Job* data) override;
  Str GetDesc() override;

 private:
  ToilBase* GetWaitToil() const;
  ToilBase* strollTo(const char* flag) const;
  void OnWorkerChangeKey(int key);
  void popEvent();
};

class JobWalkerHelp : public OrderedJob {
  GAME_CLASS(JobWalkerHelp)
 public:
  SAVED int helptype = 0;

  // The start arguments are ignored, so helptype can't be handed in here; it begins at 0 and has
  // to be set while the job runs.
  void OnInit(const List<Value>&) override { helptype = 0; }
  void OnEnterJob(KStateQUnit* unit) override;
  Toils GetToilList() override;
  void OnToilBegin(ToilBase* toil) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  Str GetDesc() override;

 private:
  void takeIn(Npc* walker);
  void persuade(Npc* walker);
};

class JobWaitCMD : public JobBase {
  GAME_CLASS(JobWaitCMD)
 public:
  SAVED float keep = 0;
  SAVED Str ani;

  void OnInit(const List<Value>& objs) override;
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

// --- Taking and giving ---

class JobRobItem : public OrderedJob {
  GAME_CLASS(JobRobItem)
 public:
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  HIDDEN bool onAct(const Str& act, ToilDo* toil, bool did) override;

 private:
  Thing* target() const;
};

// Has altar() in place of a stored pointer, so no reference has to be cleared or saved here.
class JobSacrifice : public JobBase {
  GAME_CLASS(JobSacrifice)
 public:
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnLeaveJob(KStateQUnit* unit) override;

 private:
  Thing* altar() const;
};

class JobSeachNpc : public JobBase {
  GAME_CLASS(JobSeachNpc)
 public:
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

// --- Following ---

// Animals behind their leader, in a line.
class JobFollow : public JobBase {
  GAME_CLASS(JobFollow)
 public:
  Ref<Npc> Follow;

  // The start arguments are ignored, so the job begins without a leader and Follow is null until
  // one is found. Code that reads it must allow for null.
  void OnInit(const List<Value>&) override { Follow = nullptr; }
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  Str GetDesc() override;
  void FindFollow();
};

// Spirits of the New Year join the end of a procession.
class JobFreeFollow : public JobBase {
  GAME_CLASS(JobFreeFollow)
 public:
  Ref<Npc> Follow;
  float keep = 0;

  // Clears both fields in one statement, so a job that is started again carries over neither the
  // old leader nor the old `keep`.
  void OnInit(const List<Value>&) override { Follow = nullptr, keep = 0; }
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnStepJob(float dt, KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

// Its head wanders over the map.
class JobFreePatrol : public JobBase {
  // Has no fields, so nothing needs a reset between patrols; OnToilFinish is its one hook besides
  // the list of toils.
  GAME_CLASS(JobFreePatrol)
 public:
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
};

class JobYSSleep : public JobBase {
  GAME_CLASS(JobYSSleep)
 public:
  SAVED float keep = 0;
  SAVED int finishevent = 0;

  void OnInit(const List<Value>& objs) override;
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  Str GetDesc() override;
};

}  // namespace Tolvaran
