#pragma once
// Cultivation at a chosen place.
#include "practice/magic_def.h"
#include "work/orders/base_commands.h"

namespace Tolvaran {

class BuildingThing;

// At a cell, or at a work space of the building there.
class PlaceCommand : public Command {
  GAME_CLASS(PlaceCommand)
 public:
  SAVED int targetkey = 0;
  SAVED int buildingID = 0;
  SAVED int brokenkind = 0;  // BrokenNeckType

  BuildingThing* building() const;
  HIDDEN static bool hasRoom(Npc* npc, BuildingThing* building);  // none: a cell, where there is always some
  int get_GridKey() override { return targetkey; }
  bool isOwnArt() const override { return true; }
  HIDDEN void given(int cell, BuildingThing* at = nullptr);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool CouldBeFind(Npc* npc) override;
  void OnFinished(bool did) override;
};

class CommandBrokenNeck : public PlaceCommand {
  GAME_CLASS(CommandBrokenNeck)
 public:
  bool CouldBeFind(Npc* npc) override;
};

class CommandTuna : public PlaceCommand {
  GAME_CLASS(CommandTuna)
};

}  // namespace Tolvaran
