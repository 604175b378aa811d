#pragma once
// Orders for physical work on their owner: a rock, a plant, a cell.
#include "work/orders/command.h"

namespace Tolvaran {

class CommandMine : public Command {
  GAME_CLASS(CommandMine)
 public:
  bool CouldBeFind(Npc* npc) override;
};

// Felling leaves stumps, clearing leaves nothing.
class CommandCutoff : public Command {
  GAME_CLASS(CommandCutoff)
 public:
  SAVED bool carry = false;  // clears

  HIDDEN void given(bool clears = false) { carry = clears; }
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  void DoAdd() override;
  bool CouldBeFind(Npc* npc) override;
};

class CommandRemoveFloor : public Command {
  GAME_CLASS(CommandRemoveFloor)
 public:
  bool CouldBeFind(Npc* npc) override;
};

// Dirt: ugly until it is swept, or washed away by rain.
class CommandClean : public Command {
  GAME_CLASS(CommandClean)
 public:
  void OnInit(const List<Value>& objs) override;
  void OnAfterLoad() override;
  void OnFinished(bool did) override;
  bool CheckRemoveAble() override;
  bool CouldBeFind(Npc* npc) override;

 private:
  void show(bool dirty);
  void updateRoom();
};

class CommandHarvest : public Command {
  GAME_CLASS(CommandHarvest)
 public:
  bool CouldBeFind(Npc* npc) override;
};

class CommandPlant : public Command {
  GAME_CLASS(CommandPlant)
 public:
  SAVED Str PlantName;

  bool CouldBeFind(Npc* npc) override;
};

}  // namespace Tolvaran
