#pragma once
// What a spirit beast has beyond other NPCs.
#include "core/object/in_out.h"

namespace Tolvaran {

class LsPropertyExtraLv;
class Npc;

// The five aptitudes, each from -100 to 100. Others read 0 and write nothing.
class LsP : public Object {
  GAME_CLASS(LsP, RECORD)
 public:
  float LingZhi = 0;
  float QiGan = 0;
  float NeiDan = 0;
  float HuTi = 0;
  float ShuFa = 0;

  float get(const Str& k) const;
  void set(const Str& k, float v);
  void Resize();
  void AddV(const LsP* other);
  void SubV(const LsP* other);
  void ScaleV(float scale);  // unlimited
  bool TooSmall() const;

 private:
  float* find(const Str& k);
  void add(const LsP* other, float times);
};

// One meal and what it gave.
class FoodNu : public Object {
  GAME_CLASS(FoodNu, RECORD)
 public:
  Ref<LsP> p;
  Str item;
  double EatT = 0;
};

class ActionHappen : public Object {
  GAME_CLASS(ActionHappen, RECORD)
 public:
  Str action;
  double happen = 0;
};

class LsData : public Object {
  GAME_CLASS(LsData)
 public:
  // What a beast learns by its skills in fights
  static constexpr const char* ENEMY_SKILL_CAST_LV_KEY = "ESkill";
  static constexpr const char* FRIEND_SKILL_CAST_LV_KEY = "FSkill";

  SAVED Ref<LsP> Nurtition = new LsP;
  SAVED int OtherVorrelID = 0;
  SAVED int VorrelType = 0;  // 1 the main beast of a linked pair, 2 its companion
  SAVED float GrowPercent = 0;
  SAVED float ShitP = 0;
  SAVED int EatTypeIdx = 0;  // among the kinds of food that there are; -1 while the chosen one's mod is off
  SAVED int EatSort = 0;
  SAVED Dict<int, Dict<Str, int>> dicActionCount = Dict<int, Dict<Str, int>>::make();  // by day
  SAVED Dict<Str, Ref<LsPropertyExtraLv>> dicPExtra = Dict<Str, Ref<LsPropertyExtraLv>>::make();
  SAVED Dict<Str, float> LsActionWeight;
  SAVED List<Ref<ActionHappen>> happens;
  SAVED Dict<Str, int> savek;
  List<Ref<FoodNu>> foodNus = List<Ref<FoodNu>>::make();
  Dict<Str, double> lastFoodTime;
  Dict<Str, int> LsProperty;
  int Fight_EnemySkill_Level = 0;
  int Fight_FriendSkill_Level = 0;
  bool preInit = false;

  // Names of values and the NPC's properties that carry them. Growth is no property.
  static const Dict<Str, Str>& propertyNames();
  static Str GetPropertyNameByP(const Str& k) { return propertyNames().get(k); }
  static bool HasP(const Str& k);

  SAVED_P Str get_EatType() const;
  void set_EatType(const Str& name);
  Npc* get_OtherVorrel();
  float get(const Str& k, Npc* n) const;
  void AddP(Npc* n, const Str& k, float add);
  void UpdateLinkP(Npc* n, const Str& k, float add);
  void _AddP(Npc* n, const Str& k, float add);
  void AddFoodNu(FoodNu* f) { Nurtition->AddV(f->p); }
  void AddActionCount(const Str& action);
  void GetActionCount(InOut<Dict<Str, int>> actCount) const;  // of the last four days
  void AddHappenAction(const Str& action);
  int GetSaveK(const Str& k) const { return savek.get(k); }
  void SetSaveK(const Str& k, int v) { savek[k] = v; }
  void CopySerialized(LsData* from);
  void AfterLoad();
  void RemoveExpireFoodnu() {}

 private:
  Ref<Npc> other_;
  Str missingEatType_;
};

}  // namespace Tolvaran
