#pragma once
// Jobs that carry out the work orders: the worker goes there, works, and finishes the order.
#include "things/buildings/building_thing.h"
#include "things/plants/plant_thing.h"
#include "work/jobs/job_base.h"

namespace Tolvaran {

// The order is done when the job is.
class WorkJob : public JobBase {
  GAME_CLASS(WorkJob)
 public:
  void OnLeaveJob(KStateQUnit* unit) override;

 protected:
  template <class T>
  T* target() const {
    auto found = ownerAs<T>();
    requireTarget(found);
    return found;
  }

 private:
  static void requireTarget(bool found);
};

class JobMine : public WorkJob {
  GAME_CLASS(JobMine)
 public:
  Ref<PlantThing> Mine;
  void OnInit(const List<Value>&) override { Mine = target<PlantThing>(); }
  Toils GetToilList() override;
};

class JobHarvest : public WorkJob {
  GAME_CLASS(JobHarvest)
 public:
  Ref<PlantThing> Plant;
  void OnInit(const List<Value>&) override { Plant = target<PlantThing>(); }
  Toils GetToilList() override;
};

class JobBuild : public WorkJob {
  GAME_CLASS(JobBuild)
 public:
  Ref<BuildingThing> Building;
  void OnInit(const List<Value>&) override { Building = target<BuildingThing>(); }
  Toils GetToilList() override;
};

class JobFixBuilding : public WorkJob {
  GAME_CLASS(JobFixBuilding)
 public:
  Ref<BuildingThing> Building;
  void OnInit(const List<Value>&) override { Building = target<BuildingThing>(); }
  Toils GetToilList() override;
};

class JobDismantle : public WorkJob {
  GAME_CLASS(JobDismantle)
 public:
  Ref<BuildingThing> Building;
  void OnInit(const List<Value>&) override { Building = target<BuildingThing>(); }
  Toils GetToilList() override;
};

class JobCleanFloor : public WorkJob {
  GAME_CLASS(JobCleanFloor)
 public:
  Toils GetToilList() override;
};

class JobCutoff : public WorkJob {
  GAME_CLASS(JobCutoff)
 public:
  Ref<PlantThing> Plant;
  List<Ref<PlantThing>> Plants;
  bool remove = false;
  void OnInit(const List<Value>& objs) override;
  Toils GetToilList() override;
};

class JobPlant : public WorkJob {
  GAME_CLASS(JobPlant)
 public:
  Toils GetToilList() override;
};

class JobRemoveFloor : public WorkJob {
  GAME_CLASS(JobRemoveFloor)
 public:
  Ref<SpaceThing> space;
  void OnInit(const List<Value>&) override;
  Toils GetToilList() override;
};

class JobSlaughter : public WorkJob {
  GAME_CLASS(JobSlaughter)
 public:
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
  HIDDEN bool onAct(const Str& act, ToilDo* toil, bool did) override;
};

class JobMakeItem : public WorkJob {
  GAME_CLASS(JobMakeItem)
 public:
  Ref<BuildingThing> Building;
  void OnInit(const List<Value>&) override { Building = target<BuildingThing>(); }
  Toils GetToilList() override;
};

class JobMelting : public JobBase {
  GAME_CLASS(JobMelting)
 public:
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

class JobOutFire : public JobBase {
  GAME_CLASS(JobOutFire)
 public:
  Ref<BuildingThing> building;
  int where = 0;  // CommandOutFire::Way
  int terrainkey = 0;
  bool outfiring = false;

  void OnInit(const List<Value>& objs) override;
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

class JobAlarmbell : public JobBase {
  GAME_CLASS(JobAlarmbell)
 public:
  Toils GetToilList() override;
  void LockCommand() override {}
  void UnLockCommand() override {}
  int GetWalkAbleTouchGrid(int okey);
};

// A building goes into a box, the box to the new place, and out of it again.
class JobMoveBuilding : public JobBase {
  GAME_CLASS(JobMoveBuilding)
 public:
  Ref<BuildingThing> Building;
  Ref<ItemThing> Item;

  void OnInit(const List<Value>& objs) override;
  void OnGetSaveData(SL_Job* data) override;
  void OnAfterLoad(SL_Job* data) override;
  bool OnCheckFaildCondition() override;
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnLeaveJob(KStateQUnit* unit) override;

 private:
  BuildingThing* placeholder() const;
  void pack();
  void unpack();
};

}  // namespace Tolvaran
