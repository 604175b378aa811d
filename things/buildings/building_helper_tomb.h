/*
 * Checks about once a second whether one of the building's owners rises as a zombie.
 */
#pragma once
#include "things/buildings/building_helper_base.h"

namespace Tolvaran {

class BuildingHelperTomb : public BuildingHelperBase {
  GAME_CLASS(BuildingHelperTomb)
 public:
  float tt = 0;

  void OnStep(float dt) override;

 private:
  void rise(Npc* npc);
};

}  // namespace Tolvaran
