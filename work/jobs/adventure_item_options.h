#pragma once
// Adventures: what the leader does with an item.
#include "work/jobs/adventure_options.h"

namespace Tolvaran {

class ItemThing;

class JobRPGEat : public JobRPGOptBase {
  GAME_CLASS(JobRPGEat)
 protected:
  Toils plan() override;
};

class JobRPGEquip : public JobRPGOptBase {
  GAME_CLASS(JobRPGEquip)
 public:
  void OnToilBegin(ToilBase* toil) override;

 protected:
  Toils plan() override;
  void done() override;

 private:
  List<Ref<ItemThing>> before_;  // what the worker had on him
};

class JobRPGPickup : public JobRPGOptBase {
  GAME_CLASS(JobRPGPickup)
 public:
  void OnLeaveJob(KStateQUnit* unit) override;

 protected:
  Toils plan() override;
};

}  // namespace Tolvaran
