#pragma once
// Sleep, and the treatment of wounds.
#include "npc/npc_body_data.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "work/jobs/job_base.h"
#include "work/jobs/ordered_job.h"

namespace Tolvaran {

class JobTakeRest : public JobBase {
  GAME_CLASS(JobTakeRest)
 public:
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;

 private:
  BuildingThing* findBed() const;
};

class JobTreatHim : public OrderedJob {
  GAME_CLASS(JobTreatHim)
 public:
  Ref<Npc> npc;
  Ref<NpcDamage> Damage;
  Ref<ItemThing> Drug;

  void OnInit(const List<Value>& objs) override;
  bool OnCheckFaildCondition() override;
  void OnGetSaveData(SL_Job* data) override;
  void OnAfterLoad(SL_Job* data) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  Toils GetToilList() override;
  void OnToilBegin(ToilBase* toil) override;
  // What a healer keeps for the next patient is in no store, and nobody else can use it.
  HIDDEN static void layDownMedicine(Npc* healer);
};

}  // namespace Tolvaran
