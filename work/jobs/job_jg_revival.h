#pragma once
#include "work/jobs/job_base.h"

namespace Tolvaran {

// The first sleep of somebody who was a thing.
class JobJGRevival : public JobBase {
  GAME_CLASS(JobJGRevival)
 public:
  SAVED float keep = 0;

  void OnInit(const List<Value>& objs) override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  Toils GetToilList() override;
  Str GetDesc() override;
};

}  // namespace Tolvaran
