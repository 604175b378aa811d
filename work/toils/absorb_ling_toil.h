/*
 * Declares the job step behind the ling, retreat, puppet and crystal orders, which all share one
 * class and differ by Kind.
 */
#pragma once
// Ling, life and time.
#include "practice/magic_base.h"
#include "things/item_thing.h"
#include "work/toils/magic_toils.h"
#include "work/toils/toil_base.h"

namespace Tolvaran {

class ToilAbsorbLing : public MagicToil {
  GAME_CLASS(ToilAbsorbLing)
 public:
  // The order's definition stores these as plain numbers, so the sequence must stay as it is.
  // OnStepToil() takes Place and DaoPower as the lowest and highest valid kind.
  enum Kind { Place, Drain, Consume, Draw, Draw2, Grow, Retreat, Puppet, SoulCrystal, LingPower, Reborn, DaoPower };

  SAVED int targetid = 0;
  SAVED float param = 0;  // years left of a retreat, or what a place adds to the speed
  // Seconds since the last report to the treasures in a retreat; not saved, so it starts again
  // from zero after loading.
  float CheckFabaoTime = 0;

  ToilAbsorbLing() = default;
  explicit ToilAbsorbLing(OrNull<Thing> target) : targetid(target ? target->ID : 0) {}
  Str get_ToilAnimation() const override { return targetid ? "chuangong1" : "dazuo"; }
  void OnAfterLoad(SL_Toil* data) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnNpcStoryTrigger() override { ToilBase::OnNpcStoryTrigger(); }

 protected:
  void begin() override;
  void finish() override;

 private:
  int kind() const;
  void drain(Npc* victim, float dt, KStateQUnit* unit);
  void consume(Npc* victim, KStateQUnit* unit);
  void draw(Thing* thing, float dt, KStateQUnit* unit);
  void retreat(float dt, KStateQUnit* unit);
  void makePuppet(ItemThing* item);
  void powerUp(ItemThing* item);
};

}  // namespace Tolvaran
