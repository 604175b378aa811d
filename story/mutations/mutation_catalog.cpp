/*
 * Loads the definitions of mutations and derives from them what the game looks up and draws from.
 * load fills the tables first, then builds the triggers by type, the extents by depth and the
 * random pools, and at last logs names that lead nowhere. It has to run before the lookups by name
 * give anything, and does nothing when called again unless the settings are to be reloaded.
 */
#include "story/mutations/mutation_catalog.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/object/class.h"
#include "game/game_watch.h"
#include "story/enums/mutation_effect_kind.h"
#include "story/enums/mutation_extent.h"
#include "story/enums/mutation_type.h"
#include "story/mutations/mutation_mgr.h"

namespace Tolvaran {
namespace {

using Catalog = MutationCatalog;

// Set only at the end of load, so a load broken off by an exception is done again at the next
// call.
bool catalogLoaded = false;

// Each completed from its parents.
template <class Def>
List<Ref<Def>> allOf(const Catalog::Table<Def>& table) {
  List<Ref<Def>> all;
  for (auto& [name, def] : table.ForEachKey()) all.Add(table.GetDef(name));
  return all;
}

bool hasWeights(const MutationPoolDef& def) {
  // A definition without weights is logged and kept out of its pool, but can still be found by
  // name.
  if (!def.ExtentWeightDic)
    KLog::Err("Def[{0}] {1} Weight is [{2}]", def.getClass()->shortName(), def.Name, def.Weight);
  return bool(def.ExtentWeightDic);
}

template <class Def>
List<Ref<Def>> poolOf(const Catalog::Table<Def>& table) {
  // One bit for each permitted level. If the levels ran from 1 to 3, this would be 16 - 2 = 14,
  // the bits 1, 2 and 3.
  constexpr int AllLevels = (2 << MutationMgr::MAX_LEVEL) - (1 << MutationMgr::MIN_LEVEL);
  List<Ref<Def>> pool;
  for (auto& def : allOf(table)) {
    // A single level outside the range rules the definition out: with the levels 1 to 3, a
    // LevelBit of 18 has bit 4 set and fails.
    bool hasLevels = def->LevelBit != 0 && (def->LevelBit & ~AllLevels) == 0;
    // hasWeights comes last because it logs; definitions that aren't drawn anyway cause no
    // message.
    if (def->NotRandom < 1 && hasLevels && hasWeights(*def)) pool.Add(def);
  }
  return pool;
}

void nameTriggers() {
  Catalog::triggerByType.Clear();
  // The first definition of a type wins here, until the offered ones take its place below.
  for (auto& def : allOf(Catalog::triggers))
    if (!Catalog::triggerByType.ContainsKey(def->Type)) Catalog::triggerByType[def->Type] = def;
  MutationUISelectorDef* offered = MutationCatalog::offeredTriggers();
  if (!offered) return;
  for (auto& names : {offered->Basic, offered->Advance}) {
    for (auto& name : names) {
      MutationTriggerDef* def = Catalog::triggers.GetDef(name);
      // Replaces the trigger for types already listed and adds no new type. If several names cover
      // the same type, the last wins, so Advance goes before Basic.
      for (auto& [type, shown] : Catalog::triggerByType)
        if (def && def->Trigger && def->Trigger->has(type)) shown = def;
    }
  }
}

// A shallow card ends when it has worked so many times, and only a few effects tell when they have.
void poolConstantCards() {
  // Emptied first, as cards are only added below and a reload would otherwise list them twice.
  Catalog::constantCardPool = nullptr;
  for (auto& card : allOf(Catalog::constantCards)) {
    if (card->NotRandom >= 1 || !hasWeights(*card)) continue;
    for (auto& [extent, weight] : card->ExtentWeightDic) {
      // Decided for each extent separately: a card refused for the shallow pool still gets into
      // those of its other extents.
      if (extent != g_emMutationExtent::Shallow || Catalog::hasAnyOf(Catalog::countedKinds(), card->Effects)) {
        Catalog::constantCardPool[extent].Add(card);
        continue;
      }
      KLog::Err(
          "{0}: {1}", card->Name,
          TFMgr::Get("浅层恒定卡牌配置错误,请检查其效果配置,只有包含LinQiSurge,AncientStoneChest,RefineMustSuccess"
                     "这几项特殊效果的卡牌才能进浅层随机池!"));
    }
  }
}

template <class Def>
void expect(const Catalog::Table<Def>& table, const Str& name, const char* folder, const NameDefBase& user) {
  // An empty name is allowed and means that nothing is set.
  if (name.empty() || table.ForEachKey().ContainsKey(name)) return;
  KLog::Err("Settings/Mutation/{0}{1}: {2} names the unknown {3} {4}", folder,
            user.FromMod.empty() ? Str() : " of " + user.FromMod, user.Name, Def::classInfo()->shortName(), name);
}

// Goes through each part of the rule that holds an extent, as any of them may be null. A new part
// with an extent needs a check here, or its misspelt names go unreported.
void checkExtentsOf(const MutationTriggerDef& trigger) {
  auto check = [&](MutationExtentRandom* random) {
    if (!random) return;
    expect(Catalog::extents, random->TypeDef, "MutationTrigger", trigger);
    for (auto& entry : random->lstWTypes) expect(Catalog::extents, entry->type, "MutationTrigger", trigger);
  };
  TriggerRule* rule = trigger.Trigger;
  if (!rule) return;
  if (rule->StartGame) check(rule->StartGame->Extent);
  if (rule->Time)
    for (auto& day : rule->Time->Days) check(day->Extent);
  if (rule->School)
    for (auto& score : rule->School->Score) check(score->Extent);
  if (rule->StageLevelChange)
    for (auto& change : rule->StageLevelChange->LevelChangeInfos) check(change->Extent);
}

// In play a misspelt name would only make an offer stay away, or a card do nothing.
void reportUnknownNames() {
  // Only logs and changes nothing. It needs all tables loaded, since the names lead from one table
  // into another.
  for (auto& trigger : allOf(Catalog::triggers)) checkExtentsOf(*trigger);
  for (auto& extent : allOf(Catalog::extents))
    for (auto& rule : extent->WeightCorrectRuleInfo) expect(Catalog::types, rule->Type, "MutationExtent", *extent);
  for (auto& card : allOf(Catalog::constantCards)) {
    expect(Catalog::conditions, card->Condition, "MutationConstantCard", *card);
    for (auto& names : {card->Effects, card->CoverEffects})
      for (auto& name : names) expect(Catalog::effects, name, "MutationConstantCard", *card);
  }
  for (auto& selector : allOf(Catalog::selectors))
    for (auto& names : {selector->Basic, selector->Advance})
      for (auto& name : names) expect(Catalog::triggers, name, "UI", *selector);
}

}  // namespace

// While ReloadSettings is on, each call of load reads everything again.
bool MutationCatalog::needsLoading() { return !catalogLoaded || GameWatch::Instance()->ReloadSettings; }

void MutationCatalog::load() {
  if (!needsLoading()) return;
  triggers.LoadDef("Settings/Mutation/MutationTrigger");
  types.LoadDef("Settings/Mutation/MutationType");
  conditions.LoadDef("Settings/Mutation/MutationCondition");
  effects.LoadDef("Settings/Mutation/MutationEffect");
  extents.LoadDef("Settings/Mutation/MutationExtent");
  constantCards.LoadDef("Settings/Mutation/MutationConstantCard");
  selectors.LoadDef("Settings/Mutation/UI");

  // Needs the selectors as well as the triggers, so it can't move up among the loading.
  nameTriggers();
  extentByDepth.Clear();
  // Of two extents with the same depth the later one stays, unlike the triggers, where the first
  // does.
  for (auto& def : allOf(extents)) extentByDepth[def->Extent] = def;
  effectPool = poolOf(effects);
  conditionPool = poolOf(conditions);
  // Looks into the effects for the counted kinds, so it has to follow their loading.
  poolConstantCards();
  reportUnknownNames();
  catalogLoaded = true;
}

g_emMutationExtent MutationCatalog::extentNamed(const Str& name) {
  MutationExtentDef* def = extents.GetDef(name);
  // A card with an unknown extent gets None: it isn't shallow, and its use is not limited.
  return def ? def->Extent : g_emMutationExtent::None;
}

g_emMutationType MutationCatalog::typeNamed(const Str& name) {
  MutationTypeDef* def = types.GetDef(name);
  // With None a card isn't unstable, so it keeps its effects.
  return def ? def->Type : g_emMutationType::None;
}

// A mod replaces the game's own by this name.
MutationUISelectorDef* MutationCatalog::offeredTriggers() { return selectors.GetDef("_Override"); }

List<g_emMutationEffectKind> MutationCatalog::countedKinds() {
  using enum g_emMutationEffectKind;
  // A kind added here lets constant cards with it into the shallow pool. Its rule must then raise
  // EffectWorkCount, or a card without a condition would never be used up.
  return {LinQiSurge, AncientStoneChest, RefineMustSuccess};
}

// One effect with one of the kinds is enough; unknown names are passed over.
bool MutationCatalog::hasAnyOf(const List<g_emMutationEffectKind>& kinds, const List<Str>& effectNames) {
  for (auto& name : effectNames)
    for (auto kind : kinds)
      if (MutationEffectDef* def = effects.GetDef(name); def && def->has(kind)) return true;
  return false;
}

}  // namespace Tolvaran

#include "story/mutations/mutation_catalog.inc"
