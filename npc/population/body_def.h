#pragma once
// Bodies: trees of parts, and what each part does for the whole.
#include "defs/def_base.h"

namespace Tolvaran {

enum class g_emBodyPartKind;
enum class g_emEquipType;
enum class g_emHealthFunction;

class HealthFunctionData : public Object {
  GAME_CLASS(HealthFunctionData)
 public:
  XML("@Kind") g_emHealthFunction Kind = {};
  XML("@Value") float Value = 0;
  XML("@Group") Str Group;
};

class BodyPartDef : public Object {
  GAME_CLASS(BodyPartDef)
 public:
  XML("@Name") Str Name;
  XML("@Kind") g_emBodyPartKind Kind = {};
  XML("@Rate") float Rate = 0;  // share of its parent
  XML("@Deadly") int Deadly = 0;
  XML("@DisplayName") Str DisplayName;
  XML("@EquipType") g_emEquipType EquipType = {};  // what covers it
  XML("@CantPractice") int CantPractice = 0;
  XML("@BodyPracticeLabelAddV") int BodyPracticeLabelAddV = 0;
  XML("@BPQLabelBaseCache") Str BPQLabelBaseCache;
  List<Str> Links;
  List<Ref<HealthFunctionData>> Function;
  List<Ref<BodyPartDef>> Parts;
};

// Parts whose wounds together cost no more than so much.
class BodyDefGroupDef : public Object {
  GAME_CLASS(BodyDefGroupDef)
 public:
  XML("@Name") Str Name;
  XML("@MaxValue") float MaxValue = 0;
};

class BodyDef : public InheritDefBase {
  GAME_CLASS(BodyDef)
 public:
  XML_ITEM("Group") List<Ref<BodyDefGroupDef>> Groups;
  Ref<BodyPartDef> Part;
  XML("") Dict<Str, Ref<BodyPartDef>> Name2Part;  // null: those of the parent
};
class BodyDefs : public Object {
  GAME_CLASS(BodyDefs)
 public:
  XML("List") XML_ITEM("BodyDef") List<Ref<BodyDef>> Defs;
};

}  // namespace Tolvaran
