#pragma once
// Offers of mutations, from the trigger to the player's answer, and what is remembered of them.

namespace Tolvaran {

class MutationExtentDef;
class MutationTypeDef;
enum class g_emFengshuiRank;
enum class g_emMutationCardTag;
enum class g_emMutationExtent;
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
    UNSAVED int TriggerCount = 0;

    TypeData* GetTypeData(const Str& type) const { return dicTypeData.get(type); }
    HIDDEN void record(const Str& type);
  };

  class MutationTriggerData : public Object {
    GAME_CLASS(MutationTriggerData, RECORD)
   public:
    Dict<Str, Ref<ExtentData>> dicExtentData;
    UNSAVED Dict<g_emMutationExtent, Ref<ExtentData>> dicExtentEnumData;  // after a load only with their counts
    UNSAVED int TotalTriggerCount = 0;

    int GetTriggerCount(g_emMutationExtent extent) const;
    ExtentData* GetExtentData(g_emMutationExtent extent) const { return dicExtentEnumData.get(extent); }
    ExtentData* GetExtentData(const Str& extent) const { return dicExtentData.get(extent); }
  };

  Dict<g_emMutationTriggerType, Ref<MutationTriggerData>> TriggerData;

  void AddRecord(g_emMutationTriggerType type, MutationExtentDef* extentDef, MutationTypeDef* typeDef);
  MutationTriggerData* GetTriggerRecord(g_emMutationTriggerType type) const { return TriggerData.get(type); }
  void Load();  // works out what is not saved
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

  int GetCardSeed() const;
};

// The player's answer to an offer: a constant card, or the parts of another.
class MutationSelectResult : public Object {
  GAME_CLASS(MutationSelectResult)
 public:
  Str SelectCard;
  Str ConditionName;
  List<Str> EffectNames = List<Str>::make();
  Ref<MutationData> Data;
};

}  // namespace Tolvaran
