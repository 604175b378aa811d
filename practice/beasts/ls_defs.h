#pragma once
// Definitions of spirit beasts: what they do, eat, and grow into.
#include "defs/def_base.h"
#include "defs/defs_base.h"

namespace Tolvaran {

class FabaoSpecialAbility;
class LsData;
class Npc;

// --- Actions that a beast learns by doing them ---

class LsActionLv : public Object {
  GAME_CLASS(LsActionLv)
 public:
  int Exp = 0;
};
class LsRaceDefExp : public Object {
  GAME_CLASS(LsRaceDefExp)
 public:
  XML("@Race") Str Race;
  XML("@Exp") int Exp = 0;
};
class LsActionDef : public InheritDefBase {
  GAME_CLASS(LsActionDef)
 public:
  Str Desc;
  Str Type;
  DEFAULT(0) int DefExp = UNSET;
  DEFAULT(0) int MinExp = UNSET;
  DEFAULT(0) int MaxExp = UNSET;
  DEFAULT(0) int CExp = UNSET;  // what praise adds and a scolding takes
  List<Ref<LsActionLv>> LevelUp;
  List<Ref<LsRaceDefExp>> RaceDefExp;

  float GetExp(LsData* data, OrNull<Npc> npc) const;
  int GetLv(float awv, Out<Ref<LsActionLv>> lvInfo) const;  // 1 to 5; 0: it has no levels
  HIDDEN int GetLv(float awv) const;
};
class LsActionTypeDef : public InheritDefBase {
  GAME_CLASS(LsActionTypeDef)
 public:
  Str Desc;
  Str Tip;
};
// How a beast's value follows from the level of an action.
class ActionWeightCValue : public Object {
  GAME_CLASS(ActionWeightCValue)
 public:
  Str CValue;
  List<int> L;

  int GetLevelV(int level) const { return L[std::clamp(level, 1, 5) - 1]; }
};
class LsActionJustice : public Object {
  GAME_CLASS(LsActionJustice)
 public:
  KEY Str Action;
  int L1 = 0, L2 = 0, L3 = 0, L4 = 0, L5 = 0;

  int GetJustice(int lv) const { return lv == 2 ? L2 : lv == 3 ? L3 : lv == 4 ? L4 : lv == 5 ? L5 : L1; }
};

// --- What its values bring along ---

class LsPropertyExtraInfo : public Object {
  GAME_CLASS(LsPropertyExtraInfo, RECORD)
 public:
  Str PName;
  float Addv = 0, Addp = 0;
  int Type = 0;
  float BAddp = 0, BAddv = 0;

  void Add(LsPropertyExtraInfo* other);
};
class LsPropertyExtraLv : public Object {
  GAME_CLASS(LsPropertyExtraLv, RECORD)
 public:
  int MaxV = 0;  // for values below it
  Str SName;
  Str Desc;
  List<Ref<LsPropertyExtraInfo>> Properties;
  List<Str> Skills;
  List<Str> Magics;
  List<Ref<FabaoSpecialAbility>> SpecialAbility;
  Str Talk;
  Str NpcMod;
};
class LsRacePropertyExtra : public Object {
  GAME_CLASS(LsRacePropertyExtra)
 public:
  XML("@Race") Str Race;  // none: all others
  List<Ref<LsPropertyExtraLv>> Lv;
};
class LsPropertyExtraDef : public InheritDefBase {
  GAME_CLASS(LsPropertyExtraDef)
 public:
  List<Ref<LsRacePropertyExtra>> RaceExtra;
};

// --- Races and food ---

class LsPossibleMagic : public Object {
  GAME_CLASS(LsPossibleMagic)
 public:
  Str DisplayName;
  Str Desc;
  Str Icon;
  Str Magic;
  Str NeedType;
  int NeedValue = 0;
};
class LsPossibleSkill : public Object {
  GAME_CLASS(LsPossibleSkill)
 public:
  Str Skill;
  Str Desc;
};
class LsRaceInfoDef : public InheritDefBase {
  GAME_CLASS(LsRaceInfoDef)
 public:
  Str Icon;
  List<Str> Buildings;  // that its first beast unlocks
  List<Ref<LsPossibleMagic>> PossibleMagic;
  List<Ref<LsPossibleSkill>> PossibleSkill;
  float BornGrowth = 0;
};
// Which buildings can hold a race's stone.
class LsRaceInfo : public Object {
  GAME_CLASS(LsRaceInfo)
 public:
  KEY Str race;
  Str bdtag;
  Str desc;
};
class LsFoodNutrition : public Object {
  GAME_CLASS(LsFoodNutrition)
 public:
  KEY Str DefName;
  Str Type;
  int Lv = 0;  // 0 to 2
  int NeiDan = 0, ShuFa = 0, QiGan = 0, HuTi = 0, LingZhi = 0;
  int Fat = 0, Strong = 0;
  int HungryNeed = 0;
  Str Modifier;

  int GetBaseHungryNeed() const;
};

}  // namespace Tolvaran
