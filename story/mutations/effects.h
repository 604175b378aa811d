#pragma once
// What mutations change in the running game; several can be active at once.
#include "game/i_rv_effect.h"

namespace Tolvaran {

class FabaoSpecialAbility;

class Effect_AnimalToMonster : public IRvEffect {
  GAME_CLASS(Effect_AnimalToMonster)
 public:
  SAVED float BaseRate = 0;
  SAVED int Interval = 0;  // days between its rises
  SAVED float LevelAddRate = 0;
  SAVED int StartDay = 0;
  SAVED int LastMonsterLevel = 0;

  void EffectAddToData() override;
};

class Effect_EatFoodDrop : public IRvEffect {
  GAME_CLASS(Effect_EatFoodDrop)
 public:
  SAVED float rate = 0;
  SAVED List<Str> items;
};

class Effect_SchoolNpcModifier : public IRvEffect {
  GAME_CLASS(Effect_SchoolNpcModifier)
 public:
  SAVED Str name;

  void EffectAddToData() override;
  void EffectRemoveFromData() override;
  void EffectLoad() override;
};

// Every new treasure gets one of these.
class Effect_SpecialAbility : public IRvEffect {
  GAME_CLASS(Effect_SpecialAbility)
 public:
  SAVED List<Ref<FabaoSpecialAbility>> SpecialAbilities;
};

}  // namespace Tolvaran
