#pragma once
// Working on another's body.
#include "work/jobs/job_base.h"
#include "work/jobs/ordered_job.h"

namespace Tolvaran {

class JobBuildBody : public OrderedJob {
  GAME_CLASS(JobBuildBody)
 public:
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

// Moves into another's body; its own dies.
class JobRobBody : public OrderedJob {
  GAME_CLASS(JobRobBody)
 public:
  bool OnCheckFaildCondition() override;
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
  static void RobBody(Npc* Worker, Npc* target, int level);
};

}  // namespace Tolvaran
