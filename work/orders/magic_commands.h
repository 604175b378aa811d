#pragma once
// Magic, ordered from the one who is to cast it.
#include "practice/magic_def.h"
#include "work/orders/base_commands.h"

namespace Tolvaran {

// A magic on a person or a thing.
class CommandAbsorbGong : public CommandCanSeeBase {
  GAME_CLASS(CommandAbsorbGong)
 public:
  SAVED int npcId = 0;
  SAVED int thingId = 0;

  Npc* get_target() const;
  Thing* get_targetthing() const;
  int get_GridKey() override;
  HIDDEN void given(GivenThing person = {}, const Value& = {}, GivenThing thing = {});
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool CouldBeFind(Npc* npc) override;
  void OnFinished(bool did) override;
  void OnSee(Npc* seer) override;
};

class AbsorbLingCostItem : public Object {
  GAME_CLASS(AbsorbLingCostItem, RECORD)
 public:
  int id = 0;
  int count = 0;
};

// Ling, life or time between the caster and a place, a person or a thing.
class CommandAbsorbLing : public CommandCanSeeBase {
  GAME_CLASS(CommandAbsorbLing)
 public:
  using Costs = List<Ref<AbsorbLingCostItem>>;
  enum Kind { APlace, Retreat = 6, SoulCrystal = 8, LingPower = 9, DaoPower = 11 };  // the definition's Param

  SAVED int targetkey = 0;
  SAVED int thingId = 0;
  SAVED int age = 0;    // years of a retreat
  SAVED int count = 0;  // how often more, each with what the last one made
  SAVED int tid = 0;
  SAVED bool youtomax = false;
  SAVED Costs CostItem;

  Thing* get_target() const;
  bool atPlace() const;
  int get_GridKey() override;
  int get_IconGridKey() override { return targetkey; }
  // The cell, or what the magic is for.
  HIDDEN void given(const Value& at, Thing* building = nullptr, int years = 0);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool CouldBeFind(Npc* npc) override;
  void OnFinished(bool did) override;
  void OnSee(Npc* seer) override;

  static int get_cuiCostCount();  // items that one time takes
  Costs GetCostItems() const;
  void AddCostItem(const List<Ref<ItemThing>>& items, int needCount);
  CommandAbsorbLing* TryAddNewCommand(const Str& thingname, int needCount);
};

// A magic on things or cells.
class CommandMagicNormal : public CommandCanSeeBase {
  GAME_CLASS(CommandMagicNormal)
 public:
  SAVED List<int> keys;
  SAVED bool isthing = false;
  SAVED HIDDEN bool IsPaid = false;  // its mod went off during the casting, so it begins anew for nothing
  Ref<MagicDef> magic;

  HIDDEN void given(const List<int>& targets, bool things, const Str& magicName);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  void OnAfterLoad() override;
  bool waitsForMod() override;
  bool CouldBeFind(Npc* npc) override;
  void OnFinished(bool did) override;
  void OnSee(Npc* seer) override;

 private:
  template <class F>
  void eachPerson(F use);

  bool isMagicGone_ = false;
};

}  // namespace Tolvaran
