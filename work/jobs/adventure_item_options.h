#pragma once
// Adventures: what the leader does with an item.
#include "work/jobs/adventure_options.h"

namespace Tolvaran {

class JobRPGEat : public JobRPGOptBase {
  GAME_CLASS(JobRPGEat)
 protected:
  Toils plan() override;
};

class JobRPGEquip : public JobRPGOptBase {
  GAME_CLASS(JobRPGEquip)
 protected:
  Toils plan() override;
};

class JobRPGPickup : public JobRPGOptBase {
  GAME_CLASS(JobRPGPickup)
 public:
  void OnLeaveJob(KStateQUnit* unit) override;

 protected:
  Toils plan() override;
};

}  // namespace Tolvaran
