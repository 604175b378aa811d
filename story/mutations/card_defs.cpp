/*
 * Turns the text fields of mutation cards into sets, weights and level masks, and tells whether
 * the packs they need are there. Parse has to run before DlcSet, ExtentWeightDic or the levels are
 * read, and a derived Parse calls its parent's first. Effect entries read their own packs when
 * first asked.
 */
#include "story/mutations/card_defs.h"

#include "core/text/string_util.h"
#include "defs/dl_control.h"
#include "defs/equip_data.h"
#include "defs/thing_aspects.h"
#include "game/enums/dlc.h"
#include "game/game_ult.h"
#include "story/enums/condition_type.h"
#include "story/enums/mutation_card_tag.h"
#include "story/enums/mutation_effect_kind.h"
#include "story/enums/mutation_extent.h"

namespace Tolvaran {
namespace {

// All packs must be installed; an empty set asks for none and gives true.
bool allEnabled(const Set<DLC>& packs, const Fn<bool(DLC)>& isClosed) {
  for (DLC pack : packs)
    if (!DLControl::IsDlcInstalled(pack, isClosed)) return false;
  return true;
}

}  // namespace

// Makes new tables: those inherited are the parent's own.
void MutationPoolDef::Parse() {
  DlcSet = GameUlt::SplitString2Enum<DLC>(DlcInfo);
  ExtentWeightDic = nullptr;
  if (Weight.empty()) return;
  ExtentWeightDic = Dict<g_emMutationExtent, int>::make();
  for (int extent = 0; int weight : KStringUtl::SplitArray<int>(Weight, ",")) {
    // Counts before the check, so a zero still takes up its place: "5,0,3" gives extent 1 the
    // weight 5 and extent 3 the weight 3.
    ++extent;
    if (weight > 0) ExtentWeightDic[g_emMutationExtent(extent)] = weight;
  }
}

bool MutationPoolDef::IsDlcInstalled(const Fn<bool(DLC)>& isClosed) { return allEnabled(DlcSet, isClosed); }

void MutationPartDef::Parse() {
  MutationPoolDef::Parse();
  LevelInfos = nullptr;
  LevelBit = 0;
  for (int level : KStringUtl::SplitArray<int>(Level, ",")) {
    if (level <= 0) continue;
    LevelInfos.Add(level);
    // Levels 1 and 3 give 2 + 8 = 10. Level 33 shares its bit with level 1, so only LevelInfos
    // tells them apart.
    LevelBit |= int(1u << level % 32);
  }
}

void MutationConditionDef::Parse() {
  MutationPartDef::Parse();
  if (NpcRankChecker) NpcRankChecker->Parse();
}

Set<DLC> MutationEffectInfo::get_DlcSet() {
  // Read once and kept; a later change of DlcInfo isn't noticed while packs_ is set.
  if (!packs_) packs_ = GameUlt::SplitString2Enum<DLC>(DlcInfo);
  return packs_;
}

bool MutationEffectInfo::IsDlcInstalled(const Fn<bool(DLC)>& isClosed) { return allEnabled(get_DlcSet(), isClosed); }

Str MutationEffectInfo::ToString() const {
  std::string text = formatText("ParamInfos Kind: {0}", Kind);
  for (int i = 1; const Str& value : {sParam1, sParam2, sParam3, sParam4, sParam5}) {
    if (!value.empty()) text += formatText("\nsParam{0}: {1}", i, value);
    // Counts skipped values too, so that the number printed matches the member: if only sParam2 is
    // set, the line says sParam2.
    ++i;
  }
  for (int i = 1; int value : {nParam1, nParam2, nParam3, nParam4, nParam5}) {
    if (value != 0) text += formatText("\nnParam{0}: {1}", i, value);
    ++i;
  }
  for (int i = 1; float value : {fParam1, fParam2, fParam3, fParam4, fParam5}) {
    if (value != 0) text += formatText("\nfParam{0}: {1}", i, value);
    ++i;
  }
  if (!SpecialAbilities.empty()) text += formatText("\nSpecialAbilities.Count: {0}", SpecialAbilities.Count());
  if (!Drops.empty()) text += formatText("\nDrops.Count: {0}", Drops.Count());
  return text;
}

bool MutationEffectDef::IsDlcInstalled(const Fn<bool(DLC)>& isClosed) {
  if (!MutationPartDef::IsDlcInstalled(isClosed)) return false;
  // The definition needs all its own packs, but one usable effect is enough. Without effects, its
  // own packs decide.
  return Effects.empty() || Effects.Find([&](auto& entry) { return entry->IsDlcInstalled(isClosed); });
}

bool MutationEffectDef::has(g_emMutationEffectKind kind) const {
  // Looks at the kind alone, so an effect whose pack isn't installed counts as well.
  return Effects.Find([&](auto& entry) { return entry->Kind == kind; });
}

}  // namespace Tolvaran

#include "story/mutations/card_defs.inc"
