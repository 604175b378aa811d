#pragma once
// A spirit beast stays where it is, and lets somebody float to another place.
#include "work/jobs/job_base.h"

namespace Tolvaran {

class JobMoveNpcY : public JobBase {
  GAME_CLASS(JobMoveNpcY)
 public:
  SAVED int targetid = 0;  // who floats
  SAVED int flying = 0;
  SAVED Vec3 opos;
  SAVED Vec3 destpos;

  void OnStepJob(float dt, KStateQUnit* unit) override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  void OnAfterLoad(SL_Job* data) override;
  HIDDEN bool onAct(const Str& act, ToilDo* toil, bool did) override;
  static void SetLocalY(Npc* npc, float y);
  static float GetLocalMoveY(float maxdistance, float distance, float maxy);

 protected:
  void takeOff(Vec3 to);  // as the job begins
  static ToilBase* waitInFlight();

 private:
  int lineid = 0;
};

// The command's thing, to the bed that the command names.
class JobLsCarryToBed : public JobMoveNpcY {
  GAME_CLASS(JobLsCarryToBed)
 public:
  void OnInit(const List<Value>& objs) override;
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  HIDDEN bool onAct(const Str& act, ToilDo* toil, bool did) override;

 private:
  BuildingThing* bed() const;
};

class JobLsCarryToDest : public JobMoveNpcY {
  GAME_CLASS(JobLsCarryToDest)
 public:
  SAVED int destid = 0;

  HIDDEN void given(GivenThing whom = {}, GivenThing to = {});
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

}  // namespace Tolvaran
