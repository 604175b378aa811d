// Drawing what an offer holds.
#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "game/world.h"
#include "story/enums/mutation_card_tag.h"
#include "story/enums/mutation_extent.h"
#include "story/enums/mutation_trigger_type.h"
#include "story/mutations/mutation_catalog.h"
#include "story/mutations/mutation_mgr.h"
#include "story/mutations/mutation_offers.h"
#include "story/mutations/weighted_draw.h"

namespace Tolvaran {
namespace {

using Defs = List<Ref<MutationPoolDef>>;

// Brings a level into the allowed range, so that the shift in keepLevels and the digits in
// MakeFlag never work on a level outside it.
int withinLevels(int level) { return std::clamp(level, MutationMgr::MIN_LEVEL, MutationMgr::MAX_LEVEL); }

template <class Def>
List<Ref<Def>> ofExtent(const List<Ref<Def>>& pool, g_emMutationExtent extent) {
  // The pool belongs to the catalog and serves later draws too, so the removal is done on a copy.
  List<Ref<Def>> found = pool.copy();
  found.RemoveAll([&](auto& def) { return !def->ExtentWeightDic.ContainsKey(extent); });
  return found;
}

// False if none is left.
template <class Def>
bool keepLevels(List<Ref<Def>>& defs, int minLevel, int maxLevel) {
  int levels = 0;
  // LevelBit has one bit for each level. Levels 2 to 4 make 4 + 8 + 16 = 28, so a def with
  // LevelBit 8 stays and one with LevelBit 2 goes. If the lower end lies above the upper one, the
  // mask is 0 and nothing is left.
  for (int level = withinLevels(minLevel); level <= withinLevels(maxLevel); ++level) levels |= 1 << level;
  defs.RemoveAll([&](auto& def) { return (def->LevelBit & levels) == 0; });
  return !defs.empty();
}

// The last step of each draw here: it drops defs whose DLC is not installed, then draws by the
// weight they have for this extent. The result may therefore be empty even when the callers had
// candidates.
List<Str> drawNames(Defs candidates, g_emMutationExtent extent, int count,
                    const std::function<bool(const Ref<MutationPoolDef>&)>& takes = nullptr) {
  candidates.RemoveAll([](auto& def) { return !def->IsDlcInstalled(); });
  auto weigh = [&](auto& def) { return def->ExtentWeightDic.get(extent); };
  auto names = List<Str>::make();
  for (auto& def : WeightMultiRandom(candidates, count, weigh, takes)) names.Add(def->Name);
  return names;
}

bool drawParts(MutationMgr& mutations, MutationData& offer, g_emMutationExtent extent, const MutationTypeDef& type) {
  const int low = offer.MinLevel, high = offer.MaxLevel;
  bool oneOnly = false, anyHard = false;
  if (type.ConditionNum >= 1) {
    // Decided once for the whole offer: it picks the kind of condition and also tells the effect
    // draw below whether effects for one NPC may come in.
    oneOnly = World::RandomRate(type.OneOnlyRate, MutationStream);
    offer.Conditions = mutations.RandomConditionByLevel(extent, oneOnly, type.ConditionNum, low, high);
    if (offer.Conditions.empty()) {
      KLog::Err("RandomConditionByLevel Extent:{0} Level[{1},{2}]. NoResult!", extent, low, high);
      return false;
    }
    // If one of the conditions is hard, the effects may all be hard as well. Otherwise, or if the
    // type has no conditions, each group of effects must include a normal one.
    for (auto& name : offer.Conditions) anyHard |= MutationCatalog::conditions.GetDef(name)->Hard > 0;
  }
  for (auto& wanted : type.Effect) {
    auto group = make<MutationData::TagEffect>();
    group->Tag = wanted->Tag;
    group->Effects =
        mutations.RandomEffectByLevel(wanted->Tag, extent, oneOnly, true, !anyHard, wanted->Count, low, high);
    // One group without a result drops the whole offer, so an offer that leaves here has every
    // group its type asks for.
    if (group->Effects.empty()) {
      KLog::Err("RandomEffectByLevel Tag:{0} Extent:{1} Level[{2},{3}]. NoResult!", wanted->Tag, extent, low, high);
      return false;
    }
    offer.lstEffects.Add(group);
  }
  return true;
}

}  // namespace

// Draws a whole offer, or gives null if some part of it cannot be filled. OnPrepareSecondPhaseData
// seeds the stream before the call, so the order of the draws in here is part of the result: one
// more draw, or one moved, changes what the same seed brings.
Ref<MutationData> MutationMgr::RandomMutationData(g_emMutationTriggerType triggerType, const Str& extentDefName,
                                                  const Str& typeDefName) {
  auto offer = make<MutationData>();
  offer->TriggerTypes.Add(triggerType);
  offer->Extent = extentDefName;
  offer->Type = typeDefName;
  offer->Seed = World::RandomRange(1231, 546546341, MutationStream);
  g_emMutationExtent extent = GetMutationExtentEnumByName(extentDefName);
  MutationTypeDef* type = MutationCatalog::types.GetDef(typeDefName);
  if (!type) {
    KLog::Err("An offer of the unknown mutation type {0} is dropped", typeDefName);
    return nullptr;
  }

  // An offer of constant cards ends here either way. It gets no level and no conditions or effects
  // of its own.
  if (type->UseConstant >= 1) {
    offer->ConstantCards = RandomConstantCards(extent, type->ConstantNum);
    if (!offer->ConstantCards.empty()) return offer;
    KLog::Err("Random ConstrantCard Extent:{0} Num:{1}. NoResult!", extent, type->ConstantNum);
    return nullptr;
  }

  if (Rule->NoSelect > 0) offer->TriggerTypes.Add(g_emMutationTriggerType::TaiXuan);
  int level = offer->MinLevel = offer->MaxLevel = DetermineMutationLevel(type);
  // With level 3 and a reach of 1, the offer draws from levels 2 to 4, cut off at MIN_LEVEL and
  // MAX_LEVEL. Without a reach both ends stay at the level drawn.
  if (int reach = Rule->ExpandRandomRange; reach >= 1) {
    offer->TriggerTypes.Add(g_emMutationTriggerType::TaiJi);
    offer->MinLevel = std::max(level - reach, MIN_LEVEL);
    offer->MaxLevel = std::min(level + reach, MAX_LEVEL);
    KLog::Dbg("ExpandRandomRange {0}=>[{1}, {2}]", level, offer->MinLevel, offer->MaxLevel);
  }
  return drawParts(*this, *offer, extent, *type) ? offer : nullptr;
}

int MutationMgr::DetermineMutationLevel(MutationTypeDef* typeDef) const {
  auto chosen = WeightRander::Random(
      typeDef->lstWeights, WeightRander::all, 0, [](auto& level) { return level->Weight; }, MutationStream);
  // If nothing could be drawn from the weights, the lowest level is used.
  return chosen ? chosen->Level : MIN_LEVEL;
}

// Packs a range of levels into one number: 2 and 4, if both are allowed, give 24, while 3 and 3
// give just 3.
int MutationMgr::MakeFlag(int minlevel, int maxlevel) {
  int low = withinLevels(minlevel), high = withinLevels(maxlevel);
  return low == high ? low : 10 * low + high;
}

List<Str> MutationMgr::RandomConditionByLevel(g_emMutationExtent extent, bool oneOnly, int count, int minLevel,
                                              int maxLevel) {
  auto pool = ofExtent(MutationCatalog::conditionPool, extent);
  if (pool.empty()) return nullptr;
  if (!keepLevels(pool, minLevel, maxLevel)) {
    KLog::Err(TFMgr::Get("程度：{0} MinLevel:{1} MaxLevel:{2} 未找到任何满足条件的条件"), extent, minLevel, maxLevel);
    return nullptr;
  }
  Defs candidates;
  // The match is strict both ways: with oneOnly set, general conditions are left out too.
  // RandomEffectByLevel differs, as its flag only lets effects for one NPC in beside the general
  // ones.
  for (auto& def : pool)
    if ((def->OneOnly > 0) == oneOnly) candidates.Add(def);
  return drawNames(candidates, extent, count);
}

List<Str> MutationMgr::RandomEffectByLevel(g_emMutationCardTag tag, g_emMutationExtent extent, bool allowEffectForOne,
                                           bool allowHard, bool mustHasNormal, int count, int minLevel, int maxLevel,
                                           const List<Str>& exclude) {
  auto pool = ofExtent(MutationCatalog::effectPool, extent);
  pool.RemoveAll([&](auto& def) { return def->Tag != tag; });
  if (pool.empty()) return nullptr;
  if (!keepLevels(pool, minLevel, maxLevel)) {
    KLog::Err(TFMgr::Get("Tag:{0} 程度{1} MinLevel:{2} MaxLevel:{3} 未找到任何满足条件的效果"), tag, extent, minLevel,
              maxLevel);
    return nullptr;
  }
  pool.RemoveAll([&](auto& def) {
    return (def->Hard >= 1 && !allowHard) || (def->OneOnly > 0 && !allowEffectForOne) || exclude.Contains(def->Name);
  });
  // Puts normal effects before hard ones, and within each half those for one NPC before the
  // general ones.
  auto rank = [](auto& def) { return std::pair(def->Hard >= 1, def->OneOnly <= 0); };
  pool.Sort([&](auto& a, auto& b) { return rank(a) < rank(b); });
  Defs candidates(pool.begin(), pool.end());
  if (!mustHasNormal) return drawNames(candidates, extent, count);

  // The last place is kept for a normal effect until there is one.
  int places = count;
  bool hasNormal = false;
  // With three places, two hard effects may be taken, which brings places to 1. Further hard ones
  // are then refused until a normal one comes, and after that hardness no longer matters. A
  // refused effect uses up no place, and with a single place only a normal effect fits.
  return drawNames(candidates, extent, count, [&](const Ref<MutationPoolDef>& def) {
    hasNormal |= as<MutationEffectDef>(def)->Hard < 1;
    if (places <= 1 && !hasNormal) return false;
    --places;
    return true;
  });
}

List<Str> MutationMgr::RandomConstantCards(g_emMutationExtent extent, int count) {
  Defs candidates;
  for (auto& def : MutationCatalog::constantCardPool.get(extent))
    if (!IsSelectOrWaitSelectConstantCard(def->Name)) candidates.Add(def);
  return drawNames(candidates, extent, count);
}

bool MutationMgr::RandomIfCanRemakeEffect(int minlevel, int maxlevel) const {
  if (!Rule->RerandomEffect) return false;
  float chance = 0;
  // The best rate among the levels decides, not their sum: rates of 0.1, 0.3 and 0.2 give one roll
  // at 0.3.
  for (int level = minlevel; level <= std::min(maxlevel, MAX_LEVEL); ++level)
    chance = std::max(chance, Rule->RerandomEffect->GetRate(level));
  return World::RandomRate(chance, MutationStream);
}

}  // namespace Tolvaran
