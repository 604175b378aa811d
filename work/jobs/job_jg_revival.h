#pragma once
#include "work/jobs/job_base.h"

namespace Tolvaran {

// The first sleep of somebody who was a thing.
class JobJGRevival : public JobBase {
  GAME_CLASS(JobJGRevival)
 public:
  SAVED float keep = 0;

  HIDDEN void given(float seconds);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  Toils GetToilList() override;
  Str GetDesc() override;
};

}  // namespace Tolvaran
