#pragma once
// What a save keeps of the mutations that were offered.

namespace Tolvaran {

enum class g_emFengshuiRank;
enum class g_emMutationCardTag;
enum class g_emMutationTriggerType;
enum class g_emPrestigeRank;

class MutationCVar : public Object {
  GAME_CLASS(MutationCVar, RECORD)
 public:
  bool Started = false;
  int StartDay = 0;
  int LastMutationDay = 0;
  int LastMutationSchoolLevel = 0;
  int MaxMutationSchoolLevel = 0;
  float LastMutationSchoolScore = 0;
  g_emFengshuiRank LastMutationSchoolFs = {};
  g_emPrestigeRank LastMutationSchoolPrestige = {};
  int PrevCardID = 0;
};

// What each trigger has drawn so far: by extent, then by type.
class MutataionRecordData : public Object {
  GAME_CLASS(MutataionRecordData, RECORD)
 public:
  class TypeData : public Object {
    GAME_CLASS(TypeData, RECORD)
   public:
    int LastTrigger = 0;  // the extent's count when it was last drawn
    int TriggerCount = 0;
    int HitStreak = 0;
  };

  class ExtentData : public Object {
    GAME_CLASS(ExtentData, RECORD)
   public:
    Dict<Str, Ref<TypeData>> dicTypeData;
  };

  class MutationTriggerData : public Object {
    GAME_CLASS(MutationTriggerData, RECORD)
   public:
    Dict<Str, Ref<ExtentData>> dicExtentData;
  };

  Dict<g_emMutationTriggerType, Ref<MutationTriggerData>> TriggerData;
};

// An offer that is due, but not drawn yet.
class TriggerStartPhaseData : public Object {
  GAME_CLASS(TriggerStartPhaseData, RECORD)
 public:
  g_emMutationTriggerType TriggerType = {};
  Str Type;
  Str Extent;
  int Seed = 0;  // 0: none
  Str Desc;
};

// An offer that waits for the player's choice.
class MutationData : public Object {
  GAME_CLASS(MutationData, RECORD)
 public:
  class TagEffect : public Object {
    GAME_CLASS(TagEffect, RECORD)
   public:
    g_emMutationCardTag Tag = {};
    List<Str> Effects;
  };

  Str Extent;
  Str Desc;
  Str Type;
  int MinLevel = 0;
  int MaxLevel = 0;
  List<g_emMutationTriggerType> TriggerTypes = List<g_emMutationTriggerType>::make();
  List<Str> ConstantCards;
  List<Str> Conditions;
  int Seed = 0;
  List<Ref<TagEffect>> lstEffects;
};

}  // namespace Tolvaran
