/*
 * Carries one card from the numbers that reach its condition to the effects it applies, and tells
 * how long it stays live. AddData gathers stats and calls ApplyEffect once the goal is reached. In
 * a fight that only notes an npc id, which ApplyWaitEffect later turns into the effect itself; in
 * other modes that allow it _ApplyEffect runs at once. UsedTimes ties the parts together: it uses
 * up shallow cards that have a condition, and tells the undoing how many applications to take
 * back. OnEnter has to set the start time before the days left mean anything.
 */
#include "story/mutations/mutation_card.h"

#include "assets/listing.h"
#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/state/raised.h"
#include "core/text/string_util.h"
#include "game/enums/dlc.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/event_mgr.h"
#include "game/world.h"
#include "npc/npc.h"
#include "story/enums/compare_op.h"
#include "story/enums/mutation_card_tag.h"
#include "story/enums/mutation_condition_scale_mode.h"
#include "story/enums/mutation_effect_kind.h"
#include "story/enums/mutation_extent.h"
#include "story/enums/mutation_npc_stats_get_mode.h"
#include "story/enums/mutation_npc_stats_value_modifier.h"
#include "story/enums/mutation_trigger_type.h"
#include "story/enums/mutation_type.h"
#include "story/mutations/mutation_catalog.h"
#include "story/mutations/mutation_mgr.h"
#include "story/mutations/seeded_draws.h"

