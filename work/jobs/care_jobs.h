/*
 * Most classes here build on OrderedJob and differ mainly in when they end their order.
 * JobMoveToBed is a plain JobBase, as it can also run without one. The fields marked SAVED hold
 * choices that later steps must find unchanged.
 */
#pragma once
// For others who can't help themselves: burying, bringing to bed, carrying, feeding.
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "work/jobs/job_base.h"
#include "work/jobs/ordered_job.h"

namespace Tolvaran {

class JobBuryHim : public OrderedJob {
  GAME_CLASS(JobBuryHim)
 public:
  // Work place in the grave, chosen by GetToilList() and 0 until then. Locking, laying in and
  // releasing must all use the same one.
  SAVED int tombkey = 0;

  Toils GetToilList() override;
  bool OnCheckFaildCondition() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  // Returns whether the act is one of this job's own, not whether anything was done.
  HIDDEN bool onAct(const Str& act, ToilDo* toil, bool did) override;

 private:
  BuildingThing* tomb() const;  // null: it is gone
};

class JobCarryToBed : public OrderedJob {
  GAME_CLASS(JobCarryToBed)
 public:
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
  HIDDEN bool onAct(const Str& act, ToilDo* toil, bool did) override;
};

// The patient's own rest, until its wounds are better.
class JobMoveToBed : public JobBase {
  GAME_CLASS(JobMoveToBed)
 public:
  // Set at the start, so the rest isn't broken off by an ordinary interruption.
  void OnInit(const List<Value>&) override { CantInterruptJob = true; }
  bool OnCheckFaildCondition() override { return Worker->get_CanDoAction(); }
  void OnEnterJob(KStateQUnit* unit) override;
  Toils GetToilList() override;
};

class JobMoveNpc : public OrderedJob {
  GAME_CLASS(JobMoveNpc)
 public:
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

class JobCloseTo : public OrderedJob {
  GAME_CLASS(JobCloseTo)
 public:
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

class JobFeedHim : public OrderedJob {
  GAME_CLASS(JobFeedHim)
 public:
  // The order of these values matters: the code tests where < 0 for feeding by hand, without an
  // item. Counting from -2, ByHandFood is -1 and OnMap 0, so a new kind that uses a thing must
  // come after OnMap.
  enum Where { ByHandWater = -2, ByHandFood, OnMap, InBag, ACell, FromBuilding };

  SAVED bool isfood = true;
  SAVED int where = 0;
  Ref<ItemThing> item;
  Ref<BuildingThing> building;
  // Cell to go to for ACell and for feeding by hand, else 0.
  int terrainkey = 0;

  HIDDEN void given(bool food);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool OnCheckFaildCondition() override;
  void OnEnterJob(KStateQUnit* unit) override;
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  HIDDEN bool onAct(const Str& act, ToilDo* toil, bool did) override;

 private:
  // The short list for the negative kinds: walk up and wait, with the need filled in
  // OnToilFinish().
  Toils GetFakeFeedToilList();
};

}  // namespace Tolvaran
