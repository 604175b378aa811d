#pragma once
// Orders of cultivation, which lie on the one who is to act. WorkParam3 names the magic that they cast.
#include "practice/magic_def.h"
#include "work/orders/base_commands.h"

namespace Tolvaran {

class BuildingThing;

// A magic on a person or a thing.
class CommandAbsorbGong : public CommandCanSeeBase {
  GAME_CLASS(CommandAbsorbGong)
 public:
  SAVED int npcId = 0;
  SAVED int thingId = 0;

  Npc* get_target() const;
  Thing* get_targetthing() const;
  int get_GridKey() override;
  void OnInit(const List<Value>& objs) override;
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
  void OnInit(const List<Value>& objs) override;
  bool CouldBeFind(Npc* npc) override;
  void OnFinished(bool did) override;
  void OnSee(Npc* seer) override;

  static int get_cuiCostCount();  // items that one time takes
  Costs GetCostItems() const;
  void AddCostItem(const List<Ref<ItemThing>>& items, int needCount);
  CommandAbsorbLing* TryAddNewCommand(const Str& thingname, int needCount);
};

// At a cell, or at a work space of the building there.
class PlaceCommand : public Command {
  GAME_CLASS(PlaceCommand)
 public:
  SAVED int targetkey = 0;
  SAVED int buildingID = 0;
  SAVED int brokenkind = 0;  // BrokenNeckType

  BuildingThing* building() const;
  int get_GridKey() override { return targetkey; }
  void OnInit(const List<Value>& objs) override;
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

// A magic on things or cells.
class CommandMagicNormal : public CommandCanSeeBase {
  GAME_CLASS(CommandMagicNormal)
 public:
  SAVED List<int> keys;
  SAVED bool isthing = false;
  Ref<MagicDef> magic;

  void OnInit(const List<Value>& objs) override;
  void OnAfterLoad() override;
  bool CouldBeFind(Npc* npc) override;
  void OnFinished(bool did) override;
  void OnSee(Npc* seer) override;

 private:
  template <class F>
  void eachPerson(F use);
};

class CommandPaintCharm : public Command {
  GAME_CLASS(CommandPaintCharm)
 public:
  SAVED int ItemId = 0;       // to paint on
  SAVED int CharmItemId = 0;  // the charm to be, which is gone if it fails

  ItemThing* get_item() const;
  int get_GridKey() override;
  void OnInit(const List<Value>& objs) override;
  bool CheckRemoveAble() override { return !get_item(); }
  bool CouldBeFind(Npc* npc) override;
  void OnFinished(bool did) override;
};

class CommandRefiningFabao : public Command {
  GAME_CLASS(CommandRefiningFabao)
 public:
  SAVED int ItemId = 0;
  SAVED g_emItemLable kind = {};
  SAVED int RefiningType = 0;  // 1: two treasures become one
  SAVED int HelianDef = 0;
  SAVED Str HelianSParam;
  bool couldbefind = true;

  ItemThing* get_item() const;
  int get_GridKey() override;
  void OnInit(const List<Value>& objs) override;
  bool CheckRemoveAble() override { return !couldbefind; }
  bool CouldBeFind(Npc* npc) override;
  void OnFinished(bool did) override;
};

// With another person.
class PersonCommand : public Command {
  GAME_CLASS(PersonCommand)
 public:
  SAVED int NpcID = 0;

  Npc* get_npc() const;
  int get_GridKey() override;
  void OnInit(const List<Value>& objs) override;
  bool CheckRemoveAble() override;
  bool CouldBeFind(Npc* npc) override;
};

class CommandReceiveApprentice : public PersonCommand {
  GAME_CLASS(CommandReceiveApprentice)
 public:
  bool CheckRemoveAble() override;
  bool CouldBeFind(Npc* npc) override;
  void OnFinished(bool did) override;
};

class CommandTeachHim : public PersonCommand {
  GAME_CLASS(CommandTeachHim)
 public:
  SAVED Str EId;  // the secret art

  void OnInit(const List<Value>& objs) override;
  bool CheckRemoveAble() override;
  bool CouldBeFind(Npc* npc) override;
};

class CommandRobBody : public PersonCommand {
  GAME_CLASS(CommandRobBody)
 public:
  bool CheckRemoveAble() override;
};

class CommandBuildBody : public PersonCommand {
  GAME_CLASS(CommandBuildBody)
};

class CommandRefiningDan : public Command {
  GAME_CLASS(CommandRefiningDan)
 public:
  Str danf;
  int acterID = 0;

  void OnInit(const List<Value>& objs) override;
};

}  // namespace Tolvaran
