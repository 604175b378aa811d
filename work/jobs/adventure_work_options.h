#pragma once
// Adventures: what the leader takes from rocks, plants and corpses.
#include "work/jobs/adventure_options.h"

namespace Tolvaran {

class JobRPGMine : public JobRPGOptBase {
  GAME_CLASS(JobRPGMine)
 protected:
  Toils plan() override;
};

// Cuts a plant, or searches a chest.
class JobRPGCutoff : public JobRPGOptBase {
  GAME_CLASS(JobRPGCutoff)
 protected:
  Toils plan() override;
};

// A corpse, or the carcass of a great beast, which is a building.
class JobRPGSlaughter : public JobRPGOptBase {
  GAME_CLASS(JobRPGSlaughter)
 public:
  static constexpr float BOSS_SLAUGHTER_TIMER = 10;

 protected:
  Toils plan() override;
  void done() override;
};

}  // namespace Tolvaran
