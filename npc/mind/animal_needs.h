/*
 * Hunger and fatigue of animals: each overrides the rate of fall and the reaction to a new level,
 * while storage, clamping and the order of callbacks come from NeedBase.
 */
#pragma once
#include "npc/mind/body_needs.h"

namespace Tolvaran {

class AnimalFoodNeed : public BiomeNeed {
  GAME_CLASS(AnimalFoodNeed)
 public:
  AnimalFoodNeed() = default;
  explicit AnimalFoodNeed(Npc* npc) : BiomeNeed(g_emNeedType::Food, npc) {}
  float GetSubValue() override;
  void OnLevelChange(int level, int old) override;
  void OnValueChange(float value, float old) override;
};

class AnimalRestNeed : public RestNeed {
  GAME_CLASS(AnimalRestNeed)
 public:
  using RestNeed::RestNeed;
  float GetSubValue() override;
  void OnLevelChange(int level, int old) override;
};

}  // namespace Tolvaran
