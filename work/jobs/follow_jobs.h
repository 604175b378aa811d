#pragma once
// Animals behind their leader, and the procession of the New Year.
#include "work/jobs/job_base.h"
#include "work/jobs/ordered_job.h"

namespace Tolvaran {

// Animals behind their leader, in a line.
class JobFollow : public JobBase {
  GAME_CLASS(JobFollow)
 public:
  Ref<Npc> Follow;

  void OnInit(const List<Value>&) override { Follow = nullptr; }
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  Str GetDesc() override;
  void FindFollow();
};

// Spirits of the New Year join the end of a procession.
class JobFreeFollow : public JobBase {
  GAME_CLASS(JobFreeFollow)
 public:
  Ref<Npc> Follow;
  float keep = 0;

  void OnInit(const List<Value>&) override { Follow = nullptr, keep = 0; }
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnStepJob(float dt, KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  void FindFollow();
};

// The head of a group wanders over the map, and the others follow it.
class JobFreePatrol : public JobBase {
  GAME_CLASS(JobFreePatrol)
 public:
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
};

}  // namespace Tolvaran
