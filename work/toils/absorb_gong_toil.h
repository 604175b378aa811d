#pragma once
// Progress drawn from others, healing, divining: what the order says.
#include "practice/magic_base.h"
#include "things/item_thing.h"
#include "work/toils/magic_toils.h"
#include "work/toils/toil_base.h"

namespace Tolvaran {

enum class g_emNpcBasePropertyType;

class ToilAbsorbGong : public MagicToil {
  GAME_CLASS(ToilAbsorbGong)
 public:
  enum Kind {
    DrainBody = 1,
    DrainCharm,
    DrainMind,
    RefineSoul,
    HealSpellWounds,
    HealPhysique,
    HealIntelligence,
    HealCharisma,
    HealPerception,
    Bond,
    Parasite,
    Sacrifice,
    Comfort,
    BurnLife,
    Forgetting,
    SpiritStones,
    LingCrystal,
    DivineEvent,
    DivineJourney,
    CallWeather,
    RebuildBody = 22,
    SearchSoul,
    Puppet,
    SoulCrystal,
    ClearGas = 28
  };

  SAVED int targetid = 0;
  SAVED int targetthingid = 0;
  SAVED float param = 0;
  SAVED float savet = 0;

  ToilAbsorbGong() = default;
  ToilAbsorbGong(OrNull<Npc> target, OrNull<Thing> thing);
  Str get_ToilAnimation() const override;
  void OnAfterLoad(SL_Toil* data) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;

 protected:
  void begin() override;
  void finish() override;

 private:
  int kind() const;
  Npc* target() const;
  float GetAddP() const;  // more in evil places
  void progress(float more);
  void experience(float more);
  void markHit(Npc* victim);  // the caster answers for his death
  void kill(Npc* victim);
  bool once(Npc* him);  // what happens when the time is over; false: goes on
  void heal(Npc* him, g_emNpcBasePropertyType what, g_emNpcSpecailFlag mark);
  void cutParts(Npc* victim);
  void makeSpiritStones(KStateQUnit* unit);
  void makePuppet(Npc* corpse);
};

}  // namespace Tolvaran
