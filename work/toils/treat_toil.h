/*
 * Declares the toil for treating one NpcDamage, with the drug as its optional target, so a
 * treatment without a drug leaves the target null.
 */
#pragma once
// Treating a wound.
#include "npc/npc_body_data.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "work/toils/toil_on.h"

namespace Tolvaran {

class ToilTreat : public ToilOn<ItemThing> {
  GAME_CLASS(ToilTreat)
 public:
  Ref<NpcDamage> damage;

  ToilTreat() = default;
  explicit ToilTreat(NpcDamage* d, ItemThing* drug = nullptr) : ToilOn(drug), damage(d) {}
  // Overridden because here a null target can simply mean that no drug was given.
  bool lacksItsTarget() const override;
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
