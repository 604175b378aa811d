/*
 * Holds the part of a rule that is looked up by stage number: a fixed neck type, a modifier and
 * the terms for breaking through. The classes are plain data gathered in RG_NeckInfo, whose three
 * getters are defined in random_gong_def.cpp and let a later entry win over an earlier one with
 * the same key. A caller needs the type of a neck before it can ask for its terms.
 */
#pragma once
// Which necks the stages of a made-up gong get, and what they ask for.
#include "practice/enums/gong_bottle_neck_type.h"
#include "practice/random_gongs/weighted.h"

namespace Tolvaran {

// Declared without its values, a scoped enum is still a complete type, so lists can hold it here.
enum class g_emItemLable;

class RG_NeckCountRandomize : public Weighted {
  GAME_CLASS(RG_NeckCountRandomize)
 public:
  XML("@Count") int Count = 0;
};
class RG_NeckCount : public Object {
  GAME_CLASS(RG_NeckCount)
 public:
  XML("li") XML_FLAT List<Ref<RG_NeckCountRandomize>> RNeckCount;
};

class RG_WeightNeckType : public Weighted {
  GAME_CLASS(RG_WeightNeckType)
 public:
  XML("@Type") g_emGongBottleNeckType Type = {};
  XML("@MinStage") int MinStage = 0;
};

// Two rules for the last bottleneck of a stage.
class RG_SpecialNeck : public Object {
  GAME_CLASS(RG_SpecialNeck)
 public:
  XML("@Stage") int Stage = 0;
  XML("@Type") g_emGongBottleNeckType Type = {};
};
class RG_NeckModifier : public Object {
  GAME_CLASS(RG_NeckModifier)
 public:
  XML("@Stage") int Stage = 0;
  XML("@AddModifier") Str AddModifier;
};

class RG_NeckBrokenItemLabel : public Weighted {
  GAME_CLASS(RG_NeckBrokenItemLabel)
 public:
  // The weight belongs to this whole list, not to a single label in it.
  XML("li") XML_FLAT List<g_emItemLable> RandomLabels;
};
class RG_NeckBrokenItemNeed : public Object {
  GAME_CLASS(RG_NeckBrokenItemNeed)
 public:
  XML("@Rate") float Rate = 0;
  XML("@MaxItemRateLvScale") float MaxItemRateLvScale = 0;
  XML("Label") XML_FLAT List<Ref<RG_NeckBrokenItemLabel>> RamdomLabels;
};

class RG_NeckChanceFailChangeAdd : public Weighted {
  GAME_CLASS(RG_NeckChanceFailChangeAdd)
 public:
  XML("@Add") Str Add;
};
class RG_NeckBrokenChance : public Object {
  GAME_CLASS(RG_NeckBrokenChance)
 public:
  float MinCostTimeLvScale = 0;
  float MaxCostTimeLvScale = 0;
  float FixRate = 0;  // that the chance is a number, not one of the properties
  float FixChanceMin = 0;
  float FixChanceMax = 0;
  float DamageRate = 0;
  Str Damage;
  XML("RandomProperty") List<Str> RandomProperties;
  XML("FailedChangeAdd") List<Ref<RG_NeckChanceFailChangeAdd>> FailAdd;
};

class RG_NeckBroken : public Object {
  GAME_CLASS(RG_NeckBroken)
 public:
  XML("@Type") g_emGongBottleNeckType Type = {};
  XML("@Stage") int Stage = 0;  // 0: all that have no entry of their own
  // Null unless the entry has one, unlike NeckCount below, which starts as an empty object.
  Ref<RG_NeckBrokenItemNeed> ItemNeed;
  Ref<RG_NeckBrokenChance> Chance;
  float ExploreValueMin = 0;
  float ExploreValueMax = 0;
  int ThunderValueMin = 0;
  int ThunderValueMax = 0;
  int NeckCountdownMin = 0;
  int NeckCountdownMax = 0;
};

class RG_NeckInfo : public Object {
  GAME_CLASS(RG_NeckInfo)
 public:
  Ref<RG_NeckCount> NeckCount = new RG_NeckCount;
  XML("NeckType") List<Ref<RG_WeightNeckType>> NeckTypes;
  XML("SpecialNeckType") List<Ref<RG_SpecialNeck>> SpecialNeck;
  List<Ref<RG_NeckModifier>> NeckModifier;
  List<Ref<RG_NeckBroken>> NeckBroken;

  // None means that no special entry names this stage.
  g_emGongBottleNeckType GetNeckType(int stagelv) const;
  // Null if the stage has no entry; stage 0 is not a fallback here.
  RG_NeckModifier* GetStageModifier(int stagelv) const;
  // Null only if neither the stage nor stage 0 has an entry of this type.
  RG_NeckBroken* GetRGBroken(g_emGongBottleNeckType type, int stagelv) const;
};

}  // namespace Tolvaran
