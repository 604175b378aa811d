/*
 * Mind state and inner demons. For the first a higher level is better, for the second it is worse;
 * both have their own bounds in GetLevel and their own first values in start(), which
 * NeedBase::begin calls after construction.
 */
#pragma once
#include "npc/mind/biome_need.h"

namespace Tolvaran {

class MindStateNeed : public BiomeNeed {
  GAME_CLASS(MindStateNeed)
 public:
  MindStateNeed() = default;
  explicit MindStateNeed(Npc* npc);
  float get_RealValue() const override;
  int GetLevel() const override;
  float GetSubValue() override;
  void OnLevelChange(int level, int old) override;
  void MindLevelUp();
  float GodChangeSpeed();

 protected:
  void start() override;
};

class DemonNeed : public BiomeNeed {
  GAME_CLASS(DemonNeed)
 public:
  DemonNeed() = default;
  explicit DemonNeed(Npc* npc) : BiomeNeed(g_emNeedType::Demons, npc) {}
  int GetLevel() const override;
  float GetSubValue() override;
  void OnValueChange(float value, float old) override;

 protected:
  void start() override;
};

}  // namespace Tolvaran
