#pragma once
// The everyday road of cultivation: sitting in meditation, and exercise for those who have no method yet.
#include "work/jobs/job_base.h"

namespace Tolvaran {

class JobPractice : public JobBase {
  GAME_CLASS(JobPractice)
 public:
  SAVED bool isRest = false;  // in place of sleep, whatever it was told to practise
  float newjobT = 0;

  void OnInit(const List<Value>& objs) override;
  bool OnCheckFaildCondition() override;
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;

 private:
  BuildingThing* findPlace() const;
};

class JobBasePractice : public JobBase {
  GAME_CLASS(JobBasePractice)
 public:
  SAVED bool freepractice = false;  // in its free time
  float newjobT = 0;

  void OnInit(const List<Value>& objs) override;
  bool OnCheckFaildCondition() override;
  Toils GetToilList() override;
};

}  // namespace Tolvaran
