#pragma once
// Reserve something for the rest of the job, and give it back when the job ends, whichever way.
#include "things/buildings/building_thing.h"
#include "work/toils/toil_on.h"

namespace Tolvaran {

class ToilLockThing : public ToilBase {
  GAME_CLASS(ToilLockThing)
 public:
  SAVED int thingID = 0;
  SAVED int Count = 0;
  SAVED bool Unlock = false;
  SAVED Ref<ThingDef> Param;  // what will be stored in a slot
  SAVED bool bCantStack = false;

  ToilLockThing() = default;
  // A count of 0 takes all that is free now.
  ToilLockThing(OrNull<Thing> thing, int count = 0, bool unlock = false, ThingDef* param = nullptr,
                bool cantStack = false);
  ToilLockThing(int id, int count, bool unlock = false, OrNull<ThingDef> param = nullptr)
      : ToilLockThing(thingOf<Thing>(id), count, unlock, param) {}
  bool get_AlwaysSave() const override { return true; }
  void OnAfterLoad(SL_Toil* data) override;
  void OnEnterToil(KStateQUnit* unit) override;

 private:
  void release(JobBase* job, g_emJobToilState end);
  void releaseLater();
};

class ToilLockWorkSpace : public ToilOn<BuildingThing> {
  GAME_CLASS(ToilLockWorkSpace)
 public:
  SAVED int lockspacekey = -1;  // -1: any that is free
  SAVED bool Unlock = false;

  ToilLockWorkSpace() = default;
  ToilLockWorkSpace(BuildingThing* building, int index = -1, bool unlock = false)
      : ToilOn(building), lockspacekey(index), Unlock(unlock) {}
  bool get_AlwaysSave() const override { return true; }
  void OnAfterLoad(SL_Toil* data) override;
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float, KStateQUnit*) override {}

 private:
  void release(JobBase* job, g_emJobToilState end);
  void releaseLater();
};

// Into a work space of a building, and out again.
class ToilJump2Building : public ToilNeeding<BuildingThing> {
  GAME_CLASS(ToilJump2Building)
 public:
  SAVED int spaceindex = 0;  // the cell of the work space
  SAVED bool jumpout = false;
  SAVED Ref<ToilBase> Toil;  // walks the last steps
  g_emJobToilState finish = {};

  ToilJump2Building() = default;
  ToilJump2Building(OrNull<BuildingThing> building, int index, bool jt = false)
      : ToilNeeding(building), spaceindex(index), jumpout(jt) {}
  bool lacksItsTarget() const override { return !target && !jumpout; }
  static ToilJump2Building* Out() { return new ToilJump2Building(nullptr, 0, true); }
  bool get_AlwaysSave() const override { return true; }
  void OnAfterLoad(SL_Toil* data) override;
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  Str GetDesc() override;

 protected:
  void leave(JobBase* job, g_emJobToilState end);
  void leaveLater();

 private:
  void walkWith(ToilBase* toil);
};

// The same at once.
class ToilJump2BuildingBak : public ToilJump2Building {
  GAME_CLASS(ToilJump2BuildingBak)
 public:
  ToilJump2BuildingBak() = default;
  ToilJump2BuildingBak(OrNull<BuildingThing> building, int index, bool jt = false)
      : ToilJump2Building(building, index, jt) {}
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float, KStateQUnit*) override {}
  void OnLeaveToil(KStateQUnit*) override {}
  Str GetDesc() override { return {}; }
};

}  // namespace Tolvaran
