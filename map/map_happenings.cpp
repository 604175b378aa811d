// What happens to the whole map, or to one cell at once.
#include "assets/tf_mgr.h"
#include "core/object/values_as.h"
#include "core/script/piles.h"
#include "core/tasks/coroutine.h"
#include "core/text/string_util.h"
#include "defs/enums/building_state.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/thing_dir.h"
#include "defs/enums/thing_type.h"
#include "defs/terrain_def.h"
#include "defs/thing_collider_data.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/kinds_of_game.h"
#include "game/stage/stage.h"
#include "map/areas/area_mgr.h"
#include "map/enums/spread_kind.h"
#include "map/map.h"
#include "map/procession.h"
#include "map/running.h"
#include "map/snow_data.h"
#include "map/spread_map_data.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_property_mgr.h"
#include "practice/enums/body_part_kind.h"
#include "story/events/event_defs.h"
#include "story/messages/message_ids.h"
#include "story/modifiers/modifier_base.h"
#include "story/modifiers/shared_effects.h"
#include "story/progress/achievement_ids.h"
#include "things/buildings/building_thing.h"
#include "things/collier_data.h"
#include "things/enums/damage_source.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/player_news.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "work/orders/command_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using Kinds = g_emThingType;

// --- Modifiers that all of the player's people carry ---

void Map::AddGlobleModifier(const Str& name) {
  const SharedEffects sharing({name});
  // Counts how many times the modifier was given. Only the first gives it to the people, later
  // ones merely note another giver, so it never stacks here.
  const bool isNew = GlobleModofier[name]++ == 0;
  // Goes through a copy, since the list could change while modifiers are being added.
  for (auto& npc : Things->GetPlayerActiveNpcs().copy())
    isNew ? (void)npc->AddModifier(name) : ModifierBase::noteGiver(npc->PropertyMgr->FindModifier(name));
}

void Map::RemoveGlobleModifier(const Str& name) {
  int* count = GlobleModofier.find(name);
  // Taken away only with the last giver. A name that isn't on the map is ignored, so the count
  // can't go below zero.
  if (!count || --*count > 0) return;
  GlobleModofier.Remove(name);
  for (auto& npc : Things->GetPlayerActiveNpcs().copy()) npc->RemoveModifier(name);
  for (auto& npc : ThingMgr::Instance->NpcList.copy())  // who is carried, or out of sight
    if (!npc->AtG && npc->get_IsPlayerThing() && npc->get_IsSmartRace()) npc->RemoveModifier(name);
}

void Map::ApplyGlobleModifier(Npc* npc) {
  const SharedEffects sharing(GlobleModofier.Keys());
  // A modifier that has run out doesn't count as having it, so the person gets a new one.
  const auto lasts = [](ModifierBase* m) { return m->IsVaild; };
  for (auto& [name, count] : GlobleModofier)
    if (count > 0 && !npc->PropertyMgr->FindModifier(name, lasts)) npc->AddModifier(name);  // a traveller may bring it
}

// --- Fire and lightning ---

void Map::OnSpreadChange(Thing*, const List<Value>& objs) {
  auto [spread, key, power] = valuesAs<g_emSpreadKind, int, int>(objs);
  // Other spreads, fires that go out and cells outside the activity scope are no news.
  if (power <= 0 || spread != g_emSpreadKind::Fire || !IsInActivityScope(key)) return;
  // On an adventure nobody is ordered to put the fire out, but the message still comes.
  if (!isAdventure(GameWatch::Instance()->Mode)) CommandMgr::Instance->AddSingleCMD("OutFire", key);
  PlayerNews::message(MessageId::Fire, nullptr, {}, key);
}

static void strike(Npc* npc, float damage) {
  Str thunder = TFMgr::Get("雷击");
  // Wounds to the body follow only if the damage was taken. False ends the matter here.
  if (!npc->ReduceDamage(damage, nullptr, g_emElementKind::Chaos, g_emDamageSource::Thunder, {}, 0, thunder)) return;
  if (NpcBodyData* body = npc->get_BodyData())
    body->RandomDamage(1, "Jin_ThunderDamage", g_emBodyPartKind::Any, {.from = thunder});
}

