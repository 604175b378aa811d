/*
 * Declares two needs of cultivators that refine BiomeNeed: one turns spent essence into ling, the
 * other lets godly power rise and drift with the way of practice.
 */
#pragma once
#include "npc/mind/biome_need.h"

namespace Tolvaran {

// Essence: eaten and gathered, spent by cultivation.
class PracticeNeed : public BiomeNeed {
  GAME_CLASS(PracticeNeed)
 public:
  float offset = 0;  // used, not yet turned into ling

  PracticeNeed() = default;
  explicit PracticeNeed(Npc* npc);
  int GetLevel() const override;
  void OnLevelChange(int level, int old) override;
  void OnValueChange(float value, float old) override;

 protected:
  void start() override;
};

class GodPowerNeed : public BiomeNeed {
  GAME_CLASS(GodPowerNeed)
 public:
  GodPowerNeed() = default;
  explicit GodPowerNeed(Npc* npc);
  // Adds the drift and a property to the stored value, within 0 and 100.
  float get_RealValue() const override;
  int GetLevel() const override;
  float GetSubValue() override;
  void OnValueChange(float value, float old) override;
  void OnStep(float dt) override;
  // Takes the new whole value, not a difference.
  void ValueChange(int v);

 protected:
  void start() override;

 private:
  bool strives() const;  // for godhood
};

}  // namespace Tolvaran
