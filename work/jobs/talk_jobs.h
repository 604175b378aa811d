#pragma once
// Two people talk.
#include "work/jobs/job_base.h"
#include "work/jobs/ordered_job.h"

namespace Tolvaran {

// Two people talk, or fight with fists; what comes of it is decided before.
class JobTalk : public JobBase {
  GAME_CLASS(JobTalk)
 public:
  Ref<Npc> target;
  bool fight = false;

  HIDDEN void given(Npc* person, bool fights);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool OnCheckFaildCondition() override;
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnAfterLoad(SL_Job* data) override;
  void OnGetSaveData(SL_Job* data) override;
};

class JobTryTalk : public OrderedJob {
  GAME_CLASS(JobTryTalk)
 public:
  bool OnCheckFaildCondition() override;
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

}  // namespace Tolvaran
