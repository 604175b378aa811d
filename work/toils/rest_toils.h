#pragma once
// Rest and sleep.
#include "npc/npc_body_data.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "work/toils/toil_on.h"

namespace Tolvaran {

enum class g_emSleepPlace;

class ToilRest : public ToilBase {
  GAME_CLASS(ToilRest)
};

// Sleep, in a bed if the job brought it into one.
class ToilTakeRest : public ToilOn<BuildingThing> {
  GAME_CLASS(ToilTakeRest)
 public:
  SAVED float dreamtime = 0;
  SAVED bool dream = false;
  SAVED bool isDisturbed = false;
  SAVED bool treat = false;  // until its wounds are better
  SAVED Str desc;
  SAVED double beginTime = 0;
  g_emSleepPlace sleepPlace = {};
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
  bool healing();
  void disturbedBy(const Str& mood);
  void chooseCompany();
  void hauntedRoom();
  bool rollDream(bool healing);  // a nightmare that wakes it
  bool calledUp(float rest) const;
  void OnDisturbed(Thing* who, const List<Value>&);
};

}  // namespace Tolvaran
