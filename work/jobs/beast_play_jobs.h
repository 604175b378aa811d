/*
 * Declares the jobs by which a spirit beast amuses itself, keeps company or follows. The command's
 * values reach given through takeGiven, and its default arguments stand for values left out. The
 * SAVED fields hold what a job needs to go on, with other things noted by id.
 */
#pragma once
// How a spirit beast passes its time.
#include "work/jobs/follow_jobs.h"

namespace Tolvaran {

// A row of Settings/LingShou/Fun.
class JobLsFun : public JobBase {
  GAME_CLASS(JobLsFun)
 public:
  SAVED Str lsFunType;
  // Seconds left, taken from the row in GetToilList and counted down in OnStepJob.
  SAVED float duration = 0;
  // The chance that the next step of a stroll is a pause.
  SAVED float idleRate = 0.5f;

  HIDDEN void given(const Str& type = {});
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  Toils GetToilList() override;
  void OnStepJob(float dt, KStateQUnit* unit) override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;

 private:
  // Makes one walk or one pause, and changes idleRate for the next.
  ToilBase* stroll();
};

// The kind of toy decides how it is played with.
class JobPlayWithSth : public JobBase {
  GAME_CLASS(JobPlayWithSth)
 public:
  SAVED int thingid = 0;

  HIDDEN void given(GivenThing toy = {}) { thingid = toy.id; }
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
};

// Also what JobPlayWithSth falls back on.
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

  HIDDEN void given(GivenThing mate = {}) { thingid = mate.id; }
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

class JobLsGotoThing : public JobBase {
  GAME_CLASS(JobLsGotoThing)
 public:
  SAVED int thingid = 0;
  // 0 or less means the usual distance.
  SAVED float mindis = 0;

  HIDDEN void given(GivenThing thing = {}, float distance = 0);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  Toils GetToilList() override;
};

// Follows as JobFollow does, but for a limited time.
class JobLsFollow : public JobFollow {
  GAME_CLASS(JobLsFollow)
 public:
  SAVED float keept = 0;  // seconds left

  HIDDEN void given(float seconds = 0);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  void OnStepJob(float dt, KStateQUnit* unit) override;
  bool OnCheckFaildCondition() override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

class JobAtk4Fun : public JobBase {
  GAME_CLASS(JobAtk4Fun)
 public:
  SAVED int ThingId = 0;
  SAVED Str ani;
  // Health taken from a thing; for an Npc it only tells a gentle bite from a harsh one.
  SAVED float dmg = 0;

  HIDDEN void given(GivenThing victim = {}, const Str& blow = {}, float damage = 0);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

}  // namespace Tolvaran
