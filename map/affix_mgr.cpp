/*
 * Sums the effects of the chosen affixes by type and turns elapsed days into monster levels.
 * SetAffix looks names up in Defs, so InitConfig has to load those first; it rebuilds
 * affixEffects, which GetEffectValue reads. OnStep compares new levels with the stored ones and
 * shows a single tip however many rose.
 */
#include "map/affix_mgr.h"

#include "assets/tf_mgr.h"
#include "defs/defs_base.h"
#include "defs/defs_loader.h"
#include "game/runtime_var.h"
#include "map/enums/effect_affix_type.h"
#include "map/running.h"
#include "save/miscellaneous_save_mgr.h"
#include "story/mutations/effects.h"

namespace Tolvaran {

constexpr int MostLevel = 20;

void AffixMgr::InitConfig() {
  if (Defs && !GameWatch::Instance()->ReloadSettings) return;
  DefsLoader::LoadXmlInheritDefs<DefsBase<SeasonEffectAffixDef>>("Settings/SeasonAffix", Defs);
}

// What was chosen in the menu holds for the game that begins.
void AffixMgr::Init() {
  // Taken before LoopManager::Init, because Instance may be this object afterwards. SetAffix works
  // out the sums again from the names.
  Ref<AffixMgr> before = Instance;
  LoopManager::Init();
  if (before && before != this) SetAffix(before->CurSaveAffix);
}

void AffixMgr::SetAffix(const List<Str>& affixs) {
  CurSaveAffix = affixs;
  affixEffects = Dict<Str, float>::make();
  for (const Str& name : affixs) {
    SeasonEffectAffixDef* def = GetAffixDef(name);
    if (!def) continue;
    for (auto& effect : def->Effects) affixEffects[effect->Type] += effect->Value;
  }
}

float AffixMgr::GetEffectValue(g_emEffectAffixType type) const {
  static const EnumInfo* names = findEnum("g_emEffectAffixType");
  return GameWatch::get_InGame() && CurSaveAffix ? affixEffects.get(Str(names->nameOf(int(type)))) : 0;
}

void AffixMgr::GetAnimalToMonsterRateAndLevel(float baseRate, int interval, float addRate, int startDay,
                                              Out<float> toMonsterRate, Out<int> level) const {
  int days = World::Instance->DayCount - startDay;
  // Whole intervals count: with interval 5, addRate 0.05, baseRate 0.1 and 12 days gone, reached
  // is 2, the rate 0.2 and the level 2. MostLevel caps the level alone.
  int reached = interval >= 1 && days >= 1 ? days / interval : 0;
  toMonsterRate = std::min(reached * addRate + baseRate, 1.f);
  level = std::min(reached, MostLevel);
}

void AffixMgr::OnStep(float) {
  if (!GameWatch::get_InGame() || !World::Instance) return;
  bool rises = UpdateMiscellaneousSaveMgrMonsterLevelCheck();
  // |= runs the check for each effect even after a rise was found; || would leave later ones with
  // an old LastMonsterLevel.
  for (auto& [id, effect] : RuntimeVar::get_Var()->AnimalToMonster) rises |= UpdateAnimalToMonsterEffectCheck(effect);
  if (rises) Stage::Get().ShowTip(TFMgr::Get("随着时间推移，化妖天灾的影响越来越深了……"));
}

// The player is told when the level of monsters that animals turn into rises.
bool AffixMgr::UpdateMiscellaneousSaveMgrMonsterLevelCheck() {
  int days = int(GetEffectValue(g_emEffectAffixType::AnimalToMonsterAdditionIntervalDay));
  if (days < 1 || !MiscellaneousSaveMgr::Instance) return false;
  // The old level is read before SetInt overwrites it. On day 31 with 10 days a level, 3 replaces
  // 2 and gives true; the next step gives false.
  int level = World::Instance->DayCount / days, before = MiscellaneousSaveMgr::Instance->GetInt("AnimalToMonsterLevel");
  MiscellaneousSaveMgr::Instance->DataFactory->SetInt("AnimalToMonsterLevel", level);
  return before < level;
}

// The same for a mutation, whose first rise goes without a word.
bool AffixMgr::UpdateAnimalToMonsterEffectCheck(Effect_AnimalToMonster* effect) {
  int days = World::Instance->DayCount - effect->StartDay;
  if (effect->Interval <= 0 || days <= 0) return false;
  int before = std::exchange(effect->LastMonsterLevel, days / effect->Interval);
  return before > 0 && before < effect->LastMonsterLevel;
}

}  // namespace Tolvaran

#include "map/affix_mgr.inc"
