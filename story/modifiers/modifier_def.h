#pragma once
// What a modifier does to the NPC that has it, from Settings/Modifiers.
#include "defs/def_base.h"

namespace Tolvaran {

enum class CustItemType;
enum class g_emBehaviourWorkKind;
enum class g_emMapProperty;
enum class g_emModifierType;
enum class g_emNpcSkillType;
enum class g_emNpcSpecailFlag;
enum class g_emWorldFlag;

class ModifierPropertyData : public Object {
  GAME_CLASS(ModifierPropertyData, RECORD)
 public:
  XML("@Name") Str Name;
  XML("@AddV") float AddV = 0;
  XML("@AddP") float AddP = 0;
  XML("@BAddV") float BAddV = 0;  // to the base value
  XML("@BAddP") float BAddP = 0;
  XML("@Type") int Type = 0;
};
class ModifierSkillData : public Object {
  GAME_CLASS(ModifierSkillData, RECORD)
 public:
  XML("@Name") g_emNpcSkillType Name = {};
  XML("@Level") float Level = 0;
  XML("@LevelOver") float LevelOver = 0;  // beyond the limit
  XML("@Exp") float Exp = 0;
  XML("@Type") int Type = 0;
};
class ModifierDamageData : public Object {
  GAME_CLASS(ModifierDamageData, RECORD)
 public:
  XML("@Part") Str Part;
  XML("@Damage") Str Damage;
  XML("@Value") float Value = 1;
};
class MaterialData : public Object {
  GAME_CLASS(MaterialData, RECORD)
 public:
  XML("@Name") Str Name;
  XML("@Value") float Value = 0;
  XML("@Color") Str Color;  // in place of the value
};
class EffectBind : public Object {
  GAME_CLASS(EffectBind, RECORD)
 public:
  XML("@Bip") Str Bip;  // none: the figure's root
  XML("@Path") Str Path;
};
class MapPropertyData : public Object {
  GAME_CLASS(MapPropertyData, RECORD)
 public:
  XML("@Name") g_emMapProperty Name = {};
  XML("@Value") float Value = 0;
};

class ModifierDef : public InheritDefBase {
  GAME_CLASS(ModifierDef, RECORD)
 public:
  XML("@Type") g_emModifierType Type = {};  // New: each stands for itself, none joins another
  DEFAULT("Modifier_Normal") Str ClassName;
  Str LuaClassName;
  DEFAULT("一个Modifier") Str DisplayName;
  Str Desc;
  Str Icon;                         // none: its name stands for it
  DEFAULT(1) int MaxStack = UNSET;  // below 1: has its effects once and is not kept
  float Duration = UNSET;           // seconds of a stack; 0: see the next, below 0: for good
  Str DurationProperty;             // a number, or the NPC's property
  DEFAULT(0) int Display = UNSET;
  DEFAULT(0) float ModScale = UNSET;
  Str EndModifier;
  DEFAULT(0) int NoFog = UNSET;
  DEFAULT(0) int Hair = UNSET;  // 1: grows, -1: falls out
  List<Ref<Tolvaran::EffectBind>> EffectBind;
  Str BaseFive;  // by base property, with commas
  List<Ref<ModifierPropertyData>> Properties;
  List<Ref<ModifierSkillData>> Skills;
  List<g_emBehaviourWorkKind> BanJobs;
  List<Str> BanBodyParts;  // lost as long as it lasts
  List<Str> Modifiers;
  List<Ref<ModifierDamageData>> Damages;
  List<Str> Moods;
  List<Str> GiveFavours;  // what others think of the NPC
  List<Str> GetFavours;   // what it thinks of others
  List<g_emNpcSpecailFlag> SpecialFlags;
  List<Str> GlobleModifiers;  // for everybody on the map
  List<g_emWorldFlag> WorldFlags;
  List<Ref<MaterialData>> MaterialDatas;
  List<Ref<MapPropertyData>> MapProperties;
  Str NpcModPath;
  DEFAULT(0) int Sync = UNSET;  // 1: copies of the NPC keep it
  List<Str> UnLockGodGuards;
  List<Str> UnLockGodCityBuildings;
  List<Str> UnLockMagic;
  List<Str> QuenchingMethods;
  List<Str> UnLockAttitude;
  Str FromModifier;
  XML("") Str FromFeature;
  XML("") Str FromExperience;
  DEFAULT(0) int AnimalBodyOnly = UNSET;
  int OtherWorld = UNSET;  // 1: made by a player
  int DownMod = UNSET;
  Tolvaran::CustItemType CustItemType = {};
  DEFAULT(0) int MutationShow = UNSET;

  List<Str> GetSimpleDesc(float scale);
  HIDDEN bool isEndless() const { return Duration < 0 || (Duration == 0 && DurationProperty.empty()); }
};

class ModifierDefs : public Object {
  GAME_CLASS(ModifierDefs)
 public:
  XML("List") XML_ITEM("Modifier") List<Ref<ModifierDef>> Defs;
};

}  // namespace Tolvaran
