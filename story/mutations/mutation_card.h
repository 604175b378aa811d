#pragma once
#include "story/mutations/card_stats.h"

namespace Tolvaran {

class MutationConditionDef;
class MutationEffectDef;
class MutationEffectInfo;
class MutationExtentDef;
class Npc;
enum class DLC;
enum class g_emCompareOp;
enum class g_emMutationEffectKind;
enum class g_emMutationExtent;
enum class g_emMutationNpcStatsValueModifier;
enum class g_emMutationTriggerType;
enum class g_emMutationType;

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

// Whom or what an effect has reached, for the news of it.
class CardDescTarget : public Object {
  GAME_CLASS(CardDescTarget)
 public:
  bool needTarget = false;
  Str MissTargetDesc;
  Set<Str> targets;

  void Add(const Str& target) { targets.Add(target); }
  bool IsMissTarget() const { return needTarget && targets.Count() == 0; }
  Str GetStrTarget() const;
};

// A mutation in force. One without a condition changes the rules until it leaves; one with a condition acts each time
// that is fulfilled, and what it did stays.
class MutationCardSaveData : public Object {
  GAME_CLASS(MutationCardSaveData, RECORD)
 public:
  int ID = 0;
  int Seed = 0;  // of its next change of effect; 0: none
  g_emMutationTriggerType TriggerType = {};
  Str ExtentDefName;
  Str TypeDefName;
  int MinLevel = 0;
  int MaxLevel = 0;
  Str CardName;  // of a constant card
  Str ConditionName;
  List<Str> EffectNames;
  List<Str> CoverEffects;
  int UsedTimes = 0;        // how often the present effect was applied
  int StatsUseTimes = 0;    // and how often any
  int EffectWorkCount = 0;  // how often its changed rule came into play
  double EffectStartTime = 0;
  Ref<MutationCardWorldEffect> CardWorldEffect;
  List<int> WaitEffectNpcId;  // who fulfilled it in a fight far away
  Ref<StatsForCard> Stats;
  List<Ref<MutationEffectInfo>> Changes;  // of the rules' numbers, by what its effects were when the game was saved
  List<Ref<MutationEffectInfo>> GoingOn;  // likewise, what goes on by itself
  UNSAVED Dict<Str, Ref<CardDescTarget>> dicDescTargets;  // news that has not been told yet, by its text
  UNSAVED List<Str> PreEffectNames;                       // before the last change

  UNSAVED MutationExtentDef* get_ExtentDef() const;
  UNSAVED g_emMutationExtent get_Extent() const;
  UNSAVED g_emMutationType get_Type() const;
  UNSAVED MutationConditionDef* get_ConditionDef() const;
  UNSAVED bool get_NeedRevertEffect() const { return ConditionName.empty(); }
  UNSAVED Str get_EffectDesc() const;
  bool CheckSpecialEffect(g_emMutationEffectKind effectKind) const;

  // --- How long it lasts ---
  UNSAVED bool get_IsLimitTrigger() const;
  UNSAVED int get_WorkCount() const;
  UNSAVED int get_ExpireTrigger() const;  // times left
  UNSAVED int get_ExpireDay() const;      // days left; -1 when they are over
  UNSAVED bool get_IsTimeExpire() const;
  UNSAVED bool get_IsTriggerExpire() const { return get_IsLimitTrigger() && get_ExpireTrigger() < 1; }
  UNSAVED bool get_IsCardLive() const { return !get_IsTimeExpire() && !get_IsTriggerExpire(); }
  UNSAVED Str get_RemainTimeInfoStr() const;
  void OnEnter();
  void OnLeave();

  // --- Its condition ---
  void AddData(OrNull<Npc> npc, const Value& key, float v);
  Ref<MutationCardStatsProgress> GetProgress() const;
  static bool Compare(float value, float condition, g_emCompareOp compareOp);
  static float ModifyV(float v, g_emMutationNpcStatsValueModifier mode, float defv, g_emCompareOp checkOp);
  void ApplyEffect(OrNull<Npc> npc);
  void ApplyWaitEffect();

  // --- Its effects (mutation_card_effects.cpp) ---
  void ApplyCover() { applyAll(nullptr, CoverEffects); }
  void LeaveEffect();
  HIDDEN void noteChanges();
  HIDDEN void renewChanges();  // after loading, if an update or a mod has changed its effects
  void ActivateNewOpenDlcEffect(const List<DLC>& newOpenDlcs);

 private:
  float GetScaledConditionValue(float prevStats) const;
  Ref<MutationCardStatsProgress::P> MakeP(float value, int npcid) const;
  bool mayActFor(Npc* npc) const;
  void _ApplyEffect(Npc* npc);
  void RerandomEffect();
  bool drawOtherEffects();
  void applyAll(Npc* npc, const List<Str>& names);
  void InternalApplyEffectInfo(Npc* npc, MutationEffectDef& def, MutationEffectInfo& effect);
  void InternalActivateEffects(const List<Str>& names, int usedTimes, const List<DLC>& newOpenDlcs);
  void _LeaveEffect(const List<Str>& names, int times);

  bool activing = false;
};

}  // namespace Tolvaran
