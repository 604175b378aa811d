#pragma once
// What a save keeps of the mutations that the player has chosen.

namespace Tolvaran {

enum class g_emMutationTriggerType;

class StatsForNpc : public Object {
  GAME_CLASS(StatsForNpc, RECORD)
 public:
  Dict<Str, float> dicStatsForStrKey;
  Dict<int, float> dicStatsForIntKey;
};

// How far a card's condition is fulfilled.
class StatsForCard : public Object {
  GAME_CLASS(StatsForCard, RECORD)
 public:
  Dict<int, Ref<StatsForNpc>> dicNpc;  // 0: nobody in particular
};

// The numbers of a card's effects in the collections of RuntimeVar.
class MutationCardWorldEffect : public Object {
  GAME_CLASS(MutationCardWorldEffect, RECORD)
 public:
  List<int> EventIds;
  List<int> FoodsDropItem;
  List<int> NpcModifiers;
  List<int> SpecialAbilities;
  List<int> NpcBanJob;
  List<int> FightMapBanItem;
  List<int> AnimalToMonster;
  List<int> ThunderComingIncreasePercent;
};

class MutationCardSaveData : public Object {
  GAME_CLASS(MutationCardSaveData, RECORD)
 public:
  int ID = 0;
  int Seed = 0;
  g_emMutationTriggerType TriggerType = {};
  Str ExtentDefName;
  Str TypeDefName;
  int MinLevel = 0;
  int MaxLevel = 0;
  Str CardName;
  Str ConditionName;
  List<Str> EffectNames;
  List<Str> CoverEffects;
  int UsedTimes = 0;
  int StatsUseTimes = 0;
  int EffectWorkCount = 0;
  double EffectStartTime = 0;
  Ref<MutationCardWorldEffect> CardWorldEffect;
  List<int> WaitEffectNpcId;
  Ref<StatsForCard> Stats;
};

// The progress of conditions that is brought home from a fight.
class MutationFightMapBackData : public Object {
  GAME_CLASS(MutationFightMapBackData, RECORD)
 public:
  class Back : public Object {
    GAME_CLASS(Back, RECORD)
   public:
    Str Condition;
    List<int> WaitEffectId;
    Ref<StatsForCard> Stats;
  };

  List<Ref<Back>> lstCardBack;  // null for a card without a condition
};

}  // namespace Tolvaran
