// A mod may change, after a city was built, what its buildings and guardians give, or take them away. What they gave is
// taken back by the definitions of that time, which the save has.
#include "core/json/json.h"
#include "npc/npc.h"
#include "practice/enums/god_city_building_effect.h"
#include "practice/gods/god_guard_def.h"
#include "practice/gods/god_practice.h"
#include "practice/practice_mgr.h"
#include "save/records/sl_god_city_defs.h"
#include "story/modifiers/modifier_def.h"
#include "story/modifiers/modifier_mgr.h"
#include "world/outer/outspread_mgr.h"

namespace Tolvaran {

namespace {

std::string giftsOf(const Object& def) { return toJson(&def); }
std::string giftsOf(const ModifierDef& def) { return ModifierMgr::deedsOf(def); }  // the texts follow the language

// Also gives the former ones their names, which the save has only as keys: call it for all.
template <class Def, class Find>
bool anyGivesOther(const Dict<Str, Ref<Def>>& former, const Dict<Str, Ref<Def>>& known, Find find) {
  bool any = false;
  for (auto& [name, def] : former) {
    def->Name = name;
    def->_Init = true;
    any |= known.ContainsKey(name) && giftsOf(*find(name)) != giftsOf(*def);
  }
  return any;
}

template <class Def>
void dropKnown(Dict<Str, Ref<Def>>& former, const Dict<Str, Ref<Def>>& known) {
  for (auto& name : former.Keys().copy())
    if (known.ContainsKey(name)) former.Remove(name);
}

}  // namespace

GodCityBuildingDef& GodPractice::defOf(const GCityBuilding& building) const {
  GodCityBuildingDef* former = former_ ? former_->Buildings.get(building.name).get() : nullptr;
  return former ? *former : *PracticeMgr::Instance->GetGodCityBuildingDef(building.name);
}

GodGuardDef& GodPractice::defOf(const GCityGuardData& guardian) const {
  GodGuardDef* former = former_ ? former_->Guards.get(guardian.cname).get() : nullptr;
  return former ? *former : *PracticeMgr::Instance->GetGodGuardDef(guardian.cname);
}

ModifierDef* GodPractice::modifierOf(const Str& name) const {
  if (name.empty()) return nullptr;
  ModifierDef* former = former_ ? former_->Modifiers.get(name).get() : nullptr;
  return former ? former : ModifierMgr::Instance->GetDef(name);
}

Ref<SL_GodCityDefs> GodPractice::get_Defs() const {
  if (Buildings.Count() == 0) return nullptr;
  auto defs = make<SL_GodCityDefs>();
  const auto note = [&](const Str& modifier) {
    const bool isThere =
        ModifierMgr::m_mapModifierDefs.ContainsKey(modifier) || (former_ && former_->Modifiers.ContainsKey(modifier));
    if (isThere) defs->Modifiers[modifier] = modifierOf(modifier);
  };
  for (auto& [id, building] : Buildings) {
    GodCityBuildingDef& def = defOf(*building);
    if (def.Name != building->name) continue;  // ruins in an older save
    defs->Buildings[building->name] = &def;
    note(def.Modifier);
    if (auto level = def.levelAt(building->level))
      for (auto& effect : level->Effects)
        if (effect->Type == g_emGodCityBuildingEffect::Modifier) note(effect->sParam1);
    GCityGuardData* guardian = GetGuardData(building->nParam);
    if (!guardian || defOf(*guardian).Name != guardian->cname) continue;
    defs->Guards[guardian->cname] = &defOf(*guardian);
    note(defOf(*guardian).Modifier);
  }
  return defs;
}

void GodPractice::giveAll(bool unapply) {
  for (auto& [id, building] : Buildings) {
    applyOwnModifier(defOf(*building), unapply ? -1.f : 1.f);
    if (building->close == GCityBuilding::Open) applyLevel(*building, building->level, unapply);
  }
}

// What is known gives what it says now; the rest goes on as it was.
void GodPractice::AfterLoad() {
  if (!former_) return;
  PracticeMgr& defs = *PracticeMgr::Instance;
  const auto& buildings = defs.s_mapGodCityBuildingDefs;
  const auto& guards = defs.sMapGodGuardDefs;
  const auto& modifiers = ModifierMgr::m_mapModifierDefs;
  bool isOther = anyGivesOther(former_->Buildings, buildings, [&](auto& n) { return defs.GetGodCityBuildingDef(n); });
  isOther |= anyGivesOther(former_->Guards, guards, [&](auto& n) { return defs.GetGodGuardDef(n); });
  isOther |= anyGivesOther(former_->Modifiers, modifiers, [](auto& n) { return ModifierMgr::Instance->GetDef(n); });
  if (isOther) {
    giveAll(true);
    for (auto& [id, shrine] : Buildings)  // those of two of a kind keep each other's arts
      if (GCityGuardData* guardian = shrine->close == GCityBuilding::Open ? GetGuardData(shrine->nParam) : nullptr)
        lendArts(defOf(*guardian), true);
  }
  dropKnown(former_->Buildings, buildings);
  dropKnown(former_->Guards, guards);
  dropKnown(former_->Modifiers, modifiers);
  if (!isOther) return;
  giveAll(false);
  OutspreadMgr::Instance->NpcFaithCountChange(me, StatueCount);  // with fewer statues, fewer regions have this god
}

}  // namespace Tolvaran
