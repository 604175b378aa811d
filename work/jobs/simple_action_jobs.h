#pragma once
// What an order describes: a movement for some time, at a thing or in a building, and what comes of it.
#include "work/jobs/job_base.h"
#include "work/jobs/ordered_job.h"

namespace Tolvaran {

// What happens at the end depends on the order's flag.
class JobSimpleAction : public OrderedJob {
  GAME_CLASS(JobSimpleAction)
 public:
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

class JobWaitCMD : public JobBase {
  GAME_CLASS(JobWaitCMD)
 public:
  SAVED float keep = 0;
  SAVED Str ani;

  HIDDEN void given(float seconds, const Str& animation, const Str& = {});
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

}  // namespace Tolvaran
