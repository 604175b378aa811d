#pragma once
// Standing orders that an NPC's needs put on itself.
#include "work/orders/base_commands.h"

namespace Tolvaran {

class ItemThing;

// What somebody can eat or drink; asItIs: nothing that should be cooked first. Mods may mark as food for everybody what
// only some races eat: others would fetch it again and again.
Fn<bool(ItemThing*)> eatableFor(Npc* eater, bool asItIs = true);

class CommandEatFood : public Command {
  GAME_CLASS(CommandEatFood)
 public:
  enum Where { OwnCell = -1, OnMap, InBag, Grazing };

  bool get_NoWait() const override { return true; }
  bool CouldBeFind(Npc* npc) override;
  // An NPC that rests or eats something else releases its own meal order, so that others can feed it.
  HIDDEN static void leaveToOthers(Npc* npc);
  static ItemThing* BetterFood(OrNull<ItemThing> bagfood, const Str& tag, OrNull<ItemThing> extrafood,
                               const Str& extratag);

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
  bool CouldBeFind(Npc*) override { return get(Param::Urgency) >= 2; }
};

class CommandPracticeFood : public Command {
  GAME_CLASS(CommandPracticeFood)
 public:
  bool CouldBeFind(Npc* npc) override;
};

// The player wants this item to be eaten.
class CommandEatItem : public ItemCommand {
  GAME_CLASS(CommandEatItem)
 public:
  SAVED bool Devour = false;  // swallowed whole

  HIDDEN void given(ItemThing* item, bool whole = false);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool CheckRemoveAble() override;
  bool CouldBeFind(Npc* npc) override;
  void OnFinished(bool did) override;
};

}  // namespace Tolvaran
