/*
 * Declares the fight against one fire, whose source of water is read from the order and not saved,
 * and the simpler walk to a ringing bell.
 */
#pragma once
// Fires, and the bell that calls everybody.
#include "things/buildings/building_thing.h"
#include "work/jobs/ordered_job.h"

namespace Tolvaran {

class JobOutFire : public OrderedJob {
  GAME_CLASS(JobOutFire)
 public:
  Ref<BuildingThing> building;
  int where = 0;  // CommandOutFire::Way
  int terrainkey = 0;
  // Set when the last toil begins; from then on the loss of the source building ends the job.
  bool outfiring = false;

  void OnInit(const List<Value>& objs) override;
  void OnAfterLoad(SL_Job* data) override;
  bool OnCheckFaildCondition() override;
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnToilBegin(ToilBase* toil) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  HIDDEN bool onAct(const Str& act, ToilDo* toil, bool did) override;

 private:
  void putOut(int key);
  void scald();
};

class JobAlarmbell : public OrderedJob {
  GAME_CLASS(JobAlarmbell)
 public:
  Toils GetToilList() override;
  // No lock is placed, so one person's answer doesn't claim the bell.
  void LockCommand() override {}
  void UnLockCommand() override {}
  int GetWalkAbleTouchGrid(int okey);
};

}  // namespace Tolvaran
