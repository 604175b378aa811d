#pragma once
// Orders for physical work on their owner: a rock, a plant, a building, a cell.
#include "work/orders/base_commands.h"

namespace Tolvaran {

class BuildingThing;
enum class g_emProduceKind;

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

  void OnInit(const List<Value>& objs) override;
  void DoAdd() override;
  bool CouldBeFind(Npc* npc) override;
};

class CommandBuild : public Command {
  GAME_CLASS(CommandBuild)
 public:
  bool CheckRemoveAble() override;
  bool CouldBeFind(Npc* npc) override;
};

class CommandDismantle : public Command {
  GAME_CLASS(CommandDismantle)
 public:
  bool CouldBeFind(Npc* npc) override;
};

class CommandFixBuilding : public Command {
  GAME_CLASS(CommandFixBuilding)
 public:
  bool CheckRemoveAble() override;
  bool CouldBeFind(Npc* npc) override;
};

class CommandRemoveFloor : public Command {
  GAME_CLASS(CommandRemoveFloor)
 public:
  bool CouldBeFind(Npc* npc) override;
};

// Lies on a building, or on the box into which one was packed.
class CommandMoveBuilding : public Command {
  GAME_CLASS(CommandMoveBuilding)
 public:
  SAVED int MoveToID = 0;  // stands where it shall go

  BuildingThing* placeholder() const;
  void OnInit(const List<Value>& objs) override;
  void OnFinished(bool did) override;
  bool CheckRemoveAble() override;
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

class CommandMakeItem : public Command {
  GAME_CLASS(CommandMakeItem)
 public:
  SAVED g_emProduceKind ProduceKind = {};

  void OnInit(const List<Value>& objs) override;
  bool CouldBeFind(Npc* npc) override;
};

class CommandMelting : public Command {
  GAME_CLASS(CommandMelting)
 public:
  bool CouldBeFind(Npc* npc) override;
};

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

class CommandSlaughter : public Command {
  GAME_CLASS(CommandSlaughter)
 public:
  bool CouldBeFind(Npc* npc) override { return CheckTouchPath(npc) != 0; }
};

class CommandSlaughterBoss : public CommandMulCount {
  GAME_CLASS(CommandSlaughterBoss)
 public:
  bool CouldBeFind(Npc* npc) override;
};

class CommandAlarmbell : public Command {
  GAME_CLASS(CommandAlarmbell)
 public:
  bool CouldBeFind(Npc* npc) override;
};

class CommandHunting : public Command {
  GAME_CLASS(CommandHunting)
 public:
  bool CouldBeFind(Npc* npc) override;
};

// An egg clutch wants to be brooded.
class CommandBirthMe : public Command {
  GAME_CLASS(CommandBirthMe)
 public:
  int get_BirthParentID() const { return get_WorkParam(); }
  Str get_BirthRaceDefName() const { return get_WorkParam0(); }
  void OnInit(const List<Value>& objs) override;
  bool CouldBeFind(Npc* npc) override;
};

}  // namespace Tolvaran
