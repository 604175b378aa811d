#pragma once
// Standing orders that an NPC's needs put on itself, and the care of others for those who can't help themselves.
// WorkParam0 is how urgent the need is; a successful search leaves the source in WorkParam1, and in WorkParam2 where it
// is.
#include "work/orders/command.h"

namespace Tolvaran {

class BuildingThing;
class ItemThing;
enum class g_emBodyPartKind;

class CommandEatFood : public Command {
  GAME_CLASS(CommandEatFood)
 public:
  enum Where { OwnCell = -1, OnMap, InBag, Grazing };

  bool get_NoWait() const override { return true; }
  bool CouldBeFind(Npc* npc) override;
  static ItemThing* BetterFood(ItemThing* bagfood, const Str& tag, ItemThing* extrafood, const Str& extratag);

 private:
  bool timeToEat(Npc* hungry, int level) const;
};

class CommandDrinkWater : public Command {
  GAME_CLASS(CommandDrinkWater)
 public:
  enum Where { OnMap, InBag, OpenWater, FromBuilding };

  bool get_NoWait() const override { return true; }
  bool CouldBeFind(Npc* npc) override;
};

class CommandTakeRest : public Command {
  GAME_CLASS(CommandTakeRest)
 public:
  bool get_NoWait() const override { return true; }
  bool CouldBeFind(Npc* npc) override;
};

class CommandGetFun : public Command {
  GAME_CLASS(CommandGetFun)
 public:
  bool CouldBeFind(Npc*) override { return get_WorkParam0().to<int>() >= 2; }
};

class CommandPracticeFood : public Command {
  GAME_CLASS(CommandPracticeFood)
 public:
  bool CouldBeFind(Npc* npc) override;
};

// The player wants this item to be eaten.
class CommandEatItem : public Command {
  GAME_CLASS(CommandEatItem)
 public:
  SAVED int ItemId = 0;
  SAVED bool Devour = false;  // swallowed whole

  ItemThing* get_item() const;
  int get_GridKey() override;
  void OnInit(const List<Value>& objs) override;
  bool CheckRemoveAble() override;
  bool CouldBeFind(Npc* npc) override;
  void OnFinished(bool did) override;
};

// --- Care ---

class CommandBuryMe : public Command {
  GAME_CLASS(CommandBuryMe)
 public:
  SAVED int BuildingID = 0;  // the tomb

  BuildingThing* get_Building() const;
  int get_GridKey() override;
  void OnInit(const List<Value>& objs) override;
  bool CouldBeFind(Npc* npc) override;
  void OnFinished(bool did) override;
};

class CommandTreatHim : public Command {
  GAME_CLASS(CommandTreatHim)
 public:
  bool CouldBeFind(Npc* npc) override;

 private:
  ItemThing* findDrug(Npc* npc, g_emBodyPartKind part) const;
};

class CommandMoveToBed : public Command {
  GAME_CLASS(CommandMoveToBed)
 public:
  bool CouldBeFind(Npc* npc) override;

 private:
  BuildingThing* findBed(Npc* patient) const;
};

class CommandMoveNpc : public Command {
  GAME_CLASS(CommandMoveNpc)
 public:
  SAVED int Target = 0;

  int get_GridKey() override { return Target; }
  void OnInit(const List<Value>& objs) override { Target = objs[0]; }
  bool CheckRemoveAble() override;
  bool CouldBeFind(Npc* npc) override;
};

class CommandCloseTo : public Command {
  GAME_CLASS(CommandCloseTo)
 public:
  SAVED int targetID = 0;

  void OnInit(const List<Value>& objs) override;
  bool CouldBeFind(Npc* npc) override;
};

// --- Talks, visitors, robbing ---

class CommandTryTalk : public Command {
  GAME_CLASS(CommandTryTalk)
 public:
  SAVED int TargetId = 0;

  Npc* get_target() const;
  void OnInit(const List<Value>& objs) override;
  bool CheckRemoveAble() override;
  bool CouldBeFind(Npc* npc) override;
};

class CommandWalkerHelp : public Command {
  GAME_CLASS(CommandWalkerHelp)
 public:
  enum Kind { None, Accept, Help, Expel, Persuade };  // the definition's Param

  SAVED int BindNpc = 0;

  void OnInit(const List<Value>& objs) override;
  bool CheckRemoveAble() override;
  bool CouldBeFind(Npc* npc) override;
  void OnFinished(bool did) override;
};

class CommandRobItem : public Command {
  GAME_CLASS(CommandRobItem)
 public:
  SAVED int ItemId = 0;

  Thing* get_target() const;
  int get_GridKey() override;
  void OnInit(const List<Value>& objs) override;
  bool CheckRemoveAble() override;
  bool CouldBeFind(Npc* npc) override;
  void OnFinished(bool did) override;
};

}  // namespace Tolvaran