static void showBolt(int key, float complex, std::optional<Vec3> begin) {
  // With a starting point the bolt is drawn from there to the cell. Without one the map's picture
  // draws it, and complex matters only then.
  begin ? Stage::Get().Strike(*begin, GridMgr::Inst->Grid2Pos(key)) : mapPicture().Strike(key, 1, complex);
}

void Map::StrikePoint(int key, float damage, float complex, std::optional<Vec3> begin) {
  // A copy, because a struck person may die and leave the cell during the loop. The dead, corpses
  // and the hidden are spared.
  for (auto& npc : Things->GetNpcByKey(key).copy())
    if (npc->IsValid && !npc->get_IsDeath() && !npc->IsCorpse && !npc->get_IsHide()) strike(npc, damage);
  // Copied for the same reason. The fire is lit only afterwards, so it meets what the damage has
  // left.
  for (auto& thing : Things->GetThingsAtGrid(key).copy())
    if (thing->IsValid && !thing->get_IsDeath() && !thing->get_IsHide() && thing->CheckWorkingAfterPutdown())
      thing->ReduceDamage(damage, nullptr, g_emElementKind::Chaos, g_emDamageSource::Thunder);
  Spread->AddFireAtKey(key, 1, true);
  showBolt(key, complex, begin);
}

// Strikes one person alone: things on the cell stay whole and no fire is lit.
void Map::StrikePoint(Npc* npc, float damage, float complex, std::optional<Vec3> begin) {
  if (!npc || !npc->IsValid || npc->get_IsHide()) return;
  if (begin)  // who leaps at the cloud is struck in the air
    Stage::Get().Strike(*begin, npc->view ? npc->Pos + npc->view->GetModelOffset() : npc->get_ViewPos());
  else
    showBolt(npc->Key, complex, {});
  strike(npc, damage);
}

// --- Nine firecrackers at night call up a procession ---

void Map::AddFirecrackerCount(int c) {
  constexpr int Enough = 9;
  FirecrackerCount += c;
  // The count must be at exactly nine after a rise, so a tenth firecracker calls nobody, nor does
  // falling back from ten to nine. WuLongDay allows one procession a day.
  if (c <= 0 || FirecrackerCount != Enough || !World::Instance->IsNight() || WuLongDay >= World::Instance->DayCount)
    return;
  WuLongDay = World::Instance->DayCount;
  // While a game is being loaded the day is marked but nobody comes.
  if (!isLoading()) KCoroutine::StartCoroutine(BeginWulong());
}

Task<> Map::BeginWulong() {
  Ref procession = make<Object>();
  ScriptPiles::addPerson(procession);
  return comeInProcession(this, procession);
}

// --- A new beginning where a sect once stood ---

static void removeAt(Map* map, int key, Kinds kind) {
  if (Thing* thing = map->Things->GetThingAtGrid(key, kind)) ThingMgr::Instance->RemoveThing(thing);
}

static void putRipe(Map* map, int key, const char* name) {
  // Makes room first, since the new plant goes on this very cell.
  removeAt(map, key, Kinds::Plant);
  PlantThing* plant = ThingMgr::Instance->AddPlantThing(key, name, map);
  if (!plant) return;
  plant->HarvestProgress = plant->GrowProgress = 100;
  // Must follow the progress, so that the size fits a plant that is fully grown.
  plant->UpdateSize();
}

void Map::RandomKillSchool() {
  Tolvaran::World& w = *World::Instance;
  // Three to five years go by, as the upper end is left out.
  w.YearCount += World::RandomRange(3, 6);
  w.SetDay(w.YearDayCount, float(World::RandomRange(1, 23)), w.DayCount);
  // Ground and things are laid waste before the remains are placed, so that these are not swept
  // away with the rest.
  Terrain->RandomKillSchool();
  Things->RandomKillSchool();
  int key = RandomBronGrid();
  removeAt(this, key, Kinds::Building);
  putRipe(this, key, "Box_Corpse_OldMan1");
  // Three to six more remains. A building on such a cell is struck for all its Hp, while the one
  // on the first cell is simply removed.
  for (int i = World::RandomRange(3, 7); i > 0; --i) {
    key = RandomBronGrid();
    if (Thing* building = Things->GetThingAtGrid(key, Kinds::Building)) building->ReduceDamage(building->Hp, nullptr);
    putRipe(this, key, "Box_Corpse_OldMan2");
  }
  // Last, when the buildings that are to go have been dealt with.
  AreaMgr::Instance->RandomKillSchool();
}

