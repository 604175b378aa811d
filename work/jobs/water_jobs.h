/*
 * Declares two jobs that share one way of drawing water and differ in where it ends up: with the
 * order's owner, or in the worker's own bag.
 */
#pragma once
// Fetching water, and provisions for a trip.
#include "things/things_bag.h"
#include "work/jobs/job_base.h"
#include "work/jobs/ordered_job.h"

namespace Tolvaran {

// Water for a tank, or for a bag that asks for it.
class JobCarryWater : public OrderedJob {
  GAME_CLASS(JobCarryWater)
 public:
  enum Where { Nowhere, OpenWater, FromBuilding };

  SAVED int WaterCount = 0;
  // Together with terrainkey and building this names the source; given fills only the one that
  // fits.
  int where = 0;
  int terrainkey = 0;
  Ref<BuildingThing> building;
  // Null when no bag asked for the water. It is not a SAVED field, so OnGetSaveData and
  // OnAfterLoad store and restore it.
  Ref<ThingsBag::GetingData> getdata;

  bool OnCheckFaildCondition() override;
  Toils GetToilList() override;
  HIDDEN void given(ThingsBag::GetingData* wanted = nullptr);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  void OnLeaveJob(KStateQUnit* unit) override;
  void OnPreStart(Npc* npc) override;
  void OnAfterLoad(SL_Job* data) override;
  void OnGetSaveData(SL_Job* data) override;
  void LockCommand() override;
  void UnLockCommand() override;
  HIDDEN bool onAct(const Str& act, ToilDo* toil, bool did) override;

 private:
  int held() const;
};

// Provisions for the worker's own bag.
class JobObtainThing : public JobBase {
  GAME_CLASS(JobObtainThing)
 public:
  // Tells given how to read its value: as an item, a building or a cell key.
  enum Type { AnItem, ABuilding, ACell };

  bool removecmd = false;
  int type = 0;
  Ref<ItemThing> item;
  Ref<BuildingThing> building;
  int terrain = 0;
  int count = 0;

  Toils GetToilList() override;
  HIDDEN void given(bool endsOrder, int kind, const Value& what, int amount);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  void OnLeaveJob(KStateQUnit* unit) override;
  HIDDEN bool onAct(const Str& act, ToilDo* toil, bool did) override;
};

}  // namespace Tolvaran
