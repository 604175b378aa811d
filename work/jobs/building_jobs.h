#pragma once
// Putting up, mending, taking down and moving buildings.
#include "things/buildings/building_thing.h"
#include "work/jobs/work_jobs.h"

namespace Tolvaran {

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
