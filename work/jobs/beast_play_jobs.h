#pragma once
// How a spirit beast passes its time.
#include "work/jobs/follow_jobs.h"

namespace Tolvaran {

// A row of Settings/LingShou/Fun.
class JobLsFun : public JobBase {
  GAME_CLASS(JobLsFun)
 public:
  SAVED Str lsFunType;
  SAVED float duration = 0;
  SAVED float idleRate = 0.5f;

  void OnInit(const List<Value>& objs) override;
  Toils GetToilList() override;
  void OnStepJob(float dt, KStateQUnit* unit) override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;

 private:
  ToilBase* stroll();
};

class JobPlayWithSth : public JobBase {
  GAME_CLASS(JobPlayWithSth)
 public:
  SAVED int thingid = 0;

  void OnInit(const List<Value>& objs) override;
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
};

class JobPlayWithSelf : public JobBase {
  GAME_CLASS(JobPlayWithSelf)
 public:
  Toils GetToilList() override;
};

// Cheers somebody up.
class JobLsHelpPlay : public JobBase {
  GAME_CLASS(JobLsHelpPlay)
 public:
  SAVED int thingid = 0;

  void OnInit(const List<Value>& objs) override;
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

class JobLsGotoThing : public JobBase {
  GAME_CLASS(JobLsGotoThing)
 public:
  SAVED int thingid = 0;
  SAVED float mindis = 0;

  void OnInit(const List<Value>& objs) override;
  Toils GetToilList() override;
};

class JobLsFollow : public JobFollow {
  GAME_CLASS(JobLsFollow)
 public:
  SAVED float keept = 0;  // seconds left

  void OnInit(const List<Value>& objs) override;
  void OnStepJob(float dt, KStateQUnit* unit) override;
  bool OnCheckFaildCondition() override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

class JobAtk4Fun : public JobBase {
  GAME_CLASS(JobAtk4Fun)
 public:
  SAVED int ThingId = 0;
  SAVED Str ani;
  SAVED float dmg = 0;

  void OnInit(const List<Value>& objs) override;
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

}  // namespace Tolvaran
