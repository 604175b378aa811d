/*
 * Declares the jobs between master and pupil. Two of them work on an order of their own, while the
 * guard follows another person's order and therefore remembers it by number.
 */
#pragma once
// Masters and apprentices.
#include "work/jobs/job_base.h"
#include "work/jobs/ordered_job.h"

namespace Tolvaran {

class CommandBrokenNeck;

class JobTeachHim : public OrderedJob {
  GAME_CLASS(JobTeachHim)
 public:
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

class JobReceiveApprentice : public OrderedJob {
  GAME_CLASS(JobReceiveApprentice)
 public:
  // Read from the order at the start and used after the ceremony.
  SAVED int TargetID = 0;

  void OnInit(const List<Value>& objs) override;
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

// Guards an apprentice's breakthrough.
class JobMasterHelp : public JobBase {
  GAME_CLASS(JobMasterHelp)
 public:
  // The order is found by two ids together: its own here, and its owner's in npcid.
  SAVED int cmdid = 0;
  SAVED int npcid = 0;

  CommandBrokenNeck* get_tcmd() const;
  HIDDEN void given(CommandBrokenNeck* order = nullptr);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool OnCheckFaildCondition() override;
  Toils GetToilList() override;
  void OnToilBegin(ToilBase* toil) override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

}  // namespace Tolvaran
