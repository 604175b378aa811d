/*
 * A job that brings its owner, person or item, to the altar named by the command and reports the
 * offering there.
 */
#pragma once
// Offerings, also of people.
#include "work/jobs/job_base.h"
#include "work/jobs/ordered_job.h"

namespace Tolvaran {

class JobSacrifice : public JobBase {
  GAME_CLASS(JobSacrifice)
 public:
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnLeaveJob(KStateQUnit* unit) override;

 private:
  Thing* altar() const;
};

}  // namespace Tolvaran
