#pragma once
// From the ground into the hand, from the hand into buildings, storage, the bag, onto the ground.
#include "things/item_thing.h"
#include "things/things_bag.h"
#include "work/toils/toil_on.h"

namespace Tolvaran {

class ToilPickUp : public ToilNeeding<ItemThing> {
  GAME_CLASS(ToilPickUp)
 public:
  SAVED int pickcount = 0;
  SAVED int trypick = 0;  // more, if it is free
  SAVED bool bag = false;
  SAVED bool ccmd = false;  // the order on the stack stays whole
  SAVED bool taken = false;

  ToilPickUp() = default;
  // A count of 0 takes all that is free now.
  ToilPickUp(ItemThing* item, int count, int trymore = 0, bool tobag = false, bool notsplitcmd = false);
  bool get_NoToilAni() const override;
  bool lacksItsTarget() const override { return !target && !taken; }
  Str get_ToilAnimation() const override { return target && target->AtG ? "gain" : Str(); }
  void OnAfterLoad(SL_Toil* data) override;
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float, KStateQUnit* unit) override { spend(unit, 0.2f); }
  Str GetDesc() override;
};

class ToilPutDown : public ToilBase {
  GAME_CLASS(ToilPutDown)
 public:
  SAVED int Count = 0;  // 0: all
  SAVED int thingID = 0;
  SAVED List<int> getdataID;  // the request it serves: owner and number

  ToilPutDown() = default;
  explicit ToilPutDown(int count, Thing* t = nullptr, ThingsBag::GetingData* gd = nullptr);
  ThingsBag::GetingData* get_gettingdata() const;
  bool get_NoToilAni() const override;
  Str get_ToilAnimation() const override;
  bool OnCheckCondition() override;
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float, KStateQUnit* unit) override { spend(unit, 0.2f); }
  Str GetDesc() override;

 private:
  void place(ItemThing* stack);
};

class ToilMoveItemToBag : public ToilBase {
  GAME_CLASS(ToilMoveItemToBag)
 public:
  void OnEnterToil(KStateQUnit* unit) override;
};

// Takes an item down from its shelf before it is picked up.
class ToilItemShelfPick : public ToilOn<ItemThing> {
  GAME_CLASS(ToilItemShelfPick)
 public:
  ToilItemShelfPick() = default;
  explicit ToilItemShelfPick(ItemThing* item) : ToilOn(item) {}
  bool get_NoToilAni() const override { return true; }
  void OnEnterToil(KStateQUnit* unit) override;
  Str GetDesc() override;
};

class ToilPickUpNpc : public ToilOn<Npc> {
  GAME_CLASS(ToilPickUpNpc)
 public:
  SAVED bool down = false;

  ToilPickUpNpc() = default;
  explicit ToilPickUpNpc(OrNull<Npc> him, bool putdown = false) : ToilOn(him), down(putdown) {}
  bool get_AlwaysSave() const override { return true; }
  Str get_ToilAnimation() const override { return "gain"; }
  void OnAfterLoad(SL_Toil* data) override;
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float, KStateQUnit* unit) override { spend(unit, 0.2f); }
  Str GetDesc() override;

 private:
  void putDown(JobBase* job, g_emJobToilState end);
  void putDownLater();
};

}  // namespace Tolvaran