void Map::SetSnow(float v) { Snow->SetAllSnow(v); }

// --- Room for a spirit that takes a new body ---

static void clearAway(BuildingThing* building, bool dropHarvest) {
  // What the building holds must come out before it is removed. Without dropHarvest it goes with
  // the building.
  if (dropHarvest) {
    building->DropBuidingHarvest(building->Key);
    building->Bag->DropAll();
  }
  ThingMgr::Instance->RemoveThing(building);
}

static bool isOccupied(BuildingThing* building, const Str& name) {
  return building->def->Name == name || building->JGBack == 1 || building->IsVirtualBuilding;
}

// With check it only asks and changes nothing. Without it the cell is cleared, and the answer
// tells whether nothing there stood in the way.
bool Map::ClearPlantArea(const Str& name, int key, bool check, bool dropBuildingHarvest) {
  if (!KeyVaild(key)) return false;
  bool cleared = true;
  if (auto building = as<BuildingThing>(Things->GetThingAtGrid(key, Kinds::Building)); building && building->IsValid) {
    cleared = !isOccupied(building, name) && building->def->Building->NotDemolished != 1;
    if (check && !cleared) return false;
    // Without check even a building that blocks is removed, and a ling plant too, though the
    // answer is then false. Ask with check first, as bringPlant() does.
    if (!check) clearAway(building, dropBuildingHarvest);
  }
  if (auto plant = as<PlantThing>(Things->GetThingAtGrid(key, Kinds::Plant))) {
    if (plant->bLingPlant) cleared = false;
    if (!check) ThingMgr::Instance->RemoveThing(plant);
  }
  return cleared;
}

static List<int> footprint(ThingDef* def, int key, g_emThingDir dir) {
  // A thing without a collider takes up just its own cell.
  if (!def->Collider) return {key};
  auto cells = make<CollierData>();
  // Shape and offset both depend on the direction, so a turned building covers other cells.
  cells->Init(def->Collider->GetGridsData(dir, def), def->Collider->GetOffset(dir, def));
  return cells->GetObstacle(key);
}

// Goes through each cell the building would cover. Unlike ClearPlantArea(), clearing leaves
// standing whatever blocks.
bool Map::ClearBuildingArea(const Str& name, int key, g_emThingDir dir, bool check, bool dropBuildingHarvest) {
  ThingDef* def = ThingMgr::Instance->GetDef(Kinds::Building, name);
  bool cleared = true;
  for (int cell : footprint(def, key, dir)) {
    bool blocked = !KeyVaild(cell);
    // The ground is tested only when asking. Who clears must have found a fitting place already.
    if (!blocked && check) {
      TerrainDef* ground = Terrain->GetTerrain(cell);
      blocked = !ground || !ground->CheckVaild(def->Building->TerrainAffordanceNeeded);
    }
    if (!blocked) {
      auto building = as<BuildingThing>(Things->GetThingAtGrid(cell, Kinds::Building));
      if (building && building->IsValid) {
        blocked = isOccupied(building, name) || building->def->Building->NotDemolished == 1;
        if (!blocked && !check) clearAway(building, dropBuildingHarvest);
      }
    }
    // A plant is looked at only if no building blocks the cell, so it stays where the building
    // stays.
    if (!blocked) {
      if (auto plant = as<PlantThing>(Things->GetThingAtGrid(cell, Kinds::Plant))) {
        blocked = plant->bLingPlant;
        if (!blocked && !check) ThingMgr::Instance->RemoveThing(plant);
      }
    }
    // One blocked cell settles the question. When clearing, the other cells are still cleared and
    // false is returned at the end.
    if (blocked && check) return false;
    if (blocked) cleared = false;
  }
  return cleared;
}

