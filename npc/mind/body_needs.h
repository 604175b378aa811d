/*
 * Declares how people's bodily needs build on BiomeNeed. StomachNeed holds what hunger and thirst
 * share and asks its subclass for the names of the order and the mood group; rest and fun react on
 * their own. The GetSubValue overload with dt is the one a step calls, so food and water use it to
 * slow the last bit of a surplus, while rest and fun inherit a version that ignores dt.
 */
#pragma once
#include "npc/mind/biome_need.h"

namespace Tolvaran {

// Hunger and thirst of people.
class StomachNeed : public BiomeNeed {
  GAME_CLASS(StomachNeed)
 public:
  using BiomeNeed::BiomeNeed;
  int GetMoodLevel() const;
  void OnLevelChange(int level, int old) override;

 protected:
  // The concrete kinds override both: order() names the command to write and look up, moods()
  // serves as the mood group to remove and as the prefix of the mood to add.
  virtual Str order() const { return {}; }
  virtual Str moods() const { return {}; }
  bool restsInThisGame() const;
  float slowAsleep(float fall) const;
  void dropWorkFor();
  bool spared() const;  // it eats, fights, or nothing bad comes of it
  void starve();
};

class FoodNeed : public StomachNeed {
  GAME_CLASS(FoodNeed)
 public:
  float offset = 0;  // eaten, not yet turned into essence

  FoodNeed() = default;
  explicit FoodNeed(Npc* npc);
  float GetSubValue() override;
  float GetSubValue(float dt) override;
  void OnValueChange(float value, float old) override;
  void OnStep(float dt) override;

 protected:
  Str order() const override { return "EatFood"; }
  Str moods() const override { return "Hungry"; }
};

class WaterNeed : public StomachNeed {
  GAME_CLASS(WaterNeed)
 public:
  WaterNeed() = default;
  explicit WaterNeed(Npc* npc) : StomachNeed(g_emNeedType::Water, npc) {}
  float GetCurSubValue() { return GetSubValue(); }
  float GetSubValue() override;
  float GetSubValue(float dt) override;
  void OnValueChange(float value, float old) override;

 protected:
  Str order() const override { return "DrinkWater"; }
  Str moods() const override { return "Thirsty"; }
};

class RestNeed : public BiomeNeed {
  GAME_CLASS(RestNeed)
 public:
  RestNeed() = default;
  explicit RestNeed(Npc* npc) : BiomeNeed(g_emNeedType::Rest, npc) {}
  float GetSubValue() override;
  void OnLevelChange(int level, int old) override;
};

class FunNeed : public BiomeNeed {
  GAME_CLASS(FunNeed)
 public:
  FunNeed() = default;
  explicit FunNeed(Npc* npc) : BiomeNeed(g_emNeedType::Fun, npc) {}
  int GetLevel() const override;
  float GetSubValue() override;
  void OnLevelChange(int level, int old) override;
  void OnValueChange(float value, float old) override;
};

}  // namespace Tolvaran
