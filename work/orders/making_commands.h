/*
 * Declares the orders that keep what a cultivator's work needs: the material, the way of refining
 * and the item to come. Each takes its arguments through OnInit, which hands them to given.
 */
#pragma once
// Charms, treasures and elixirs that a cultivator is to make.
#include "practice/magic_def.h"
#include "work/orders/base_commands.h"

namespace Tolvaran {

class CommandPaintCharm : public ItemCommand {
  GAME_CLASS(CommandPaintCharm)
 public:
  SAVED int CharmItemId = 0;  // the charm to be, which is gone if it fails

  HIDDEN void given(ItemThing* paper, int charm);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  // The order can be removed once its paper is gone.
  bool CheckRemoveAble() override { return !get_item(); }
  bool isOwnArt() const override { return true; }
  bool CouldBeFind(Npc* npc) override;
  void OnFinished(bool did) override;
};

class CommandRefiningFabao : public ItemCommand {
  GAME_CLASS(CommandRefiningFabao)
 public:
  SAVED g_emItemLable kind = {};
  SAVED int RefiningType = 0;  // 1: two treasures become one
  // Set together with HelianSParam for type 1 only; above 0 it makes waitsForMod look for that
  // fusion.
  SAVED int HelianDef = 0;
  SAVED Str HelianSParam;
  // Starts true and isn't saved. CouldBeFind turns it false when the order can't be served, and
  // CheckRemoveAble then lets it go.
  bool couldbefind = true;

  HIDDEN void given(g_emItemLable to, ItemThing* source, int way, int fusion = 0, const Str& parameter = {});
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool CheckRemoveAble() override { return !couldbefind; }
  bool waitsForMod() override;
  bool isOwnArt() const override { return true; }
  bool CouldBeFind(Npc* npc) override;
  void OnFinished(bool did) override;
};

class CommandRefiningDan : public Command {
  GAME_CLASS(CommandRefiningDan)
 public:
  Str danf;
  int acterID = 0;

  HIDDEN void given(const Str& recipe, Npc* maker);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
};

}  // namespace Tolvaran
