#pragma once
// Orders for rituals and stories.
#include "work/orders/base_commands.h"

namespace Tolvaran {

class ItemThing;

// A wish at a shrine, with so many of an item as an offering.
class CommandGoWishDimu : public Command {
  GAME_CLASS(CommandGoWishDimu)
 public:
  bool CheckThing(OrNull<Thing> thing, Npc* npc);
  bool CouldBeFind(Npc* npc) override;
};

// A thing with a spirit devours an item.
class CommandJGTunShi : public Command {
  GAME_CLASS(CommandJGTunShi)
 public:
  SAVED int TargetId = 0;

  ItemThing* get_target() const;
  bool waitsForMod() override;
  HIDDEN void given(ItemThing* prey);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool CheckRemoveAble() override;
  bool CouldBeFind(Npc* npc) override;
  void OnFinished(bool did) override;
};

class CommandSacrifice : public Command {
  GAME_CLASS(CommandSacrifice)
 public:
  SAVED int STargetId = 0;  // where the offering is wanted
  SAVED int Need = 0;

  Thing* get_target() const;
  bool waitsForMod() override;
  HIDDEN void given(int altar, int count);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool CheckRemoveAble() override;
  bool CouldBeFind(Npc* npc) override;
};

class CommandStudyThing : public Command {
  GAME_CLASS(CommandStudyThing)
 public:
  SAVED int thingId = 0;

  Thing* get_thing() const;
  bool waitsForMod() override;
  int get_GridKey() override;
  HIDDEN void given(Thing* thing);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool CheckRemoveAble() override;
  bool CouldBeFind(Npc* npc) override;
};

// An order that is only a mark: nobody works on it.
class CommandSysFlag : public Command {
  GAME_CLASS(CommandSysFlag)
 public:
  HIDDEN void given(const Str& icon = {}) {
    if (!icon.empty()) set_Icon(icon);
  }
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool CouldBeFind(Npc*) override { return false; }
};

// A treasure in the making takes its master.
class CommandMibaoChoosesAction : public CommandSimpleAction {
  GAME_CLASS(CommandMibaoChoosesAction)
 public:
  HIDDEN void given(int times = 0);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  void OnFinished(bool did) override;
  bool CouldBeFind(Npc* npc) override;
};

}  // namespace Tolvaran
