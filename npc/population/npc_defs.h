#pragma once
// Small definitions about people: wounds, moods, relations, favour, small talk, thoughts.
#include "defs/def_base.h"
#include "npc/enums/facour_type.h"

namespace Tolvaran {

class Npc;
enum class em_RelationSingleType;
enum class g_emDamageLable;
enum class g_emEvent;
enum class g_emNpcRank;
enum class g_emNpcSex;

class NpcDamageDef : public InheritDefBase {
  GAME_CLASS(NpcDamageDef)
 public:
  g_emDamageLable Lable = {};
  Str DisplayName;
  DEFAULT(1) float TreatConstant = UNSET;
  DEFAULT(0) float ValueMin = UNSET;
  DEFAULT(1) float ValueMax = UNSET;
  DEFAULT(0) float Pain = UNSET;
  DEFAULT(0) float Trend = UNSET;
  Str Previous;  // becomes this when it heals
  Str Next;      // becomes this when it gets worse
  DEFAULT(0) int PartMaxCount = UNSET;
};
class NpcDamageDefs : public Object {
  GAME_CLASS(NpcDamageDefs)
 public:
  static constexpr const char* XmlRoot = "DamageDefs";
  XML("List") XML_ITEM("Damage") List<Ref<NpcDamageDef>> Defs;
};

class NpcMoodDef : public InheritDefBase {
  GAME_CLASS(NpcMoodDef)
 public:
  XML("@Group") Str Group;  // moods of one group take each other's place
  Str DisplayName;
  Str Desc;
  DEFAULT(1) int MaxStack = UNSET;
  DEFAULT(1) float StackRatio = UNSET;  // what the next of a stack counts, compared with the one before
  DEFAULT(0) float HappenChance = UNSET;
  DEFAULT(0) int Value = UNSET;
  DEFAULT(0) float Duration = UNSET;  // days; 0: until it is removed
  DEFAULT(0) float Deepen = UNSET;    // seconds until it counts once more
  DEFAULT(3) int DeeponMax = UNSET;
  List<Str> MutexFeatures;
  Str StoryDesc;
};
class NpcMoodDefs : public Object {
  GAME_CLASS(NpcMoodDefs)
 public:
  static constexpr const char* XmlRoot = "MoodDefs";
  XML("List") XML_ITEM("Mood") List<Ref<NpcMoodDef>> Defs;
};

// When A enters a relation with B, whoever is From to A becomes To to B.
class NpcRelationLinkData : public Object {
  GAME_CLASS(NpcRelationLinkData)
 public:
  XML("@From") Str From;
  XML("@To") Str To;
  XML("@RemoveWay") int RemoveWay = 2;  // 0: stays when the relation ends, 1: removed one way, 2: both ways
};
class NpcRelationDef : public InheritDefBase {
  GAME_CLASS(NpcRelationDef)
 public:
  XML("@Opposite") Str m_Opposite;
  Str DisplayNameF;  // "elder sister,younger sister", as the next
  Str DisplayNameM;
  DEFAULT(1) int SameRace = UNSET;
  List<Ref<NpcRelationLinkData>> Links;
  Str Favour;
  DEFAULT(6) int AgeMin = UNSET;
  DEFAULT(-5) int AgeOffsetMin = UNSET;
  DEFAULT(5) int AgeOffsetMax = UNSET;
  DEFAULT(0) int OppositeSex = UNSET;
  DEFAULT(0) float InCache = UNSET;
  DEFAULT(0) int Practice = UNSET;
  List<Str> FitRelation;
  List<Str> BanRelation;
  em_RelationSingleType SingleType = {};
  DEFAULT(0) float ChangeName = UNSET;
  DEFAULT(0) int AutoGentrate = UNSET;
  DEFAULT(0) int Hide = UNSET;
  DEFAULT(0) int FailInLove = UNSET;

  Str get_Opposite() const { return m_Opposite.empty() ? Name : m_Opposite; }
  HIDDEN bool isLove() const;
  Str GetRelationName(Npc* me, Npc* other) const;  // what the other is to me
  Str GetRelationName(Npc* me, g_emNpcSex sex, bool elder) const;
};
class NpcRelationDefs : public Object {
  GAME_CLASS(NpcRelationDefs)
 public:
  static constexpr const char* XmlRoot = "RelationDefs";
  XML("List") XML_ITEM("Relation") List<Ref<NpcRelationDef>> Defs;
};

// A reason to like or dislike someone.
class NpcFavourDef : public InheritDefBase {
  GAME_CLASS(NpcFavourDef)
 public:
  XML("@Type") DEFAULT(emFacourType::Normal) emFacourType Type = {};
  Str DisplayName;
  Str Desc;
  int HideInUI = UNSET;
  DEFAULT(0) int RecordBeFavour = UNSET;
  DEFAULT(0) int Value = UNSET;
  int MaxStack = UNSET;
  float Duration = UNSET;  // days; 0: for good
  float Opinions = UNSET;
  Str Trigger;  // script condition at a first meeting
  g_emEvent Event = {};
  List<Ref<NpcFavourDef>> Layers;  // what counts instead while the favour is in a range
  XML("@RangeMin") int RangeMin = 0;
  XML("@RangeMax") int RangeMax = 0;
  List<Str> MutexFeatures;

  NpcFavourDef* GetRealDef(float value);
};
class NpcFavourDefs : public Object {
  GAME_CLASS(NpcFavourDefs)
 public:
  static constexpr const char* XmlRoot = "FavourDefs";
  XML("List") XML_ITEM("Favour") List<Ref<NpcFavourDef>> Defs;
};

// Something small that happens after a job or a talk, and is remembered.
class StoryData : public Object {
  GAME_CLASS(StoryData)
 public:
  XML("@Rate") float Rate = 1;
  XML("@MapStory") Str MapStory;
  XML("@Story") Str Story;
  XML("@Rank") g_emNpcRank Rank = {};
  XML("@JustHot") int JustHot = 0;
};
class NpcStoryDef : public InheritDefBase {
  GAME_CLASS(NpcStoryDef)
 public:
  DEFAULT(1) float Rate = UNSET;
  List<Ref<StoryData>> Events;
};
class NpcStoryDefs : public Object {
  GAME_CLASS(NpcStoryDefs)
 public:
  static constexpr const char* XmlRoot = "NpcStories";
  XML("List") XML_ITEM("Story") List<Ref<NpcStoryDef>> Defs;
};

class NpcThinkComplete : public NameDefBase {
  GAME_CLASS(NpcThinkComplete)
 public:
  Str DisplayName;
  Str Scene;
  Str Target;
  Str Emotion;
  int OtherWorld = 0;
  int DownMod = 0;
};

}  // namespace Tolvaran
