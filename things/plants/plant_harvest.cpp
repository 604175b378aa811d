// What plants give, and how they end.
#include "defs/area_type_def.h"
#include "defs/enums/plant_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/terrain_def.h"
#include "defs/thing_def.h"
#include "game/event_mgr.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "map/areas/area_base.h"
#include "map/areas/area_mgr.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/events/map_story_mgr.h"
#include "story/mutations/mutation_mgr.h"
#include "story/progress/achievement_ids.h"
#include "things/enums/damage_source.h"
#include "things/enums/plant_state.h"
#include "things/enums/plant_wither_reason.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/plants/spirit_stage.h"
#include "things/player_news.h"
#include "things/space_thing.h"
#include "things/tag_data.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

// Gives the ripe share of the crop, from 0 to 1, by which DoHarvest multiplies what is dropped.
// Below HarvestValueMin nothing counts: with a minimum of 0.5, progress 49 gives 0 and progress 50
// gives 0.5.
float PlantThing::GetHarvestValue() const {
  if (!get_IsAlive()) return 0;
  if (GrowDisable) return 1;
  float least = def->Harvest ? std::max(def->Harvest->HarvestValueMin, 0.f) : 0;
  if (HarvestProgress < 100 * least) return 0;
  // Also keeps the division below from a divisor of zero or less.
  if (least >= 1) return 1;
  return least + (1 - least) * std::clamp((HarvestProgress - 100 * least) / (1 - least), 0.f, 1.f);
}

// Reads the crop's value first, since everything dropped and taken is measured by it and
// HarvestProgress goes back to 0 further down. With vain work nothing drops, yet crop and ling are
// spent all the same.
List<Ref<ItemThing>> PlantThing::DoHarvest(Npc* npc, bool needcarry, float addfix) {
  HarvestData* harvest = def->Harvest;
  float value = GetHarvestValue();
  if (m_cPlantState == g_emPlantState::FireDie || !def->bears() || value == 0) return nullptr;
  if (bLingPlant) {
    PlayerNews::achieve(AchievementId::GiftOfTheEarth);
    addfix = 1;
  }
  // With a get_LingV() of 100 a full crop carries 53.6 away; cutting the plant down at full crop
  // (DoDrop) would carry 26.4, and both make 80.
  float ling = value * get_LingV() * 0.8f * 0.67f;
  bool vain = RuntimeVar::get_Var()->get_IsVainWork();
  auto drop = [&](const List<Ref<DropItemData>>& items) {
    return vain || items.empty() ? List<Ref<ItemThing>>()
                                 : get_map()->DropItems(items, npc, Key, addfix * value, needcarry, needcarry, ling);
  };
  if (GlowPlant) drop(harvest->HighHarvestItems);
  AddLing(-ling);
  auto items = drop(harvest->HarvestItems);
  HarvestProgress = 0;
  // m_bGrowUp is left as it is, so a grown plant goes straight on to its next crop in grow().
  set_PlantState(g_emPlantState::Growing);
  // Comes after the state is set to Growing, because a stub must keep the HarvestedDie that
  // CutRemove gives it.
  if (plant()->WitherDestroy >= 1) CutRemove();
  CheckGrowAndHarvest();
  UpdateTex();
  tellUpdate();
  return items;
}

// The linked story starts even if the plant is too small to give anything; a new one has progress
// 5 and yields nothing yet. Half grown, with an addfix of 1, the share is 0.5, and burnt 0.25.
List<Ref<ItemThing>> PlantThing::DoDrop(Npc* npc, bool needcarry, float addfix) {
  HarvestData* harvest = def->Harvest;
  if (!harvest) return nullptr;
  if (!harvest->LinkStory.empty()) MapStoryMgr::Instance->TriggerStorySelection(harvest->LinkStory, npc, "_InMap");
  if (GrowProgress <= 6) return nullptr;
  float ling = (get_LingV() - 0.67f * get_LingV() * GetHarvestValue()) * 0.8f;
  if (m_cPlantState == g_emPlantState::FireDie) addfix /= 2;
  float share = GrowProgress / 100 * addfix;
  if (RuntimeVar::get_Var()->get_IsVainWork()) return nullptr;
  auto drop = [&](const List<Ref<DropItemData>>& items) {
    return get_map()->DropItems(items, npc, Key, share, needcarry, needcarry, ling);
  };
  bool ours = npc && npc->get_IsPlayerThing() && !npc->get_IsVistor();
  if (GlowPlant && !harvest->HighDropItems.empty())
    for (auto& item : drop(harvest->HighDropItems))
      if (ours) PlayerNews::note(g_emTreasureBookCountKind::FinishedCMD, item->Count, {"Log", item->def->Name});
  if (harvest->DropItems.empty()) return nullptr;
  tellUpdate();
  AddLing(-ling);
  return drop(ours && !npc->get_IsLingShou() ? withMoreChests(harvest->DropItems) : harvest->DropItems);
}

// Some mutations make old stone chests more likely.
List<Ref<DropItemData>> PlantThing::withMoreChests(const List<Ref<DropItemData>>& items) {
  float more = RuntimeVar::get_Var()->GetAncientStoneChestRate;
  if (more <= 0) return items;
  auto changed = List<Ref<DropItemData>>::make();
  for (auto& item : items) {
    // Entries are copied because the list belongs to the def and serves every plant of that kind:
    // raising Rate in place would add up with each cut.
    changed.Add(new DropItemData(*item));
    if (item->ThingDef == MutationMgr::Instance->Item_StoneBox2) changed.last()->Rate += more;
  }
  return changed;
}

