/*
 * Defines the records that describe single aspects of a thing, most of them reached through
 * ThingDef and filled from its definition. HarvestData holds lists of DropItemData, and HeatData
 * extends AuraData; the others stand alone. They carry data and defaults, with only small helpers
 * for tags and weights.
 */
#pragma once
// Records of a thing definition, one for each aspect: burning, ling, auras, harvest, tags, buttons.
#include "defs/dlc_checker_base.h"

namespace Tolvaran {

class ActionCondition;
enum class g_emElementKind;
enum class g_emHarvestTag;
enum class g_emWorldFlag;

class FlammabilityData : public Object {
  GAME_CLASS(FlammabilityData)
 public:
  DEFAULT(0) float Flammability = UNSET;
  Str FlameSpawnThingDef;
  DEFAULT(0) float FlameSpawnChance = UNSET;
  DEFAULT(100) float BurningPoint = UNSET;
};

// Two groups of fields: those named Addion describe what reaches the map around the thing, while
// LingNum is what a new thing itself starts with.
class LingData : public Object {
  GAME_CLASS(LingData)
 public:
  // Ling added to the map around the thing
  DEFAULT(0) float AddionLing = UNSET;
  DEFAULT(1) int AddionRadius = UNSET;
  DEFAULT(1) float AddionFailing = UNSET;
  DEFAULT(0) int AddionFailRadius = UNSET;
  DEFAULT(0) float Attenuation = UNSET;
  DEFAULT(0) float Absorption = UNSET;
  DEFAULT(1) float Accommodate = UNSET;
  DEFAULT(0) float LingSource = UNSET;
  DEFAULT(0) int LingNum = UNSET;  // of a new thing
  int LvUpNeedLing = UNSET;
  DEFAULT(0) int SkipSelf = UNSET;
};

// Radius, Failing and FailRadius have the same defaults as their Addion counterparts in LingData:
// 1, 1 and 0.
class ElementData : public Object {
  GAME_CLASS(ElementData)
 public:
  g_emElementKind Kind = {};
  DEFAULT(0) float Value = UNSET;
  DEFAULT(1) int Radius = UNSET;
  DEFAULT(1) float Failing = UNSET;
  DEFAULT(0) int FailRadius = UNSET;
};

// Used directly for a thing's Fertility and as the base of HeatData, so a default changed here
// changes both.
class AuraData : public Object {
  GAME_CLASS(AuraData)
 public:
  DEFAULT(0) float Value = UNSET;
  DEFAULT(9999) int Radius = UNSET;
  DEFAULT(0.7f) float Failing = UNSET;
  DEFAULT(1) int FailRadius = UNSET;
  DEFAULT(0) int SkipSelf = UNSET;
};
// Repeats the fields of AuraData without deriving from it, since Failing defaults to 0.8 here
// instead of 0.7. A change to one doesn't reach the other.
class LightData : public Object {
  GAME_CLASS(LightData)
 public:
  DEFAULT(0) float Value = UNSET;
  DEFAULT(9999) int Radius = UNSET;
  DEFAULT(0.8f) float Failing = UNSET;
  DEFAULT(1) int FailRadius = UNSET;
  DEFAULT(0) int SkipSelf = UNSET;
  DEFAULT("FFFFFFFF") Str Color;
};
class HeatData : public AuraData {
  GAME_CLASS(HeatData)
 public:
  DEFAULT(0) float RoomValue = UNSET;
};

// Its numbers start at usable values rather than UNSET: an entry that gives only ThingDef means
// one piece at rate 1.
class DropItemData : public Object {
  GAME_CLASS(DropItemData)
 public:
  Str ThingDef;
  int ThingType = 0;  // 1: a book
  Str Stuff;
  int Count = 1;
  Ref<ActionCondition> Condition;
  float Rate = 1;
  XML("") bool SkipFullDropRandom = false;

