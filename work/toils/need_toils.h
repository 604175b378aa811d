/*
 * Declares the job steps by which people see to their own needs and to each other. Most of the
 * work goes through OnEnterToil, OnStepToil and OnLeaveToil, and the templates ToilOn and
 * ToilNeeding hold the thing a step works on. Fields marked SAVED are not written by hand here,
 * while the food, the fun and the wound go through OnGetSaveData and OnAfterLoad as ids.
 */
#pragma once
// Eating, feeding, equipping, sleeping, enjoying oneself, treating wounds.
#include "npc/npc_body_data.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "work/toils/toil_on.h"

namespace Tolvaran {

class FunBase;
enum class g_emFunLookSkyType;
enum class g_emFunProduceType;
enum class g_emSleepPlace;

// Consumes one unit of its target, which may be null until OnEnterToil finds or makes something.
class ToilEatItem : public ToilOn<ItemThing> {
  GAME_CLASS(ToilEatItem)
 public:
  SAVED bool drink = false;
  // Matters only when a drinker has nothing and water must be made.
  SAVED bool clear = false;  // clean water
  // Saved so that loading does not lock a second unit.
  SAVED bool islock = false;
  bool fristtalk = false;

  ToilEatItem() = default;
  explicit ToilEatItem(ItemThing* item, bool drink = false, bool clear = false)
      : ToilOn(item), drink(drink), clear(clear) {}
  Str get_ToilAnimation() const override { return drink ? "Drink" : Str(); }
  void OnAfterLoad(SL_Toil* data) override;
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  void OnNpcStoryTrigger() override;
  Str GetDesc() override;
  Str GetToilKey() override { return drink ? "drink" : "eat"; }

 private:
  void makeUp(const Str& name);
  void reserve();
  bool isBowl() const;
};

class ToilFeed : public ToilNeeding<Npc> {
  GAME_CLASS(ToilFeed)
 public:
  // Taken from the feeder's hand on entering; null if the hand was empty.
  Ref<ItemThing> item;

  using ToilNeeding::ToilNeeding;
  Str get_ToilAnimation() const override { return "assemble"; }
  void OnGetSaveData(SL_Toil* data) override;
  void OnAfterLoad(SL_Toil* data) override;
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float, KStateQUnit* unit) override { spend(unit, 5); }
  void OnLeaveToil(KStateQUnit* unit) override;
  void OnNpcStoryTrigger() override;
  Str GetDesc() override;
  Str GetToilKey() override { return "feed"; }
};

// Has no step of its own, as OnEnterToil both begins and ends it.
class ToilEquipItem : public ToilOn<ItemThing> {
  GAME_CLASS(ToilEquipItem)
 public:
  using ToilOn::ToilOn;
  void OnEnterToil(KStateQUnit* unit) override;
};

class ToilRest : public ToilBase {
  GAME_CLASS(ToilRest)
};

// Sleep, in a bed if the job brought it into one.
class ToilTakeRest : public ToilOn<BuildingThing> {
  GAME_CLASS(ToilTakeRest)
 public:
  // Measured in the step's own time, between 30 and 100 seconds after it began.
  SAVED float dreamtime = 0;
  // Tells that the dream was rolled, not that there was one.
  SAVED bool dream = false;
  // Costs the good mood on waking but does not itself end the sleep.
  SAVED bool isDisturbed = false;
  SAVED bool treat = false;  // until its wounds are better
  SAVED Str desc;
  // World time; 0 means that no start is known.
  SAVED double beginTime = 0;
  // Not saved, as it follows from the bed on entering and after loading.
  g_emSleepPlace sleepPlace = {};
  // Seconds since the last rolls for harm; a load loses little more than a second.
  float damagecheck = 0;

  ToilTakeRest() = default;
  explicit ToilTakeRest(bool treatrest) : treat(treatrest) {}
  ToilTakeRest* SetDesc(const Str& d);
  Str get_ToilAnimation() const override;
  void OnAfterLoad(SL_Toil* data) override;
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  Str GetDesc() override;
  Str GetToilKey() override { return "sleep"; }

 private:
  // Also decides whether the job may be interrupted, so it has to run on each step.
  bool healing();
  void disturbedBy(const char* mood);
  void chooseCompany();
  void hauntedRoom();
  bool rollDream(bool healing);  // a nightmare that wakes it
  bool calledUp(float rest) const;
  void OnDisturbed(Thing* who, const List<Value>&);
};

class ToilGetFun : public ToilBase {
  GAME_CLASS(ToilGetFun)
 public:
  // Must be set before the step runs, since stepping and leaving use it without a test.
  Ref<FunBase> fun;
  g_emFunLookSkyType funtype = {};

  ToilGetFun() = default;
  explicit ToilGetFun(FunBase* f, g_emFunLookSkyType type = {});
  Str get_ToilAnimation() const override;
  void OnGetSaveData(SL_Toil* data) override;
  void OnAfterLoad(SL_Toil* data) override;
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  void OnNpcStoryTrigger() override;
  Str GetDesc() override;
  Str GetToilKey() override { return "getfun"; }

 private:
  void makeWork(g_emFunProduceType kind);
};

class ToilTreat : public ToilOn<ItemThing> {
  GAME_CLASS(ToilTreat)
 public:
  // Can be null after loading if the patient or the wound is no longer found; leaving then only
  // uses up the drug.
  Ref<NpcDamage> damage;

  ToilTreat() = default;
  explicit ToilTreat(NpcDamage* d, ItemThing* drug = nullptr) : ToilOn(drug), damage(d) {}
  Str get_ToilAnimation() const override { return "assemble"; }
  void OnGetSaveData(SL_Toil* data) override;
  void OnAfterLoad(SL_Toil* data) override;
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  void OnNpcStoryTrigger() override;
  Str GetDesc() override;
  Str GetToilKey() override { return "treat"; }
};

}  // namespace Tolvaran
