/*
 * Holds the records that XML data is read into for traits, past experiences and skill tree nodes.
 * Each kind has a definition class built on InheritDefBase and a list class that names the XML
 * root and the item element. Definitions refer to one another by name, as Str, while modifiers and
 * item groups are held through Ref. A node also works out some values from its raw fields on
 * demand.
 */
#pragma once
// Traits, pieces of a life before the game, and what can be learnt on the trees of a way of cultivation.
#include "defs/def_base.h"
#include "defs/enums/wisdom_race_kind.h"
#include "defs/thing_aspects.h"

namespace Tolvaran {

class ModifierDef;
class ModifierSkillData;
// An enum class declared without its values is already a complete type, so the fields below can
// hold it by value and start it at zero with {}.
enum class g_emFeatureType;
enum class g_emGongStageLevel;
enum class g_emNpcSex;

class NpcFeatureMoodBranch : public Object {
  GAME_CLASS(NpcFeatureMoodBranch)
 public:
  XML("@Old") Str Old;
  XML("@New") Str New;
};
class NpcFeatureDef : public InheritDefBase {
  GAME_CLASS(NpcFeatureDef)
 public:
  XML("@Type") g_emFeatureType Type = {};
  DEFAULT("Fueture_Normal") Str ClassName;
  Str DisplayName;
  Str Desc;
  int IsMod = 0;
  // UNSET is a marker distinct from a written 0, so code that reads such a field before its
  // default is filled in has to test for it.
  DEFAULT(0) int HideInUI = UNSET;
  DEFAULT(0) int NoHair = UNSET;
  g_emNpcSex SexNeed = {};
  List<Str> PlaceUnlock;
  List<int> SecretUnlock;
  List<Str> Mutex;
  List<Str> Opposition;
  List<Str> Close;
  List<Str> BanRelations;
  List<Ref<NpcFeatureMoodBranch>> MoodBranch;
  DEFAULT(0) int AppearanceLevel = UNSET;
  Str LHPath;

  DefBase* GetBase() override;
  // The field has the same name as its type, so the type needs its namespace in front; otherwise
  // the name would mean the field inside this class.
  Ref<Tolvaran::ModifierDef> ModifierDef;
};
class NpcFeatureDefs : public Object {
  GAME_CLASS(NpcFeatureDefs)
 public:
  static constexpr const char* XmlRoot = "FeatureDefs";
  XML("List") XML_ITEM("Feature") List<Ref<NpcFeatureDef>> Defs;
};

class NpcExperienceDef : public InheritDefBase {
  GAME_CLASS(NpcExperienceDef)
 public:
  XML("@Group") Str Group;  // an NPC has one of each group
  Str DisplayName;
  DEFAULT(g_emWisdomRaceKind::Any) g_emWisdomRaceKind RaceKind = {};
  Str Desc;
  DEFAULT(0) int Point = UNSET;  // price; below 0 it gives points
  DEFAULT(0) int NpcSlot = UNSET;
  DEFAULT(0) int Hide = UNSET;
  Ref<Tolvaran::ModifierDef> ModifierDef;
  int IsMod = 0;
  List<Ref<ItemGroup>> Equips;
  List<Ref<ItemGroup>> Items;
  List<Str> Gongs;
  List<Str> Esoterics;
  List<Str> Mutex;
  DEFAULT(0) int Recommend = UNSET;
};
class NpcExperienceDefs : public Object {
  GAME_CLASS(NpcExperienceDefs)
 public:
  static constexpr const char* XmlRoot = "Experiences";
  XML("List") XML_ITEM("Experience") List<Ref<NpcExperienceDef>> Defs;
};

class NpcSkillTreeDef : public InheritDefBase {
  GAME_CLASS(NpcSkillTreeDef)
 public:
  XML("@Gong") Str Gong;
  Str Esoterica;
  Str DisplayName;
  g_emGongStageLevel Level = {};
  Str Line;
  List<Str> PreUnit;
  List<Str> MutexUnit;
  List<Ref<ModifierSkillData>> Skills;
  DEFAULT(0) float LingMax = UNSET;
  DEFAULT(0) int GoldLevel = UNSET;
  DEFAULT(0) int GodCount = UNSET;
  DEFAULT(0) int Index = UNSET;
  // Numbers between commas, in the order of the five base values. GetFiveBaseNeed turns them into
  // a list.
  Str FiveBase;
  DEFAULT(0) int DaoHang = UNSET;
  // May name nodes that the tree doesn't have; get_FixLayer drops those.
  List<Str> Layers;
  DEFAULT(0) int Depth = UNSET;

  Str ToString() const;
  List<Str> get_FixLayer() const;  // of the layers, those that exist
  List<int> GetFiveBaseNeed() const;

 private:
  // Null until GetFiveBaseNeed first fills it, and mutable because that function is const. A
  // change to FiveBase after that call has no effect on the result.
  mutable List<int> fiveBase_;
};
class NpcSkillTreeDefs : public Object {
  GAME_CLASS(NpcSkillTreeDefs)
 public:
  static constexpr const char* XmlRoot = "SkillTree";
  XML("List") XML_ITEM("Node") List<Ref<NpcSkillTreeDef>> Defs;
};

}  // namespace Tolvaran
