#pragma once
// What people and animals need. Each keeps an order on its own NPC, by which the job engine finds food, water and rest.
#include "defs/biome_def.h"
#include "npc/enums/need_type.h"
#include "npc/mind/need_base.h"

namespace Tolvaran {

// A need that falls as the country says.
class BiomeNeed : public NeedBase {
  GAME_CLASS(BiomeNeed)
 public:
  Ref<BiomeNeedData> NeedDef;

  BiomeNeed() = default;
  BiomeNeed(g_emNeedType type, Npc* npc);

 protected:
  float fall() const;  // of its level
  bool needsNothing() const;
  bool fighting() const;
  void writeOrder(const Str& order, int level, bool onlyNew = false);
  // Gives up the work at hand, unless it serves this need.
  void interruptFor(const Str& order, const Str& reason, bool inFights = false);
  void interruptFollowing(const Str& reason);
  void hurt();
  void post(int id);  // a message about it, if it is the player's
};

// Hunger and thirst of people.
class StomachNeed : public BiomeNeed {
  GAME_CLASS(StomachNeed)
 public:
  using BiomeNeed::BiomeNeed;
  int GetMoodLevel() const;
  void OnLevelChange(int level, int old) override;

 protected:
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
  float get_RealValue() const override;
  int GetLevel() const override;
  float GetSubValue() override;
  void OnValueChange(float value, float old) override;
  void OnStep(float dt) override;
  void ValueChange(int v);

 protected:
  void start() override;

 private:
  bool strives() const;  // for godhood
};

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