// --- A thing that woke to life comes from outside ---

static Thing* bringItem(Map* map, const Str& name, int key) {
  ItemThing* item = ThingMgr::Instance->AddItemThing(0, name, map);
  return map->DropItem(item, key, {.found = false});
}

static Thing* bringBuilding(Map* map, const Str& name, int key) {
  ThingMgr& things = *ThingMgr::Instance;
  BuildingThing* building = things.AddBuildingThing(0, name, map, {}, g_emThingDir::Down, {});
  if (!building) return nullptr;
  // Made without a place and carried like a building on the move, until a place for it is known.
  building->set_BuildingState(g_emBuildingState::WaitMove);
  building->PickUp();
  int place = TongLingMgr::GetPutDownKeyForRuin(key, building);
  // A place below 1 means none was found. The building must then be removed, or it would be left
  // over without a cell.
  if (place < 1) {
    things.RemoveThing(building);
    return nullptr;
  }
  map->ClearBuildingArea(name, place, building->Dir, {.harvest = true});
  std::vector<Ref<ItemThing>> items;
  // Items on the ground are picked up before the building stands there and dropped again once it
  // does, so that they don't end up beneath it.
  for (int cell : footprint(building->def, place, building->Dir))
    if (Ref<ItemThing> item = map->Things->GetItemAtGrid(cell)) {
      item->PickUp();
      items.push_back(item);
    }
  building->SetPostion(place);
  // Ends the waiting begun above, and only after the building has its cell.
  building->QuitWaitMove();
  for (auto& item : items) map->DropItem(item, place);
  building->SetCamp(g_emFightCamp::Player);
  return building;
}

static Thing* bringPlant(Map* map, const Str& name, int key) {
  int place = 0;
  GridMgr::Inst->DoAroundKey(key, 10, [&](int, int at) {
    // Looks for a cell near the key but not on it, and only asks, so cells that are passed over
    // keep what they hold.
    if (at == key || !map->ClearPlantArea(name, at, true)) return true;
    place = at;
    return false;
  });
  if (!place) return nullptr;
  // Now in earnest. The check has just shown that nothing here blocks.
  map->ClearPlantArea(name, place, false);
  PlantThing* plant = ThingMgr::Instance->AddPlantThing(place, name, map);
  if (plant) plant->GrowProgress = 0;
  return plant;
}

bool Map::AddTongLingItem(const Str& thingtype, const Str& items, EventData* data, g_emThingDir dir) {
  int key = GetRandomSideKey(dir);
  static const Str Types[] = {"Item", "Building", "Plant"};
  Str type = thingtype.empty() ? Types[World::RandomRange(0, 3)] : thingtype, name;
  ThingMgr& things = *ThingMgr::Instance;
  if (!items.empty()) {
    auto names = splitText(items, "|");
    name = names[World::RandomRange(0, std::max(int(names.size()) - 1, 1))];
  } else if (type == "Item") {
    name = things.RandomItemDefname(g_emItemLable(World::RandomRange(0, 31)), 0, 12);
  } else {
    name = type == "Building" ? things.RandomBuildingDefname() : things.RandomPlantDefname();
  }
  // No name means that nothing fits. Nothing was made yet.
  if (name.empty()) return false;
  Thing* thing = type == "Item"       ? bringItem(this, name, key)
                 : type == "Building" ? bringBuilding(this, name, key)
                 : type == "Plant"    ? bringPlant(this, name, key)
                                      : nullptr;
  // An unknown type or a lack of room ends here, before the player is told of anything.
  if (!thing) return false;
  // data must not be null. Its text is filled in with the name of the thing that came.
  Stage::Get().ShowStory(data->Name, GameDefine::GetFixedStory(thing->GetName(), g_emNpcSex{}, data->Desc));
  TongLingMgr::Instance->SetItemLife(thing->ID, false);
  PlayerNews::message(MessageId::CameByItself, thing);
  PlayerNews::achieve(AchievementId::Uninvited);
  return true;
}

}  // namespace Tolvaran
