#pragma once
// A lecture to all who come.
#include "work/jobs/job_base.h"
#include "work/jobs/ordered_job.h"

namespace Tolvaran {

class JobJiangdao : public JobBase {
  GAME_CLASS(JobJiangdao)
 public:
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  void OnAfterLoad(SL_Job* data) override;
};

}  // namespace Tolvaran
