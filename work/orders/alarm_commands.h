#pragma once
// Fires, and the bell.
#include "work/orders/command.h"

namespace Tolvaran {

// Chooses how whoever takes it will fight the fire.
class CommandOutFire : public Command {
  GAME_CLASS(CommandOutFire)
 public:
  enum Way { Beat, FromBuilding, FromWater, CarriesWater, ByArts };

  bool CheckRemoveAble() override;
  bool CouldBeFind(Npc* npc) override;

 private:
  Way choose(Npc* npc);
};

class CommandAlarmbell : public Command {
  GAME_CLASS(CommandAlarmbell)
 public:
  bool CouldBeFind(Npc* npc) override;
};

}  // namespace Tolvaran
