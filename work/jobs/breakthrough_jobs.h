#pragma once
// Breakthroughs, tribulations, ascension.
#include "work/jobs/job_base.h"
#include "work/jobs/ordered_job.h"

namespace Tolvaran {

class CommandBrokenNeck;

class JobBrokenNeck : public OrderedJob {
  GAME_CLASS(JobBrokenNeck)
 public:
  SAVED bool god = false;         // an ascension
  SAVED bool skipbroken = false;  // somebody else breaks through on this very cell

  HIDDEN void given(bool ascends = false);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool OnCheckFaildCondition() override { return !skipbroken; }
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnToilBegin(ToilBase* toil) override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;

 private:
  CommandBrokenNeck* order() const;
  void fetchCosts(Toils toils);
};

// An animal that would be human stands the thunder of every element.
class JobToHumanThunder : public JobBase {
  GAME_CLASS(JobToHumanThunder)
 public:
  SAVED float thunderValue = 0;

  HIDDEN void given(float strength = 10000);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

}  // namespace Tolvaran
