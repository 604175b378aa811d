/*
 * Holds plain data that is read from XML and has no logic of its own. Each kind of definition is
 * paired with a list class, whose XmlRoot names the root element and whose Defs collect the items.
 */
#pragma once
// Talismans, and recipes of elixirs and treasures.
#include "defs/def_base.h"

namespace Tolvaran {

class ModifierPropertyData;
class ModifierSkillData;

class SpellDef : public InheritDefBase {
  GAME_CLASS(SpellDef)
 public:
  Str DisplayName;
  Str Desc;
  Str Template;  // picture to be drawn after
  // UNSET stands until a value is given; the number in DEFAULT is kept beside it, not in the
  // field.
  DEFAULT(1) int UnLock = UNSET;
  List<Ref<ModifierPropertyData>> Effects;
  List<Ref<ModifierSkillData>> SkillEffects;
  Str BaseFive;
};
class SpellDefs : public Object {
  GAME_CLASS(SpellDefs)
 public:
  static constexpr const char* XmlRoot = "Spells";
  XML("List") XML_ITEM("Spell") List<Ref<SpellDef>> Defs;
};

class DanFormulaDef : public InheritDefBase {
  GAME_CLASS(DanFormulaDef)
 public:
  DEFAULT(1) int Normal = UNSET;  // below 1: only for those who have learnt it
  Str ItemName;
  DEFAULT(0) int Level = UNSET;
  DEFAULT(1) float SuccessRate = UNSET;
  DEFAULT(1) float Count = UNSET;
};
class DanFormulaDefs : public Object {
  GAME_CLASS(DanFormulaDefs)
 public:
  static constexpr const char* XmlRoot = "DanFormulas";
  XML("List") XML_ITEM("Dan") List<Ref<DanFormulaDef>> Defs;
};

// Adds no fields; the separate type keeps the recipes of treasures in a list with its own root and
// item names.
class FabaoFormulaDef : public DanFormulaDef {
  GAME_CLASS(FabaoFormulaDef)
};
class FabaoFormulaDefs : public Object {
  GAME_CLASS(FabaoFormulaDefs)
 public:
  static constexpr const char* XmlRoot = "FabaoFormulas";
  XML("List") XML_ITEM("Fabao") List<Ref<FabaoFormulaDef>> Defs;
};

}  // namespace Tolvaran
