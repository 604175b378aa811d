#pragma once
#include "defs/def_base.h"

namespace Tolvaran {

enum class g_emFunProduceType;
enum class g_emNpcSex;
enum class g_emNpcSkillType;

// A way to enjoy oneself.
class FunDef : public InheritDefBase {
  GAME_CLASS(FunDef)
 public:
  XML("@Class") Str Class;
  XML("@FunType") Str FunType;  // doing the same too often tires
  g_emNpcSex SexNeed = {};
  Str NeedBuilding;
  Str Desc;
  float Duration = UNSET;  // days
  float Efficiency = UNSET;
  g_emNpcSkillType AddExpSkill = {};
  DEFAULT(0) float AddExp = UNSET;
  g_emFunProduceType Produce = {};
  Str Animation;
};

class FunDefs : public Object {
  GAME_CLASS(FunDefs)
 public:
  static constexpr const char* XmlRoot = "Funs";

  XML("List") XML_ITEM("Fun") List<Ref<FunDef>> Funs;
};

}  // namespace Tolvaran
