/*
 * Declares two jobs that meet over one visitor: JobWaitHelp keeps him occupied under a type, and
 * JobWalkerHelp brings him the answer that its order carries in a parameter.
 */
#pragma once
// Visitors who wait at the gate, and those who answer them.
#include "work/jobs/job_base.h"
#include "work/jobs/ordered_job.h"

namespace Tolvaran {

class JobWaitHelp : public JobBase {
  GAME_CLASS(JobWaitHelp)
 public:
  // The order matters: tests of type < Guest take in Ask, Joiner and Visitor, so a new type's
  // value decides whether it waits like them.
  enum Type { Ask = 1, Joiner, Visitor, Guest = 10, Watcher, GrabbedJoiner, NewMember };

  SAVED int type = 0;
  SAVED bool free = false;  // walks in until the light of the living area
  SAVED Str desc;
  SAVED int eventid = 0;

  HIDDEN void given(int as, const Str& doing, int event);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnToilBegin(ToilBase* toil) override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  void OnAfterLoad(SL_Job* data) override;
  Str GetDesc() override;

 private:
  ToilBase* GetWaitToil() const;
  ToilBase* strollTo(const char* flag) const;
  void OnWorkerChangeKey(int key);
  void popEvent();
};

class JobWalkerHelp : public OrderedJob {
  GAME_CLASS(JobWalkerHelp)
 public:
  SAVED int helptype = 0;

  // Only a reset; the real value is read from the visitor's HelperType flag in OnEnterJob.
  void OnInit(const List<Value>&) override { helptype = 0; }
  void OnEnterJob(KStateQUnit* unit) override;
  Toils GetToilList() override;
  void OnToilBegin(ToilBase* toil) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  Str GetDesc() override;

 private:
  void takeIn(Npc* walker);
  void persuade(Npc* walker);
};

}  // namespace Tolvaran