namespace Tolvaran {
namespace {

using Card = MutationCardSaveData;

// Only the first effect speaks for the card, here for its work count and its level; those of later
// ones are not looked at.
MutationEffectDef* firstOf(const List<Str>& effects) {
  return effects.empty() ? nullptr : MutationCatalog::effects.GetDef(effects[0]);
}

}  // namespace

Str CardDescTarget::GetStrTarget() const { return targets.Count() == 0 ? Str() : Str(listNames(targets)); }

MutationExtentDef* Card::get_ExtentDef() const { return MutationCatalog::extents.GetDef(ExtentDefName); }
g_emMutationExtent Card::get_Extent() const { return MutationCatalog::extentNamed(ExtentDefName); }
g_emMutationType Card::get_Type() const { return MutationCatalog::typeNamed(TypeDefName); }
// Null means that the card has no condition or that its name is unknown. GetScaledConditionValue,
// MakeP and drawOtherEffects use the result unchecked, so their callers have to test it first.
MutationConditionDef* Card::get_ConditionDef() const {
  return ConditionName.empty() ? nullptr : MutationCatalog::conditions.GetDef(ConditionName);
}

Str Card::get_EffectDesc() const {
  List<Str> parts;
  for (auto& name : EffectNames) {
    MutationEffectDef* def = MutationCatalog::effects.GetDef(name);
    // An unknown effect leaves an empty part, so the parts keep the places of EffectNames.
    parts.Add(def ? def->news() : Str());
  }
  return joinText(",", parts);
}

bool Card::CheckSpecialEffect(g_emMutationEffectKind effectKind) const {
  return std::ranges::any_of(EffectNames, [&](const Str& name) {
    MutationEffectDef* def = MutationCatalog::effects.GetDef(name);
    return def && def->has(effectKind);
  });
}

// --- How long it lasts ---

bool Card::get_IsLimitTrigger() const { return get_Extent() == g_emMutationExtent::Shallow; }

// A shallow card without a usable first effect gets 0 here, so it has no times left and is not
// live from the start.
int Card::get_WorkCount() const {
  MutationEffectDef* first = get_IsLimitTrigger() ? firstOf(EffectNames) : nullptr;
  return first ? first->WorkCount : 0;
}

// A card without a condition is applied only once: what uses it up is its rule coming into play.
int Card::get_ExpireTrigger() const {
  // This 0 doesn't mean used up: get_IsTriggerExpire asks for the limit first.
  if (!get_IsLimitTrigger()) return 0;
  return get_WorkCount() - (ConditionName.empty() ? EffectWorkCount : UsedTimes);
}

int Card::get_ExpireDay() const {
  MutationExtentDef* extent = get_ExtentDef();
  double left =
      EffectStartTime + (extent ? extent->ExpireDayNum : 0) * double(DaySeconds) - World::Instance->TolSecondD;
  return left <= 0 ? -1 : int(std::ceil(left / DaySeconds));
}

bool Card::get_IsTimeExpire() const {
  MutationExtentDef* extent = get_ExtentDef();
  // An extent that is unknown or has no time limit never expires by time, whatever get_ExpireDay
  // gives for it.
  return extent && extent->get_IsLimitTime() && get_ExpireDay() < 0;
}

Str Card::get_RemainTimeInfoStr() const {
  bool timed = get_ExtentDef() && get_ExtentDef()->get_IsLimitTime();
  // A shallow card can be limited by days as well; then both are shown, and whichever runs out
  // first ends it.
  if (get_IsLimitTrigger())
    return formatText(timed ? TFMgr::Get("余{0}次/{1}天") : TFMgr::Get("余{0}次"), get_ExpireTrigger(),
                      get_ExpireDay());
  return timed ? Str(formatText(TFMgr::Get("余{0}天"), get_ExpireDay())) : TFMgr::Get("本局游戏永久生效");
}

void Card::OnEnter() { EffectStartTime = World::Instance->TolSecondD; }

void Card::OnLeave() {
  EventMgr::Instance->EventTrigger(g_emEvent::OnMutationEffectDisappear, nullptr, {this});
  LeaveEffect();
}

// --- Its condition ---

bool Card::Compare(float value, float condition, g_emCompareOp compareOp) {
  switch (compareOp) {
    case g_emCompareOp::Greater: return value > condition;
    case g_emCompareOp::Less: return value < condition;
    case g_emCompareOp::LessEqual: return value <= condition;
    case g_emCompareOp::Equal: return value == condition;
    case g_emCompareOp::NotEqual: return value != condition;
    default: return value >= condition;
  }
}

float Card::ModifyV(float v, g_emMutationNpcStatsValueModifier mode, float defv, g_emCompareOp checkOp) {
  using enum g_emMutationNpcStatsValueModifier;
  switch (mode) {
    case GreaterOne: return v > defv ? 1 : 0;
    case ScaleV: return defv > 0 ? v / defv : v;
    case ScaleV_Floor: return defv > 0 ? std::floor(v / defv) : v;
    case Check: return Compare(v, defv, checkOp) ? 1 : 0;
    default: return v;
  }
}

// The goal: fixed, the next multiple above what was reached, or higher each time.
float Card::GetScaledConditionValue(float prevStats) const {
  MutationConditionDef& condition = *get_ConditionDef();
  auto goal = float(condition.ConditionValue);
  if (goal <= 0) return goal;
  switch (condition.ScaleMode) {
    // For a goal of 10 and 25 reached, floor(2.5) + 1 = 3 gives 30; exactly 30 already gives 40,
    // so the result always lies above prevStats.
    case g_emMutationConditionScaleMode::Divide: return goal * (std::floor(prevStats / goal) + 1);
    // A goal of 10 after two applications becomes 30. StatsUseTimes isn't set back when the
    // effects change, so the goal keeps growing.
    case g_emMutationConditionScaleMode::Lerp: return goal * (float(StatsUseTimes) + 1);
    default: return goal;
  }
}

void Card::AddData(Npc* npc, const Value& key, float v) {
  MutationConditionDef* condition = get_ConditionDef();
  if (activing || !condition) return;  // what its own effect brings about doesn't count
  float worth = ModifyV(v, condition->ValueModifyMode, condition->ValueModifyV, condition->CompareOp);
  if (worth <= 0) return;

  int id = npc ? npc->ID : 0;
  if (!Stats) Stats = make<StatsForCard>();
  // Has to be read before Stats adds the new worth, since both the goal and CrossOnly start from
  // the old value.
  float before = Stats->GetStats(id, key, condition->ValueMode);
  if (!Stats->Stats(id, key, worth, condition->StatsMode)) return;
  // Taken from the old value, or Divide could never be fulfilled: going from 8 to 12 with a goal
  // of 10 passes 10, but counted from 12 the goal would already be 20.
  float goal = GetScaledConditionValue(before);
  // With CrossOnly only the step over the goal acts: for a fixed 10, 8 to 12 does, and 12 to 15
  // doesn't.
  if (Stats->GetStats(id, key, condition->ValueMode) < goal || (condition->CrossOnly >= 1 && before >= goal)) return;

  try {
    const Raised applying(activing);
    ApplyEffect(npc);
  } catch (const std::exception& e) { KLog::Err("Mutation with the condition {0}: {1}", ConditionName, e.what()); }
  // Reached after a failed effect too, so the same stats don't set it off again at once where
  // ClearMode clears them.
  Stats->ClearStats(id, key, condition->ClearMode);
}

Ref<MutationCardStatsProgress::P> Card::MakeP(float value, int npcid) const {
  MutationConditionDef& condition = *get_ConditionDef();
  auto shown = make<MutationCardStatsProgress::P>();
  // Value and need get the same scale: times 100 and divided by 1, 0.5 is shown as 50. GetProgress
  // has ruled out a divisor of 0.
  shown->value = condition.DisplayMultiply * value / condition.DisplayDivide;
  shown->need = condition.DisplayMultiply * GetScaledConditionValue(value) / condition.DisplayDivide;
  shown->npcid = npcid;
  return shown;
}

Ref<MutationCardStatsProgress> Card::GetProgress() const {
  using Mode = g_emMutationNpcStatsGetMode;
  MutationConditionDef* condition = get_ConditionDef();
  // A negative MaxDecimalPlace keeps the progress from being shown at all.
  if (!condition || condition->MaxDecimalPlace < 0 || condition->DisplayDivide == 0) return nullptr;
  auto progress = make<MutationCardStatsProgress>();
  progress->MaxDecimalPlace = condition->MaxDecimalPlace;
  Mode mode = condition->ValueMode;
  // Relies on the order of the enum: modes from All_NpcOnly on yield one number for the whole
  // card, asked for under id 0.
  if (mode >= Mode::All_NpcOnly) {
    progress->globalProgress = MakeP(Stats ? Stats->GetStats(0, "", mode) : 0, 0);
    return progress;
  }
  if (!Stats) return progress;

  auto& each = progress->npcProgress;
  for (auto& [id, own] : Stats->dicNpc) {
    // One_Value measures every key on its own, so each gets its own entry; the other modes have
    // one number for each npc.
    if (mode != Mode::One_Value) {
      each.Add(MakeP(Stats->GetStats(id, "", mode), id));
      continue;
    }
    for (auto& [key, value] : own->dicStatsForIntKey) each.Add(MakeP(value, id));
    for (auto& [key, value] : own->dicStatsForStrKey) each.Add(MakeP(value, id));
  }
  // A single entry for nobody in particular is moved out of the npc list and shown as the card's
  // own.
  if (each.Count() == 1 && each[0]->npcid == 0) progress->globalProgress = std::exchange(each, nullptr)[0];
  return progress;
}

// --- Acting ---

bool Card::mayActFor(Npc* npc) const {
  if (!get_IsCardLive()) return false;
  MutationConditionDef* condition = get_ConditionDef();
  if (npc || !condition || condition->OneOnly <= 0) return true;
  KLog::Err(World::Instance->GameMode == g_emGameMode::Fight
                ? "ApplyEffect On One Npc Only, but No npc! ConditionDefName is {0}"
                : "ApplyEffect On One Npc Only, but No npc! Condition Name is {0}",
            ConditionName);
  return false;
}

void Card::ApplyEffect(Npc* npc) {
  switch (World::Instance->GameMode) {
    case g_emGameMode::Build:
    case g_emGameMode::Create:
    case g_emGameMode::RPG:
    case g_emGameMode::EditorRPG: return;
    case g_emGameMode::Fight:  // the effect is due at home
      if (!mayActFor(npc)) return;
      // Counted at once, so a shallow card with a WorkCount of 2 and a condition takes on two npcs
      // in the fight, and then mayActFor refuses.
      ++UsedTimes;
      ++StatsUseTimes;
      return WaitEffectNpcId.Add(npc ? npc->ID : 0);
    default: return _ApplyEffect(npc);
  }
}

void Card::ApplyWaitEffect() {
  // An npc noted twice is acted on twice. This goes past the check of the game mode in
  // ApplyEffect, so the caller must choose the moment.
  for (int id : WaitEffectNpcId) _ApplyEffect(Npc::byId(id));
  WaitEffectNpcId.Clear();
}

void Card::_ApplyEffect(Npc* npc) {
  // Asked for each npc anew, since an earlier one in the waiting list may have used the card up.
  if (!mayActFor(npc)) return;
  ++UsedTimes;
  ++StatsUseTimes;
  applyAll(npc, EffectNames);
  MutationMgr::Instance->ShowMutationCardEffect(npc, this);
  // Only cards with a condition may change effects: the others undo what EffectNames lists when
  // they leave, and would undo the new effects instead of the old.
  if (get_IsCardLive() && get_Type() == g_emMutationType::Unstable && get_ConditionDef()) RerandomEffect();
}

void Card::RerandomEffect() {
  bool changed = false;
  {
    // A seed of 1000 with UsedTimes at 2 draws from 1002; a seed of 0 leaves the draws unseeded.
    SeededDraws draws(Seed ? std::optional(uint32_t(Seed) + UsedTimes) : std::nullopt);
    changed = drawOtherEffects();
    // Renewed even if the effects stayed, but a card that began without a seed never gets one
    // here.
    if (Seed != 0) Seed = World::RandomRange(321, 35465654, MutationStream);
  }
  if (!changed) return;
  // The new effects start with their full count, so a shallow card can work as often as its new
  // first effect allows.
  UsedTimes = 0;
  MutationMgr::Instance->OnTryShowTriggerUi(this);
}

bool Card::drawOtherEffects() {
  MutationMgr& mutations = *MutationMgr::Instance;
  MutationEffectDef* first = firstOf(EffectNames);
  bool ownLevel = first && !first->LevelInfos.empty();
  // This first draw decides whether the card changes at all. It uses the level of the first effect
  // for both bounds if that has one, and otherwise the card's own range.
  if (!mutations.RandomIfCanRemakeEffect(ownLevel ? first->LevelInfos[0] : MinLevel,
                                         ownLevel ? first->LevelInfos[0] : MaxLevel))
    return false;

  MutationConditionDef& condition = *get_ConditionDef();
  PreEffectNames = EffectNames.copy();
  List<Str> others =
      mutations.RandomEffectByLevel(g_emMutationCardTag::Unstable, get_Extent(), condition.OneOnly > 0, true,
                                    condition.Hard < 1, PreEffectNames.Count(), MinLevel, MaxLevel, PreEffectNames);
  // Without a result EffectNames stays untouched, and the card goes on with its old effects and
  // count.
  if (others.empty()) {
    KLog::Err("SetupMutationDataByTriggerType g_emMutationTriggerType.Haldorn effects.Count <= 0");
    return false;
  }
  EffectNames = others;
  return true;
}

}  // namespace Tolvaran

#include "story/mutations/mutation_card.inc"
