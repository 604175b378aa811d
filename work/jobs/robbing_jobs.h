/*
 * One job takes an item or robs its bearer, the other searches a person.
 */
#pragma once
// Taking from others what they carry.
#include "work/jobs/job_base.h"
#include "work/jobs/ordered_job.h"

namespace Tolvaran {

class JobRobItem : public OrderedJob {
  GAME_CLASS(JobRobItem)
 public:
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  // Answers only to the act "_PickItem", which is used when the target isn't an item.
  HIDDEN bool onAct(const Str& act, ToilDo* toil, bool did) override;

 private:
  Thing* target() const;
};

class JobSeachNpc : public JobBase {
  GAME_CLASS(JobSeachNpc)
 public:
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

}  // namespace Tolvaran
