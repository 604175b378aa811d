#pragma once
// What people do for fun.
#include "things/buildings/building_thing.h"
#include "work/jobs/job_base.h"

namespace Tolvaran {

enum class g_emFunLookSkyType;

class JobLookAtSky : public JobBase {
  GAME_CLASS(JobLookAtSky)
 public:
  SAVED g_emFunLookSkyType looktype = {};
  SAVED bool doing = false;
  int FunID = 0;

  HIDDEN void given(g_emFunLookSkyType how = {});
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  Toils GetToilList() override;
  void OnToilBegin(ToilBase* toil) override;
  Str GetDesc() override;
};

class JobGetFun : public JobBase {
  GAME_CLASS(JobGetFun)
 public:
  void OnLeaveJob(KStateQUnit* unit) override;
};

// At a work space of a building, for its own sake.
class JobPlayWithBuilding : public JobBase {
  GAME_CLASS(JobPlayWithBuilding)
 public:
  Ref<BuildingThing> build;
  int FunID = 0;

  HIDDEN void given(BuildingThing* building = nullptr);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool OnCheckFaildCondition() override { return build && build->IsValid; }
  void OnGetSaveData(SL_Job* data) override;
  void OnAfterLoad(SL_Job* data) override;
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;

 protected:
  virtual ToilBase* pastime();
};

class JobPerformWithBuilding : public JobPlayWithBuilding {
  GAME_CLASS(JobPerformWithBuilding)
 protected:
  ToilBase* pastime() override;
};

}  // namespace Tolvaran
