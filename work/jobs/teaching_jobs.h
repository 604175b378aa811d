/*
 * Declares jobs in which a worker deals with another person, or with an art, an insight or a
 * charm. Each class builds its steps in GetToilList and overrides OnLeaveJob, where the end of the
 * job is handled. State that must last between calls sits in SAVED fields, as ids, a time and
 * flags, not as pointers.
 */
#pragma once
// Masters and apprentices, lectures; working on another's body; insight; painting charms.
#include "work/jobs/job_base.h"
#include "work/jobs/ordered_job.h"

namespace Tolvaran {

// Declaring the name is enough, as get_tcmd only returns a pointer to it; code that uses the
// command's members needs the full type.
class CommandBrokenNeck;

class JobTeachHim : public OrderedJob {
  GAME_CLASS(JobTeachHim)
 public:
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

class JobReceiveApprentice : public OrderedJob {
  GAME_CLASS(JobReceiveApprentice)
 public:
  SAVED int TargetID = 0;

  void OnInit(const List<Value>& objs) override;
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

// Guards an apprentice's breakthrough.
class JobMasterHelp : public JobBase {
  GAME_CLASS(JobMasterHelp)
 public:
  SAVED int cmdid = 0;
  SAVED int npcid = 0;

  CommandBrokenNeck* get_tcmd() const;
  void OnInit(const List<Value>& objs) override;
  // JobCarryWater answers true here while its needs are met, so read the result as "may go on",
  // not as "has failed".
  bool OnCheckFaildCondition() override;
  Toils GetToilList() override;
  void OnToilBegin(ToilBase* toil) override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

class JobJiangdao : public JobBase {
  GAME_CLASS(JobJiangdao)
 public:
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

class JobBuildBody : public OrderedJob {
  GAME_CLASS(JobBuildBody)
 public:
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

// Moves into another's body; its own dies.
class JobRobBody : public OrderedJob {
  GAME_CLASS(JobRobBody)
 public:
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
  // Static, with both people and the level passed in, so it can run without a job object.
  static void RobBody(Npc* Worker, Npc* target, int level);
};

// Studies the secret art that it carries.
class JobFeelEsoterica : public JobBase {
  GAME_CLASS(JobFeelEsoterica)
 public:
  SAVED float newjobT = 0;
  SAVED bool doing = false;

  // Ignores its list and resets both fields, so a job object that is set up again does not keep
  // the time or flag of an earlier run.
  void OnInit(const List<Value>&) override { newjobT = 0, doing = false; }
  bool OnCheckFaildCondition() override;
  Toils GetToilList() override;
  void OnToilBegin(ToilBase* toil) override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnStepJob(float dt, KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

// A moment of insight, after which an outsider is a disciple, or the sect has seen a breakthrough.
class JobPracticeFeeling : public JobBase {
  GAME_CLASS(JobPracticeFeeling)
 public:
  SAVED bool isgod = false;

  void OnInit(const List<Value>& objs) override;
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

class JobPaintCharm : public OrderedJob {
  GAME_CLASS(JobPaintCharm)
 public:
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnToilBegin(ToilBase* toil) override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;

 private:
  ItemThing* charm() const;
};

}  // namespace Tolvaran
