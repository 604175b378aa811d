/*
 * Declares jobs that share one pattern: OnInit takes the target from the order or the given values
 * and keeps it in fields, and GetToilList builds the steps from them. The enter, leave and toil
 * hooks handle the side effects, and two of the jobs store object IDs to find their targets again
 * after loading.
 */
#pragma once
// Eating, drinking, sleeping, being treated, enjoying oneself.
#include "npc/npc_body_data.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "work/jobs/job_base.h"

namespace Tolvaran {

// Declared without its values, which is enough for a field of this type; the source file includes
// the full enum.
enum class g_emFunLookSkyType;

class JobEatFood : public JobBase {
  GAME_CLASS(JobEatFood)
 public:
  int where = 0;  // CommandEatFood::Where
  Ref<ItemThing> item;
  // Cell to graze at; 0 if the food is an item.
  int terrainkey = 0;

  void OnInit(const List<Value>& objs) override;
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
};

class JobDrinkWater : public JobBase {
  GAME_CLASS(JobDrinkWater)
 public:
  int where = 0;  // CommandDrinkWater::Where
  // Set by OnInit, or by GetToilList when the water comes out of a tank.
  Ref<ItemThing> item;
  Ref<BuildingThing> building;
  int terrainkey = 0;

  void OnInit(const List<Value>& objs) override;
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

class JobEatPracticeFood : public JobBase {
  GAME_CLASS(JobEatPracticeFood)
 public:
  int where = 0;  // 1: in the bag
  Ref<ItemThing> item;

  void OnInit(const List<Value>& objs) override;
  Toils GetToilList() override;
};

class JobEatItem : public JobBase {
  GAME_CLASS(JobEatItem)
 public:
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

class JobTakeRest : public JobBase {
  GAME_CLASS(JobTakeRest)
 public:
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;

 private:
  // Returns null if there is no bed; the caller still has to test for a free place and a way to
  // it.
  BuildingThing* findBed() const;
};

class JobTreatHim : public JobBase {
  GAME_CLASS(JobTreatHim)
 public:
  Ref<Npc> npc;
  // Belongs to the body data of npc and is saved by its ID.
  Ref<NpcDamage> Damage;
  Ref<ItemThing> Drug;

  void OnInit(const List<Value>& objs) override;
  bool OnCheckFaildCondition() override;
  void OnGetSaveData(SL_Job* data) override;
  void OnAfterLoad(SL_Job* data) override;
  Toils GetToilList() override;
};

// --- Fun ---

class JobLookAtSky : public JobBase {
  GAME_CLASS(JobLookAtSky)
 public:
  g_emFunLookSkyType looktype = {};
  bool doing = false;
  // Above 0 it takes precedence over the fun named by the order.
  int FunID = 0;

  void OnInit(const List<Value>& objs) override;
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

  void OnInit(const List<Value>& objs) override;
  // True while the job can go on, as in JobTreatHim.
  bool OnCheckFaildCondition() override { return build && build->IsValid; }
  void OnGetSaveData(SL_Job* data) override;
  void OnAfterLoad(SL_Job* data) override;
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;

 protected:
  // Makes the toil done at the work space; the steps around it stay the same for derived jobs.
  virtual ToilBase* pastime();
};

class JobPerformWithBuilding : public JobPlayWithBuilding {
  GAME_CLASS(JobPerformWithBuilding)
 protected:
  ToilBase* pastime() override;
};

}  // namespace Tolvaran
