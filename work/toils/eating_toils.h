/*
 * Declares the toils in which an NPC eats or drinks an item, feeds another NPC or puts an item on.
 * Eating and equipping work on an item as the toil's own target; feeding has the other NPC as its
 * target and so keeps the item in a field beside it.
 */
#pragma once
// Eating, feeding others, putting something on.
#include "npc/npc_body_data.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "work/toils/toil_on.h"

namespace Tolvaran {

class ToilEatItem : public ToilOn<ItemThing> {
  GAME_CLASS(ToilEatItem)
 public:
  SAVED bool drink = false;
  SAVED bool clear = false;  // clean water
  SAVED bool islock = false;
  // Unlike the three flags above, this one carries no SAVED mark.
  bool fristtalk = false;

  ToilEatItem() = default;
  explicit ToilEatItem(OrNull<ItemThing> item, bool drink = false, bool clear = false)
      : ToilOn(item), drink(drink), clear(clear) {}
  Str get_ToilAnimation() const override { return drink ? "Drink" : Str(); }
  void OnAfterLoad(SL_Toil* data) override;
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  void OnNpcStoryTrigger() override;
  Str GetDesc() override;
  // Follows the same flag as the animation, so one class reports itself under two keys.
  Str GetToilKey() override { return drink ? "drink" : "eat"; }

 private:
  void makeUp(const Str& name);
  void reserve();
  bool isBowl() const;
};

class ToilFeed : public ToilNeeding<Npc> {
  GAME_CLASS(ToilFeed)
 public:
  // The constructor takes only the NPC to be fed, so this has to be filled separately.
  Ref<ItemThing> item;

  ToilFeed() = default;
  explicit ToilFeed(Npc* him) : ToilNeeding(him) {}
  Str get_ToilAnimation() const override { return "assemble"; }
  void OnGetSaveData(SL_Toil* data) override;
  void OnAfterLoad(SL_Toil* data) override;
  void OnEnterToil(KStateQUnit* unit) override;
  // The length is a constant 5, whatever the item and whoever is fed.
  void OnStepToil(float, KStateQUnit* unit) override { spend(unit, 5); }
  void OnLeaveToil(KStateQUnit* unit) override;
  void OnNpcStoryTrigger() override;
  Str GetDesc() override;
  Str GetToilKey() override { return "feed"; }
};

class ToilEquipItem : public ToilOn<ItemThing> {
  GAME_CLASS(ToilEquipItem)
 public:
  ToilEquipItem() = default;
  explicit ToilEquipItem(OrNull<ItemThing> item) : ToilOn(item) {}
  // The one step of its own is on entering; stepping and leaving are inherited.
  void OnEnterToil(KStateQUnit* unit) override;
};

}  // namespace Tolvaran
