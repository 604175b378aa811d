#pragma once
// Understanding a secret art, and heaven and earth.
#include "work/jobs/job_base.h"
#include "work/jobs/ordered_job.h"

namespace Tolvaran {

// Studies the secret art that it carries.
class JobFeelEsoterica : public JobBase {
  GAME_CLASS(JobFeelEsoterica)
 public:
  SAVED float newjobT = 0;
  SAVED bool doing = false;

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

  HIDDEN void given(bool god = false);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

}  // namespace Tolvaran
