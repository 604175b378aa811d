#pragma once
// The daily life of a spirit beast. Its tree begins these jobs.
#include "work/jobs/job_base.h"

namespace Tolvaran {

// Turns what it has eaten into one of its five aptitudes.
class JobLsTrain : public JobBase {
  GAME_CLASS(JobLsTrain)
 public:
  SAVED Str lsTrainType;
  SAVED int kind = 0;  // what one sees: 1 spells, 2 a glow, 3 its shield, 4 its inner core
  SAVED int fabaoid = 0;
  SAVED g_emElementKind effectElementKind = {};
  SAVED float nexteffect = 0;

  HIDDEN void given(const Str& type = {}, int element = 0);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnStepJob(float dt, KStateQUnit* unit) override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

// Waits to be praised or scolded for what it has in mind.
class JobLsDecide : public JobBase {
  GAME_CLASS(JobLsDecide)
 public:
  SAVED float waitsec = 0;
  SAVED Str say;
  SAVED Str act;

  HIDDEN void given(const Str& words = {}, const Str& action = {});
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnStepJob(float dt, KStateQUnit* unit) override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  bool OnCheckFaildCondition() override;
  void OnLeaveJob(KStateQUnit* unit) override;
  static constexpr float Total_Wait_Sec = 40;
};

class JobLsSleep : public JobBase {
  GAME_CLASS(JobLsSleep)
 public:
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

class JobLsSleepWithNpc : public JobBase {
  GAME_CLASS(JobLsSleepWithNpc)
 public:
  SAVED Str modifier;  // that the other has meanwhile
  SAVED int npcid = 0;

  HIDDEN void given(GivenThing person = {}, const Str& effect = {});
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  Toils GetToilList() override;
  void OnToilBegin(ToilBase* toil) override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

// The plants around ripen at once.
class JobLsPee : public JobBase {
  GAME_CLASS(JobLsPee)
 public:
  SAVED Str areaKind;
  SAVED int key = 0;

  HIDDEN void given(const Value& place = {});
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
};

class JobGoShit : public JobBase {
  GAME_CLASS(JobGoShit)
 public:
  SAVED int thingid = 0;
  SAVED int key = 0;

  HIDDEN void given(const Value& chosen = {});
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

class JobEatItem2 : public JobBase {
  GAME_CLASS(JobEatItem2)
 public:
  SAVED int ItemId = 0;
  SAVED int fakeEat = 0;  // it only pretends

  HIDDEN void given(GivenThing food = {}, int pretends = 0);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

}  // namespace Tolvaran
