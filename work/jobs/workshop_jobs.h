#pragma once
// Making things in a workshop, and melting them down.
#include "things/buildings/building_thing.h"
#include "work/jobs/work_jobs.h"

namespace Tolvaran {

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

}  // namespace Tolvaran
