#pragma once
// Orders for work on buildings.
#include "work/orders/command.h"

namespace Tolvaran {

class BuildingThing;

class CommandBuild : public Command {
  GAME_CLASS(CommandBuild)
 public:
  bool CheckRemoveAble() override;
  bool CouldBeFind(Npc* npc) override;
};

class CommandDismantle : public Command {
  GAME_CLASS(CommandDismantle)
 public:
  bool waitsForMod() override;
  bool CouldBeFind(Npc* npc) override;
};

class CommandFixBuilding : public Command {
  GAME_CLASS(CommandFixBuilding)
 public:
  bool CheckRemoveAble() override;
  bool CouldBeFind(Npc* npc) override;
};

// Lies on a building, or on the box into which one was packed.
class CommandMoveBuilding : public Command {
  GAME_CLASS(CommandMoveBuilding)
 public:
  SAVED int MoveToID = 0;  // stands where it shall go

  BuildingThing* placeholder() const;
  HIDDEN void given(int placeholder) { MoveToID = placeholder; }
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  void OnFinished(bool did) override;
  bool CheckRemoveAble() override;
  bool CouldBeFind(Npc* npc) override;
};

}  // namespace Tolvaran
