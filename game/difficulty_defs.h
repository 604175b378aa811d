#pragma once
// How hard a new game is: labels with values to choose from, presets of them, and rules that players take on.
#include "defs/defs_loader.h"
#include "defs/enums/wisdom_race_kind.h"
#include "game/enums/constraint_type.h"

namespace Tolvaran {

class BiomeAnimalData;
class NpcDamagePackUnit;

class DifficultyLabelDef : public InheritDefBase {
  GAME_CLASS(DifficultyLabelDef)
 public:
  class ValueData : public Object {
    GAME_CLASS(ValueData)
   public:
    XML("@Name") Str Name;
    XML("@Value") Str Value;  // one number or several, between commas
    XML("@Desc") Str Desc;
    HIDDEN Str nameInFile;  // in whatever language the game runs
  };

  Str DisplayName;
  Str Desc;
  DEFAULT(0) int Default = UNSET;  // place of the value that counts unless another is chosen
  List<Ref<ValueData>> Values;
};

class DifficultyLabelDefs : public Object {
  GAME_CLASS(DifficultyLabelDefs)
 public:
  static constexpr const char* XmlRoot = "DifficultyLabel";
  XML("List") XML_ITEM("Label") List<Ref<DifficultyLabelDef>> Defs;
};

class DifficultyLabelValue : public Object {
  GAME_CLASS(DifficultyLabelValue)
 public:
  XML("@Name") Str Name;
  XML("@Idx") int Idx = 0;
};

class DifficultySetDef : public InheritDefBase {
  GAME_CLASS(DifficultySetDef)
 public:
  Str Desc;
  Str DisplayName;
  List<Ref<DifficultyLabelValue>> Labels;
};

// Disciples that a rule adds to the first ones.
class ImmortalCBornNpc : public Object {
  GAME_CLASS(ImmortalCBornNpc)
 public:
  int Count = 0;
  int AllRandom = 0;
  int Coma = 0;  // days
  g_emWisdomRaceKind WisdomRaceKind = g_emWisdomRaceKind::None;
  int ComingThunder = 0;  // days
};

class ImmortalCPSet : public Object {
  GAME_CLASS(ImmortalCPSet)
 public:
  XML("@P") Str P;  // a member of RuntimeVar
  XML("@V") Str V;
};

class ImmortalConstraintDef : public InheritDefBase {
  GAME_CLASS(ImmortalConstraintDef)
 public:
  List<Str> Collection;  // active when all of these are
  List<Str> Selector;    // active when any of these is
  Str Def;
  DEFAULT(0) int ImmortalOnly = UNSET;
  Str DisplayName;
  Str Desc;
  DEFAULT(0) int Point = UNSET;
  Ref<ImmortalCBornNpc> BornNpc;
  List<Ref<ImmortalCPSet>> PSet;
  List<Str> PFlag;
  List<Str> PPlant;
  List<Str> PBuild;
  List<Ref<BiomeAnimalData>> PAnimal;
  List<Ref<NpcDamagePackUnit>> PBiomeDamage;
  List<Str> ShowImmortalAchievement;

  ConstraintType get_CType() const { return ImmortalOnly > 0 ? ConstraintType::Immortal : ConstraintType::Env; }
  Str get_MustDisplay() const { return DisplayName.empty() ? Name : DisplayName; }
};

class ImmortalLevelDef : public InheritDefBase {
  GAME_CLASS(ImmortalLevelDef)
 public:
  int Point = 0;
  Str DisplayName;
  Str Desc;
  int Rate = 0;
};

}  // namespace Tolvaran
