/*
 * Declares a job that is one long idle, whose length and closing event are saved with it.
 */
#pragma once
// Great beasts sleep for months.
#include "work/jobs/job_base.h"
#include "work/jobs/ordered_job.h"

namespace Tolvaran {

class JobYSSleep : public JobBase {
  GAME_CLASS(JobYSSleep)
 public:
  SAVED float keep = 0;
  // Id of the event to trigger after a full sleep; 0 or less means none.
  SAVED int finishevent = 0;

  HIDDEN void given(float seconds, int wakes);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  Str GetDesc() override;
};

}  // namespace Tolvaran
