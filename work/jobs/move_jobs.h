#pragma once
// Going where the player points, to a place to stay at, or off a bad cell.
#include "work/jobs/job_base.h"
#include "work/jobs/ordered_job.h"

namespace Tolvaran {

class ToilGoto;

// To a cell, or on and on in a direction that the player holds.
class JobMoveTo : public JobBase {
  GAME_CLASS(JobMoveTo)
 public:
  SAVED int LastTarget = 0;

  void OnInit(const List<Value>&) override { LastTarget = 0; }
  Toils GetToilList() override;
  void OnStepJob(float dt, KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;

 private:
  ToilGoto* walk() const;
  Vec3 stepInDirection(int key, Vec3 dir) const;
  void send(Vec3 step, int dirx, int diry);
  Vec3 WorkerDirEndPos(float mx, float my) const;
};

class JobGotoAndStay : public OrderedJob {
  GAME_CLASS(JobGotoAndStay)
 public:
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
  Str GetDesc() override;
};

class JobGoToWalkable : public JobBase {
  GAME_CLASS(JobGoToWalkable)
 public:
  int target = -1;

  void OnPreStart(Npc* npc) override;
  Toils GetToilList() override;
  Str GetDesc() override;
};

// Out of a place that it can't leave on foot.
class JobNpcLeaveDanger_Special : public JobBase {
  GAME_CLASS(JobNpcLeaveDanger_Special)
 public:
  SAVED int target = -1;

  void OnInit(const List<Value>&) override { target = -1; }
  void OnPreStart(Npc* npc) override;
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  Str GetDesc() override;
  int GetWalkableAndStayOkNode(Npc* npc, int r) const;
};

}  // namespace Tolvaran
