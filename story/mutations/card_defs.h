#pragma once
// What cards are made of: conditions, effects, and ready-made combinations of them.
#include "defs/def_base.h"
#include "story/enums/compare_op.h"
#include "story/enums/mutation_condition_scale_mode.h"
#include "story/enums/mutation_npc_stats_clear_mode.h"
#include "story/enums/mutation_npc_stats_get_mode.h"
#include "story/enums/mutation_npc_stats_mode.h"
#include "story/enums/mutation_npc_stats_value_modifier.h"
#include "story/mutations/condition_checkers.h"

namespace Tolvaran {

class DropItemData;
class FabaoSpecialAbility;
enum class g_emConditionType;
enum class g_emMutationCardTag;
enum class g_emMutationEffectKind;
enum class g_emMutationExtent;

// Something that offers are drawn from.
class MutationPoolDef : public InheritDefBase, public IDefParser {
  GAME_CLASS(MutationPoolDef)
 public:
  Str DisplayName;
  Str Desc;
  Str Weight;  // in shallow, middle and deep offers: "10,5,0"
  int NotRandom = 0;
  Str DlcInfo;  // the content packs that it needs
  XML("") Dict<g_emMutationExtent, int> ExtentWeightDic;
  XML("") Set<DLC> DlcSet;

  void Parse() override;
  // `isClosed` tells which packs are switched off; without it the player's choice counts.
  virtual bool IsDlcInstalled(const Fn<bool(DLC)>& isClosed = {});
};

// One half of a card that the player puts together.
class MutationPartDef : public MutationPoolDef {
  GAME_CLASS(MutationPartDef)
 public:
  Str Level;                       // of the offers that it suits: "1,2"
  DEFAULT(0) int OneOnly = UNSET;  // concerns one person, not the sect
  DEFAULT(0) int Hard = UNSET;     // hard conditions earn hard effects
  XML("") List<int> LevelInfos;
  XML("") int LevelBit = 0;

  void Parse() override;
};

class MutationConditionDef : public MutationPartDef {
  GAME_CLASS(MutationConditionDef)
 public:
  g_emConditionType Type = {};

  // What a deed is worth, how deeds are summed up, and when they are enough: see MutationCardSaveData::AddData.
  DEFAULT(g_emCompareOp::GreaterEqual) g_emCompareOp CompareOp = {};
  DEFAULT(g_emMutationNpcStatsValueModifier::Keep) g_emMutationNpcStatsValueModifier ValueModifyMode = {};
  DEFAULT(1) float ValueModifyV = UNSET;
  DEFAULT(g_emMutationNpcStatsMode::Add) g_emMutationNpcStatsMode StatsMode = {};
  DEFAULT(g_emMutationNpcStatsGetMode::One_Total) g_emMutationNpcStatsGetMode ValueMode = {};
  DEFAULT(g_emMutationNpcStatsClearMode::Npc) g_emMutationNpcStatsClearMode ClearMode = {};
  DEFAULT(0) int CrossOnly = UNSET;
  DEFAULT(g_emMutationConditionScaleMode::Skip) g_emMutationConditionScaleMode ScaleMode = {};
  DEFAULT(1) int ConditionValue = UNSET;

  // Which deeds count. One that is missing lets all pass.
  Ref<ConditionChecker_NpcRank> NpcRankChecker;
  Ref<ConditionChecker_Item> ItemChecker;
  Ref<ConditionChecker_BrokenNeck> NeckChecker;
  Ref<ConditionChecker_Love> LoveChecker;
  Ref<ConditionChecker_Kill> KillChecker;
  Ref<ConditionChecker_DaZuo> DaZuoChecker;
  Ref<ConditionChecker_Sleep> SleepChecker;
  Ref<ConditionChecker_Talk> JHNpcChecker;
  Ref<ConditionChecker_School> SchoolChecker;
  Ref<ConditionChecker_Damage> DamageChecker;
  Str LuaConditionKey;

  // How the progress is shown
  DEFAULT(0) int MaxDecimalPlace = UNSET;  // below 0: not at all
  DEFAULT(1) float DisplayMultiply = UNSET;
  DEFAULT(1) float DisplayDivide = UNSET;

  void Parse() override;
  HIDDEN bool admits(Npc* npc) const { return !NpcRankChecker || NpcRankChecker->CheckRank(npc); }
};

// What the parameters mean depends on the kind: see lasting_effects.cpp and one_time_effect.cpp.
class MutationEffectInfo : public Object {
  GAME_CLASS(MutationEffectInfo, RECORD)
 public:
  g_emMutationEffectKind Kind = {};
  Str sParam1, sParam2, sParam3, sParam4, sParam5;
  int nParam1 = 0, nParam2 = 0, nParam3 = 0, nParam4 = 0, nParam5 = 0;
  float fParam1 = 0, fParam2 = 0, fParam3 = 0, fParam4 = 0, fParam5 = 0;
  List<Ref<FabaoSpecialAbility>> SpecialAbilities;
  UNSAVED List<Ref<DropItemData>> Drops;
  Str LuaClass;
  Str Desc;
  Str DlcInfo;

  UNSAVED Set<DLC> get_DlcSet();
  bool IsDlcInstalled(const Fn<bool(DLC)>& isClosed = {});
  Str ToString() const;

 private:
  Set<DLC> packs_;
};

class MutationEffectDef : public MutationPartDef {
  GAME_CLASS(MutationEffectDef)
 public:
  Str SpecialDesc;                   // the news of it; may hold [NPC], [TARGET] and [SCHOOL]
  DEFAULT(0) int WorkCount = UNSET;  // how often it works on a shallow card
  g_emMutationCardTag Tag = {};
  List<Ref<MutationEffectInfo>> Effects;

  bool IsDlcInstalled(const Fn<bool(DLC)>& isClosed = {}) override;
  HIDDEN bool has(g_emMutationEffectKind kind) const;
  HIDDEN Str news() const { return SpecialDesc.isNull() ? Desc : SpecialDesc; }
};

class MutationConstantCardDef : public MutationPoolDef {
  GAME_CLASS(MutationConstantCardDef)
 public:
  Str Condition;
  List<Str> Effects;
  List<Str> CoverEffects;  // in force as long as the card is, whatever its condition
};

}  // namespace Tolvaran
