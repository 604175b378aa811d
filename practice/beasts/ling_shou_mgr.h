#pragma once
#include "game/i_manager_module.h"

namespace Tolvaran {

class Tree;

// What a beast gains by food of one kind.
class LsFoodNutrition : public Object {
  GAME_CLASS(LsFoodNutrition)
 public:
  Str Modifier;
  float LingZhi = 0, QiGan = 0, NeiDan = 0, HuTi = 0, ShuFa = 0;
  float Fat = 0, Strong = 0;
};

class LsRaceInfoDef : public Object {
  GAME_CLASS(LsRaceInfoDef)
 public:
  List<Str> Buildings;  // that its first beast unlocks
  float BornGrowth = 0;
};

// What a beast is given when a property reaches a value.
class LsPropertyExtraLv : public Object {
  GAME_CLASS(LsPropertyExtraLv)
 public:
  int MaxV = 0;
  List<Ref<ModifierPropertyData>> Properties;
  List<Str> Skills;
  List<Str> Magics;
  List<Ref<FabaoSpecialAbility>> SpecialAbility;
  Str Talk;
  Str NpcMod;
};

// Spirit beasts.
class LingShouMgr : public IManagerModule {
  GAME_CLASS(LingShouMgr)
 public:
  static inline Ref<LingShouMgr> Instance;

  bool CanToLs(const Str& /*race*/) { return LATER("races of spirit beasts"), false; }
  void BuildTreeToNpc(Npc*, bool /*toStone*/ = false, const Str& /*tree*/ = {}) { LATER("tame a spirit beast"); }
  Ref<Tree> BuildNpcTree(const Str&) { return LATER("a beast's tree"), nullptr; }
  void SetBuildWorkable(BuildingThing*, bool) { LATER("buildings of spirit beasts"); }
  void AddLsNpc(Npc*, bool /*toStone*/ = false) { LATER("add a spirit beast"); }
  void RemoveLsNpc(Npc*) { LATER("remove a spirit beast"); }
  void SetLsToStone(Npc*, bool /*effect*/) { LATER("a beast returns into its stone"); }
  void ResetLingShouJustice(Npc*) { LATER("leanings of a spirit beast"); }
  LsRaceInfoDef* GetRaceInfo(const Str& /*race*/) { return nullptr; }
  LsPropertyExtraLv* FindExtra(const Str& /*property*/, int /*v*/, const Str& /*race*/) { return nullptr; }
  LsFoodNutrition* GetLsFoodNutrition(const Str& /*food*/) { return nullptr; }
  void AddFoodNutrition(const Str& /*food*/) { LATER("foods of spirit beasts"); }
  int GetSaveK(const Str&) { return 0; }
  void SetSaveK(const Str&, int) { LATER("what spirit beasts remember"); }
};

}  // namespace Tolvaran
