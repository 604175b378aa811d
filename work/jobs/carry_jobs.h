#pragma once
// Bringing things into stores, and out of the way.
#include "things/things_bag.h"
#include "work/jobs/job_base.h"
#include "work/jobs/ordered_job.h"

namespace Tolvaran {

class _CommandCarry;

// A further stack that is taken along.
class JobCarryMoreCarry : public Object {
  GAME_CLASS(JobCarryMoreCarry, RECORD)
 public:
  int cmdID = 0;   // its own order, if it has one
  int itemID = 0;  // else the stack itself
  int count = 0;

  UNSAVED _CommandCarry* get_cmd() const;
  UNSAVED ItemThing* get_item() const;
};

// From a stack to storage, or into a building's bag; on the way it may gather more of the same.
class JobCarry : public OrderedJob {
  GAME_CLASS(JobCarry)
 public:
  SAVED int m_nCarrycount = 0;     // from the main stack
  SAVED int m_nTolCarrycount = 0;  // in all
  SAVED List<Ref<JobCarryMoreCarry>> MoreCarry;
  SAVED bool unlock = false;      // the main order's hold on its stack is given up
  SAVED bool Begintouch = false;  // not picked up yet
  Ref<ThingsBag::GetingData> getdata;
  int moretry = 0;
  List<int> m_lisMoreItem;
  Ref<ItemThing> Item;
  Ref<SpaceThing> Space;
  Ref<BuildingThing> Building;

  Str get_FindMoreCmdName() const;
  bool OnCheckFaildCondition() override;
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  HIDDEN void given(ThingsBag::GetingData* wanted = nullptr);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  void OnPreStart(Npc* npc) override;
  void OnAfterLoad(SL_Job* data) override;
  void OnGetSaveData(SL_Job* data) override;
  void LockCommand() override;
  void UnLockCommand() override;
  HIDDEN bool onAct(const Str& act, ToilDo* toil, bool did) override;

 private:
  int held() const;
  void gatherOrders(Npc* npc);
  bool gatherStacks(Npc* npc);
};

// Whole stacks out of the way, to free cells nearby.
class JobCarryOut : public JobBase {
  GAME_CLASS(JobCarryOut)
 public:
  Ref<ItemThing> Item;
  List<Ref<ItemThing>> Items;

  Toils GetToilList() override;
  HIDDEN void given(const List<Ref<ItemThing>>& more = {});
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  void OnLeaveJob(KStateQUnit* unit) override;
};

class JobFindAndCarry : public JobBase {
  GAME_CLASS(JobFindAndCarry)
};

}  // namespace Tolvaran
