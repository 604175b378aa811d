#pragma once
// How a property of NPCs is worked out: from base values, skills and other properties with weights, or by a formula.
#include "defs/def_base.h"

namespace Tolvaran {

enum class PropertyType;
enum class g_emNpcBasePropertyType;
enum class g_emNpcSkillType;

// One share of a property's value.
class PropertyDataBase : public Object {
  GAME_CLASS(PropertyDataBase)
 public:
  XML("@Base") float Base = 0;
  XML("@Addion") float Addion = 0;  // for each level
  XML("@Weight") float Weight = 1;
  XML("#text") Str ValueTxt;  // the values by level, instead of the two
  XML("") List<float> Values;

  float GetValue(int level);
};
class PropertySkillData : public PropertyDataBase {
  GAME_CLASS(PropertySkillData)
 public:
  XML("@Name") g_emNpcSkillType Name = {};
};
class PropertyFiveBaseData : public PropertyDataBase {
  GAME_CLASS(PropertyFiveBaseData)
 public:
  XML("@Name") g_emNpcBasePropertyType Name = {};
};
class PropertyFunctionData : public PropertyDataBase {
  GAME_CLASS(PropertyFunctionData)
 public:
  XML("@Name") g_emNpcBasePropertyType Name = {};
};
class PropertyPropertyData : public PropertyDataBase {
  GAME_CLASS(PropertyPropertyData)
 public:
  XML("@Name") Str Name;

  int get_NameHash();

 private:
  int hash_ = 0;
  bool hashed_ = false;
};

// --- Formulas ---
class MathematicValueNode : public Object {
  GAME_CLASS(MathematicValueNode)
 public:
  int t = 0;  // 0 number, 1 property, 2 variable, 3 operator
  float v = 0;
  int opt = 0;  // 0 to 4: + - * / ^
  Str s;
  int hashp = 0;
};

class MathematicValue;

// Takes the place of a result from Min up to, but not at, Max.
class MathematicVarPipe : public Object {
  GAME_CLASS(MathematicVarPipe)
 public:
  float Min = 0;
  float Max = 0;
  Ref<MathematicValue> Value;
};

class MathematicValue : public Object {
  GAME_CLASS(MathematicValue)
 public:
  Str SpecialValue;
  Str Expression;
  List<Ref<MathematicVarPipe>> VarPipes;
  XML("") List<Ref<MathematicValueNode>> lnodes;  // operands before operators
};

class MathematicVarDef : public Object {
  GAME_CLASS(MathematicVarDef)
 public:
  Str Variable;
  Ref<MathematicValue> Value;
};

class MathematicaProperty : public Object {
  GAME_CLASS(MathematicaProperty)
 public:
  List<Ref<MathematicVarDef>> VarDef;
  Ref<MathematicValue> Value;
  XML("") Dict<Str, Ref<MathematicVarDef>> vars;
};

class PropertyDef : public InheritDefBase {
  GAME_CLASS(PropertyDef)
 public:
  Str DisplayName;
  DEFAULT("{0}") Str DisplayValue;
  DEFAULT("") Str DisplayValueRelative;
  Str Desc;
  DEFAULT(0) int ShowInUI = UNSET;
  DEFAULT(0) int GenerateRandom = UNSET;
  float BaseValue = 0;
  Str BaseValueS;  // the base value is the race's property of this kind
  DEFAULT(0) float AddValue = UNSET;
  DEFAULT(0) float LuckWeight = UNSET;
  DEFAULT(-100000) float MinValue = UNSET;
  DEFAULT(100000) float MaxValue = UNSET;
  Str FunctionKind;
  Str PropertyType;
  List<Ref<PropertySkillData>> Skills;
  List<Ref<PropertyFiveBaseData>> FiveBase;
  List<Ref<PropertyFunctionData>> Functions;
  List<Ref<PropertyPropertyData>> Properties;          // added up
  List<Ref<PropertyPropertyData>> ParallelProperties;  // multiplied
  Ref<PropertyDataBase> MoodWeight;
  Ref<PropertyDataBase> PracticeStage;
  Ref<MathematicaProperty> MathProperty;
  int SupportCustom = UNSET;

  Str get_ValueRelativeFormat() const { return DisplayValueRelative.empty() ? DisplayValue : DisplayValueRelative; }
};

class PropertyDefs : public Object {
  GAME_CLASS(PropertyDefs)
 public:
  static constexpr const char* XmlRoot = "Properties";
  XML("List") XML_ITEM("Property") List<Ref<PropertyDef>> Defs;
};

}  // namespace Tolvaran