  Str ToString() const;
};

class HarvestData : public Object {
  GAME_CLASS(HarvestData)
 public:
  // ThingDef::bears looks at this list alone, so a plant with entries only in the other three
  // counts as having nothing to harvest.
  List<Ref<DropItemData>> HarvestItems;
  List<Ref<DropItemData>> DropItems;
  List<Ref<DropItemData>> HighHarvestItems;
  List<Ref<DropItemData>> HighDropItems;
  DEFAULT(1) int HarvestWork = UNSET;
  DEFAULT(1) int DropWork = UNSET;
  float HarvestValueMin = UNSET;
  DEFAULT(0) float LogValueMin = UNSET;
  int HarvestFailable = UNSET;
  Str LinkStory;
  List<g_emHarvestTag> HarvestTag;

  bool CheckHarvestTag(g_emHarvestTag tag) const { return HarvestTag.Contains(tag); }
};

class ItemGroup : public Object {
  GAME_CLASS(ItemGroup, RECORD)
 public:
  XML("@Name") Str Name;
  XML("@Count") int Count = 0;
  XML("@Stuff") Str Stuff;
  XML("@MinRate") int MinRate = 0;
  XML("@MaxRate") int MaxRate = 12;
  // Starts at -1, so a quality that is left out differs from one written as 0.
  XML("@Quality") float Quality = -1;
  XML("@IsJingGuai") int IsJingGuai = 0;

  // Has to be spelled out, because the constructor below would otherwise take away the one without
  // arguments.
  ItemGroup() = default;
  ItemGroup(const Str& name, int count) : Name(name), Count(count) {}
};

// No field has a DEFAULT, so a limit that a definition leaves out stays distinct from a limit of
// 0.
class EggBirthCondition : public Object {
  GAME_CLASS(EggBirthCondition)
 public:
  int TempMin = UNSET;
  int TempMax = UNSET;
  int LingMin = UNSET;
  int LingMax = UNSET;
  int LightMin = UNSET;
  int LightMax = UNSET;
  g_emElementKind ElementKind = {};
  float ElementPower = UNSET;
};

// A button of the thing's panel that begins a story.
class MenuData : public SimpeDLCCheckXMLAttr {
  GAME_CLASS(MenuData)
 public:
  // Name, Desc and Story have defaults, so a button that leaves them out still has texts to show
  // and a story to name.
  XML("@Name") DEFAULT("交互") Str Name;
  XML("@Desc") DEFAULT("与这个物体交互") Str Desc;
  XML("@Story") DEFAULT("sys_noreaction") Str Story;
  XML("@Cost") DEFAULT(5) float Cost = UNSET;
  XML("@Ani") Str Ani;
  XML("@Place") Str Place;
  XML("@Icon") Str Icon;
  XML("@Appoint") DEFAULT(0) int Appoint = UNSET;
  XML("@Script") Str Script;
  XML("@StoryScript") Str StoryScript;
  XML("@Scope") DEFAULT(0) int Scope = UNSET;
  XML("@WorldFlag") g_emWorldFlag WorldFlag = {};
};

// Shared by things and terrains, which both keep lists of these.
class TagDef : public Object {
  GAME_CLASS(TagDef)
 public:
  XML("@Name") Str Name;
  XML("@Level") int Level = 0;
};

class FragInThing : public Object {
  GAME_CLASS(FragInThing)
 public:
  XML("@Frag") Str Frag;
  XML("@Weight") int Weight = 0;

  // Weights below 1 count as 1, so an entry without a weight can still be drawn and the weights of
  // a filled list never add up to 0. Code that draws should use this instead of the raw field.
  int weight() const { return std::max(Weight, 1); }
};

class DLCThing : public Object {
  GAME_CLASS(DLCThing)
 public:
  Str ThingName;
  int DLC = 0;
};

// Has no fields, so ThingDef's Npc tells only whether the aspect is there.
class NpcData : public Object {
  GAME_CLASS(NpcData)
};

}  // namespace Tolvaran
