// The buildings of a god's city and what they grant. Whatever a level grants is taken back exactly once.
#include "core/log/log.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/equip_data.h"
#include "fight/fabao_data.h"
#include "game/enums/event.h"
#include "map/running.h"
#include "npc/npc.h"
#include "practice/enums/god_city_building_effect.h"
#include "practice/gods/god_practice.h"
#include "story/enums/achievement_count_kind.h"
#include "story/modifiers/modifier_def.h"
#include "story/progress/achievement_mgr.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "world/outer/outspread_mgr.h"

namespace Tolvaran {

using Effect = g_emGodCityBuildingEffect;

// Root names the building's first cell, so each covered cell yields the same list. It is null when
// there is no god, no root or no such building.
List<int> GCityCell::GetBuildingObs(Npc* me) const {
  GodPractice* god = GodPractice::of(me);
  GCityBuilding* building = god && Root != 0 ? god->GetBuilding(BuildingID) : nullptr;
  return building ? GodPractice::GetNearlyCellIDs(Root, god->defOf(*building).Size) : nullptr;
}

Ref<GCityBuilding> GodPractice::CreateBuilding(const Str& name) {
  auto building = make<GCityBuilding>();
  building->id = ++MID;
  building->name = name;
  return building;
}

// Returns null and spends nothing when CheckBuildAble refuses. The cells and the dictionary come
// first, then the price, then two separate grants: the building's own modifier, and what level 0
// gives.
GCityBuilding* GodPractice::AddBuilding(const Str& name, int id) {
  List<List<int>> unasked;
  if (!CheckBuildAble(name, id, unasked)) return nullptr;
  const Ref<GCityBuilding> building = CreateBuilding(name);
  building->root = id;
  for (int covered : GetNearlyCellIDs(id, defOf(*building).Size)) {
    GetCell(covered)->BuildingID = building->id;
    GetCell(covered)->Root = id;
  }
  Buildings[building->id] = building;
  DoCost(name, 0);
  applyOwnModifier(defOf(*building), 1);
  EffectBuilding(building, 0, true);
  DoGuardEffect();
  return building;
}

// The id is a cell's, and only the building's first cell is accepted; for its other cells nothing
// happens.
void GodPractice::RemoveBuilding(int id) {
  GCityCell* first = CityCells.get(id);
  const Ref<GCityBuilding> building = first && first->Root == id ? GetBuilding(first->BuildingID) : nullptr;
  if (!building) return;
  // Taken out before its gifts go back, so ApplyLevelEffect no longer finds it standing and
  // reports the lower statue count at once. The Ref above keeps the object alive meanwhile.
  Buildings.Remove(building->id);
  for (auto& [place, cell] : CityCells)  // its definition may have had another size when it was built
    if (cell->BuildingID == building->id) cell->BuildingID = cell->Root = 0;
  // The own modifier stays while a building is closed, so it goes back in either case; a closed
  // one has already returned its level.
  applyOwnModifier(defOf(*building), -1);
  if (building->close == GCityBuilding::Open) UnEffectBuilding(building, building->level);
  if (GCityGuardData* guardian = GetGuardData(building->nParam)) {
    guardian->used = 0;
    told(g_emEvent::GodPracticeGuardChanged);
  }
  DoGuardEffect();
}

// Passing the id of every cell removes each building once, at its first cell. RemoveBuilding
// alters the cells but neither adds nor drops keys.
void GodPractice::RemoveAllBuilding() {
  for (int id : CityCells.Keys()) RemoveBuilding(id);
}

// A closed building gets only the bill and the new number; the new level is granted when it
// reopens.
void GodPractice::BuildingLevelUp(GCityBuilding* b) {
  const int next = b->level + 1;
  if (Str why; !CheckLevelData(b->name, next, why)) return;
  DoCost(b->name, next);
  if (b->close == GCityBuilding::Open) EffectBuilding(b, next, true);
  b->level = next;
  DoGuardEffect();
}

// Toggles: closeflag matters only when closing, and is raised to at least Stopped. The state
// changes before applyLevel, because the search for another shrine of the kind and the statue
// count both read it.
void GodPractice::CloseOrOpenBuilding(GCityBuilding* b, int closeflag) {
  const bool closes = b->close == GCityBuilding::Open;
  b->close = closes ? std::max(closeflag, GCityBuilding::Stopped) : GCityBuilding::Open;
  applyLevel(*b, b->level, closes);
  DoGuardEffect();
}

// A modifier with a MaxStack is refused both when giving and when taking, so the two stay even.
void GodPractice::applyOwnModifier(const GodCityBuildingDef& def, float scale) const {
  ModifierDef* modifier = modifierOf(def.Modifier);
  if (!modifier) return;
  if (modifier->MaxStack >= 1) return KLog::Err("EffectBuilding Modifier MaxStack Not 0! {0}", def.Name);
  lend(def.Modifier, scale);
}

void GodPractice::EffectBuilding(GCityBuilding* b, int level, bool cleanPre) {
  if (level > 0 && cleanPre) UnEffectBuilding(b, level - 1);
  applyLevel(*b, level, false);
}

void GodPractice::applyLevel(GCityBuilding& b, int level, bool unapply) {
  if (auto data = defOf(b).levelAt(level)) {
    CostPopulation += unapply ? -data->Population : data->Population;
    // Ties an ability to building and level, as in 7_2 for building 7 at level 2, so that taking
    // back finds what was given.
    const Str flag = formatText("{0}_{1}", b.id, level);
    for (auto& effect : data->Effects) ApplyLevelEffect(&b, effect, flag, unapply, level);
  }
  // A level with GodGuardScale lends the guardian through that effect; doing both would lend it
  // twice.
  if (!defOf(b).GetEffectData(level, Effect::GodGuardScale)) lendGuardian(b, level, unapply);
  if (std::exchange(NeedUpdateFabao, false)) UpdateGodFabaoData();
}

void GodPractice::ApplyLevelEffect(GCityBuilding* bd, GodCityBuildingDef::EffectData* effect, const Str& flag,
                                   bool unapply, int level) {
  if (level < 0) level = bd->level;
  const int sign = unapply ? -1 : 1;
  switch (effect->Type) {
    case Effect::Modifier: return lend(effect->sParam1, float(sign));
    case Effect::GodFabaoRate: GodFabaoRateAdd += sign * int(effect->fParam1); return UpdateGodFabaoData();
    case Effect::GodFabaoLabel:
      if (effect->sParam1.empty()) return;
      if (unapply)
        GodFabaoLables.Remove(effect->sParam1);
      else
        GodFabaoLables.Add(effect->sParam1);
      return UpdateGodFabaoData();
    case Effect::GodFabaoAbilityData: {
      ItemThing* relic = GetGodFabao();
      if (!effect->Ability || !relic || !relic->Fabao) return;
      if (unapply) return relic->Fabao->RemoveAbilityDataByFlag(flag);
      auto ability = make<FabaoSpecialAbility>(effect->Ability.get());
      ability->Flag = flag;
      return relic->AddFabaoAbilityData(ability);
    }
    case Effect::GodGuardScale:
      if (effect == defOf(*bd).GetEffectData(level, Effect::GodGuardScale)) lendGuardian(*bd, level, unapply);
      return;
    case Effect::AddMagic: return lendMagic(effect->sParam1, unapply);
    case Effect::AddStatueCount:
      // Regions beyond the count lose their god, so a level that replaces another is counted once it stands.
      StatueCount += sign * int(effect->fParam1);
      // If level 1 gives 2 statues and level 2 gives 3, an upgrade goes from 2 to 0 to 3 and the 0
      // isn't reported. Closing and removal report at once, since by then the building is closed
      // or out of Buildings.
      if (!unapply || bd->close != GCityBuilding::Open || !Buildings.ContainsKey(bd->id) ||
          !defOf(*bd).GetEffectData(level + 1, Effect::AddStatueCount))
        AddStatueCount(0);
      return;
    case Effect::GuardEffectAddV: return AddGuardEffectAddV(float(sign) * effect->fParam1);
    default: return;
  }
}

// With 0 it only reports the count. While loading, nothing is reported.
void GodPractice::AddStatueCount(int v) {
  StatueCount += v;
  if (!isLoading()) OutspreadMgr::Instance->NpcFaithCountChange(me, StatueCount);
}

// --- The relic ---

ItemThing* GodPractice::GetGodFabao() const {
  const int id = me->CheckSpecialFlag(g_emNpcSpecailFlag::GodFabaoID);
  return id > 0 ? as<ItemThing>(ThingMgr::Instance->FindThingByID(id)) : nullptr;
}

int GodPractice::GetGodFabaoRate() const {
  ItemThing* relic = GetGodFabao();
  return relic ? relic->get_Rate() : 0;
}

void GodPractice::UpdateGodFabaoData() {
  ItemThing* relic = GetGodFabao();
  if (!relic || !relic->Fabao) return;
  // Only the result is clamped, not the sum: an addition of 20 shows as 15, and taking 8 of it
  // back gives 13.
  relic->set_Rate(std::clamp(1 + GodFabaoRateAdd, 1, 15));
  relic->Fabao->RefuseFabaoData(GodFabaoLables, false);
  AchievementMgr::check(g_emAchievementCountKind::GodFabaoRate, float(relic->get_Rate()));
}

// Reopens only buildings marked OwnerDead, so those stopped otherwise stay shut. They are picked
// by state because CloseOrOpenBuilding merely toggles.
void GodPractice::CloseOrOpenFaBaoBuilding(bool close) {
  for (auto& [id, building] : Buildings)
    if (defOf(*building).Tag == "Fabao" && building->close == (close ? GCityBuilding::Open : GCityBuilding::OwnerDead))
      CloseOrOpenBuilding(building, GCityBuilding::OwnerDead);
}

}  // namespace Tolvaran