// --- Ends ---

void PlantThing::showFall() {
  const bool fallen = m_cPlantState == g_emPlantState::HarvestedDie;
  if (View && !fallen) View->CutEnd();
}

// Either removes the plant or turns it into a stub without progress. While loading it is always a
// stub: OnAfterLoad sends saved stubs here, whose GrowProgress has been 0 since they were cut, and
// the test for more than 50 would remove them.
void PlantThing::CutRemove() {
  bool leavesStub = WorldMgr::Instance->IsLoading || (GrowProgress > 50 && !plant()->HarvestedTexPath.empty());
  if (!leavesStub) return ThingMgr::Instance->RemoveThing(this);
  set_PlantState(g_emPlantState::HarvestedDie);
  if (View) {
    View->SetSprSortingLayer("PlantLow");
    View->ShowGlow(true);
    View->TrunOffLight();
  }
  GrowEfficiency = HarvestProgress = GrowProgress = 0;
  WitherReason = g_emPlantWitherReason::None;
  CheckGrowAndHarvest();
  UpdateTex();
  SetLightObstacle(true);
  SetMissileObstacle(true);
  SetFogObstacle(true);
  RemoveObstacle();
  dropAuras();
  RemoveLingPlantArea();
}

void PlantThing::dropAuras() {
  SetElement(true);
  SetMapEffectAura_NoElement(true);
}

// To be called after a change of progress: LingTexIdx is the stage that GetLingTex and UpdateSize
// go by, and the picture is renewed here only when the stage is another.
void PlantThing::CheckGrowAndHarvest() {
  UpdateGrowAndHarvestStory();
  const int stage = spiritStageOf(*this);
  if (stage == LingTexIdx) return;
  LingTexIdx = stage;
  UpdateTex();
}

// Only a HighPlant that burns and isn't a stub yet stays on the map as FireDie, from which OnStep
// may let it grow anew in spring; the others go the way of any Thing.
void PlantThing::OnDeath(g_emDamageSource source) {
  bool fire = source == g_emDamageSource::Fire;
  if (!fire || plant()->Kind != g_emPlantKind::HighPlant || m_cPlantState == g_emPlantState::HarvestedDie)
    return Thing::OnDeath(source);
  FireRemove();
  leaveRemains(Key);
}

void PlantThing::FireRemove() {
  // Asked before the state is set: OnAfterLoad calls this again for plants that burnt earlier, and
  // these must not lose another 10 of beauty.
  bool burnt = m_cPlantState == g_emPlantState::FireDie;
  set_PlantState(g_emPlantState::FireDie);
  dropAuras();
  if (!burnt) ChangeBeauty(get_Beauty() - 10);
  if (View) View->FireRemove();
  SetFireHpRate(0);
}

void PlantThing::OnFire() {
  SetFireHpRate(Hp / get_MaxHp());
  if (View) View->OnFire();
}

void PlantThing::FireRest() {
  SetFireHpRate(1);
  if (View) View->FireRest();
}

// Built on, floored, indoors, or part of a store or a field.
static bool isInUse(Map& map, int key) {
  return map.Terrain->GetTerrain(key)->IsFloor > 0 || map.Things->GetThingAtGrid(key, g_emThingType::Building) ||
         map.Things->GetThingAtGrid(key, g_emThingType::Space) || !map.CheckGridWalkAble(key, true) ||
         AreaMgr::Instance->CheckArea(key, "Room");
}

void PlantThing::DoReproduce() {
  Map& map = *get_map();
  int key = map.Terrain->RandomTerrain(Key, nullptr, false, 1, plant()->ReproduceRadius);
  if (!GridMgr::Inst->KeyVaild(key)) return;
  TerrainDef* terrain = map.Terrain->GetTerrain(key);
  if (!terrain || !terrain->CheckVaild(plant()->SowPlaceKind) || terrain->Fertility <= 0 ||
      !terrain->TagData->CheckTagString(plant()->SowPlaceTag))
    return;
  if (isInUse(map, key)) return;
  if (auto there = as<PlantThing>(map.Things->GetThingAtGrid(key, g_emThingType::Plant))) {
    // A living plant that shows keeps its cell; a hidden or dead one makes way.
    if (there->get_IsAlive() && !there->get_IsHide()) return;
    ThingMgr::Instance->RemoveThing(there);
  }
  ThingMgr::Instance->AddPlantThing(key, def->Name, &map);
}

// --- Coming and going ---

void PlantThing::OnPutToGround() {
  if (get_SpaceThing()) return;
  auto slot = as<Tolvaran::SpaceThing>(get_map()->Things->GetThingAtGrid(Key, g_emThingType::Space));
  auto area = slot ? slot->get_ParentArea() : nullptr;
  if (!area || !area->def || area->def->IsPlant < 1) return;
  if (slot->get_CurThing())
    ThingMgr::Instance->RemoveThing(this);
  else
    slot->PutInThing(this, true);
}

void PlantThing::OnPickUp() {
  if (plant() && plant()->CanMakeRoom >= 1) get_map()->CheckRoom(Key, false, GetRoomCheckKeys());
  if (View) View->PickUp();
  // Else updateSprite would take the picture for unchanged when the plant is drawn again.
  lasttex = nullptr;
}

void PlantThing::OnDestroy() {
  Thing::OnDestroy();
  RemoveLingPlantArea();
  ThingMgr::Instance->RemoveLingPlant(this);
}

}  // namespace Tolvaran
