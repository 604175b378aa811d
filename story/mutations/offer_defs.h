#pragma once
// The two things that a trigger draws for an offer: how deep it cuts, and how its card is put together.
#include "defs/def_base.h"

namespace Tolvaran {

enum class g_emMutationCardTag;
enum class g_emMutationExtent;
enum class g_emMutationTriggerType;
enum class g_emMutationType;

class MutationTypeDef : public InheritDefBase, public IDefParser {
  GAME_CLASS(MutationTypeDef)
 public:
  class EffectRandomInfo : public Object {
    GAME_CLASS(EffectRandomInfo)
   public:
    XML("@Tag") g_emMutationCardTag Tag = {};
    XML("@Count") int Count = 0;
  };

  class LevelWeight : public Object {
    GAME_CLASS(LevelWeight)
   public:
    int Level = 0;
    int Weight = 0;
  };

  Str DisplayName;
  Str Desc;
  g_emMutationType Type = {};
  DEFAULT(0) int UseConstant = UNSET;  // ready-made cards are offered
  DEFAULT(0) int ConstantNum = UNSET;
  Str LevelRandomWeights;  // of the levels 1, 2 and 3
  DEFAULT(0) int ConditionNum = UNSET;
  DEFAULT(0) float OneOnlyRate = UNSET;  // chance of conditions that one person fulfils
  List<Ref<EffectRandomInfo>> Effect;
  int Num = 1;
  XML("") List<Ref<LevelWeight>> lstWeights;
  XML("") int TotalWeight = 0;

  void Parse() override;
};

// Makes a type likelier the longer it has not come, or rarer after it has.
class CorrectInfo : public Object {
  GAME_CLASS(CorrectInfo)
 public:
  g_emMutationTriggerType TriggerType = {};
  int Base = 0;
  int HitIncrement = 0;
  int MaxHitIncrement = 0;  // the most hits that count; 0: all
  int ZeroHitIfMiss = 0;    // only hits in a row count
  int MissIncrement = 0;
  int MaxMissIncrement = 0;
  int ZeroMissIfHit = 0;  // only the misses since the last hit count
};

class WeightCorrectRuleInfo : public Object {
  GAME_CLASS(WeightCorrectRuleInfo)
 public:
  Str Type;
  int BaseWeight = 0;  // below 0: never
  List<Ref<Tolvaran::CorrectInfo>> CorrectInfo;

  Tolvaran::CorrectInfo* GetCorrectInfo(g_emMutationTriggerType triggerType) const;
};

class MutationExtentDef : public InheritDefBase {
  GAME_CLASS(MutationExtentDef)
 public:
  Str DisplayName;
  Str Desc;
  g_emMutationExtent Extent = {};
  Str ExpireDesc;
  DEFAULT(0) int ExpireTimesNum = UNSET;
  DEFAULT(0) int ExpireDayNum = UNSET;  // 0: its cards stay
  List<Ref<Tolvaran::WeightCorrectRuleInfo>> WeightCorrectRuleInfo;

  bool get_IsLimitTime() const { return ExpireDayNum > 0; }
};

}  // namespace Tolvaran
