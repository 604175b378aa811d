// Making things of every kind.
#include "core/script/piles.h"
#include "defs/enums/building_state.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/npc_sex.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "things/buildings/building_thing.h"
#include "things/collier_data.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/space_thing.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

// Called before the thing is added, so one that is refused never reaches the manager. People have
// a count of their own. Solid buildings on a cell that already has one are held to 1000, far below
// the limit for everything else.
static void countForScript(const Thing& thing, const ThingDef& def, int key) {
  if (thing.ThingType == g_emThingType::Npc) return ScriptPiles::addPerson(&thing);
  const bool isSolid = def.Building && def.Building->IsVirtualBuilding <= 0;
  // The new building has no position yet, so whatever is found here is another one.
  if (isSolid && thing.get_map()->Things->GetThingAtGrid(key, g_emThingType::Building))
    return ScriptPiles::add(&thing, "buildings where others stand", 1000);
  constexpr size_t Most = 40'000;  // a forest on all of the largest map
  ScriptPiles::add(&thing, "things", Most);
}

// The common path of everything made here: find the definition or one for lost names, count, add,
// then Init. Position is left to the callers, who set it afterwards.
template <class T>
T* ThingMgr::setUp(T* thing, const Str& name, int key) {
  const Ref held = thing;  // it ends if it is refused
  Ref<ThingDef> def = savedDef(thing->ThingType, name);
  if (!def) def = lostDef(thing->ThingType, name);
  countForScript(*thing, *def, key);
  AddThing(thing, def);
  thing->Init(def);
  return thing;
}

// Null stands for the map of the current world.
static Map* orCurrent(Map* map) { return map ? map : World::Instance->map.get(); }

// Key 0 means no cell: the item is made and registered but lies nowhere.
ItemThing* ThingMgr::AddItemThing(int key, const Str& name, Map* map, int count, bool needclick) {
  auto item = new ItemThing(orCurrent(map), count);
  item->NeedClick = needclick;
  setUp(item, name);
  if (key != 0) item->SetPostion(key);
  return item;
}

PlantThing* ThingMgr::AddPlantThing(int key, const Str& name, Map* map) {
  return plant(setUp(new PlantThing(orCurrent(map)), name), key);
}

// Saves know only the kinds and cells of plain plants. Their new numbers leave those of all others as they were.
PlantThing* ThingMgr::restorePlant(int key, const Str& name) {
  // The search goes on from the last number given and steps over those in use. If the first two
  // plain numbers are taken, the plant gets the third.
  plainId_ = std::max(plainId_, FirstPlainId);
  while (m_mapThingbyID.ContainsKey(plainId_)) ++plainId_;
  auto restored = new PlantThing(World::Instance->map);
  restored->ID = restored->sort = plainId_;
  return plant(setUp(restored, name), key);
}

// A plant with a collider needs all the cells that it would cover, others just their own. If one
// of them is off the map, the plant is returned without a position.
PlantThing* ThingMgr::plant(PlantThing* plant, int key) {
  List<int> cells = plant->ColliderData ? plant->ColliderData->GetObstacle(key) : List<int>();
  if (cells.empty()) cells = {key};
  auto onMap = [](int cell) { return GridMgr::Inst->KeyVaild(cell); };
  if (std::all_of(cells.begin(), cells.end(), onMap)) plant->SetPostion(key);
  return plant;
}

BuildingThing* ThingMgr::AddBuildingThing(int key, const Str& name, Map* map, const Str& stuff, g_emThingDir dir,
                                          g_emFightCamp camp, BuildingThing* move, bool ruins) {
  // The key is handed on here, before the building is placed, because countForScript looks at what
  // stands there.
  auto building = setUp(new BuildingThing(orCurrent(map), stuff, dir), name, key);
  building->SetCamp(camp);
  // Camp, move and ruin are settled before the building gets its position.
  if (move) building->WaitMoveHere(move);
  if (ruins) building->ChangeState(g_emBuildingState::Destroied);
  building->SetPostion(key);
  return building;
}

SpaceThing* ThingMgr::AddSpaceThing(int key, const Str& name, Map* map) {
  auto slot = setUp(new SpaceThing(orCurrent(map), g_emThingType::Space), name);
  slot->SetPostion(key);
  return slot;
}

SpaceThing* ThingMgr::AddCMDThing(int key, Map* map) {
  auto marker = setUp(new SpaceThing(orCurrent(map), g_emThingType::CMD), "CMDThing");
  marker->SetPostion(key);
  return marker;
}

// --- NPCs ---

Npc* ThingMgr::AddEmptyNpcThing(const Str& name) { return setUp(new Npc(nullptr), name); }

// Gives null for an unknown race, so callers have to check. Otherwise the person is made from the
// race's template, gets random age, sex and name, and is then handed to NpcMgr with key and map.
Npc* ThingMgr::AddNpc(const Str& race, int key, Map* map, g_emFightCamp camp) {
  RaceDef* def = NpcMgr::Instance->GetRaceDef(race);
  if (!def || !NpcMgr::m_mapRaceDefs.ContainsKey(race)) return nullptr;  // a stand-in is for those who are there
  Npc* npc = AddEmptyNpcThing(def->Template);
  npc->InitNpc(def, true);
  npc->PropertyMgr->RandomAgeSexAndName(g_emNpcSex::None, true);
  return NpcMgr::Instance->AddNpc(npc, key, orCurrent(map), camp);
}

// Null if the race isn't fit for it or AddNpc finds none. The tree is built only for somebody who
// was really made.
Npc* ThingMgr::AddLingChong(const Str& race, int key, Map* map, g_emFightCamp camp) {
  if (!LingShouMgr::Instance->CanToLs(race)) return nullptr;
  Npc* npc = AddNpc(race, key, map, camp);
  if (npc) LingShouMgr::Instance->BuildTreeToNpc(npc, false, NpcMgr::Instance->GetRaceDef(race)->LsTreeName);
  return npc;
}

Npc* ThingMgr::AddNpcThing(Npc* npc, int key, Map*) {
  if (key != 0) npc->SetPostion(key);
  return npc;
}

Npc* ThingMgr::AddPuppet(int rate, int key, ItemThing* oitem) {
  // Made with key 0 and given its real cell at the very end, when rate, hit points and speed are
  // set.
  Npc* npc = AddNpc("Puppet", 0, nullptr, g_emFightCamp::Player);
  if (oitem) {
    npc->InheritDataFromMade(oitem->StuffDef ? oitem->StuffDef : oitem->def, 1);
    // Rate 0 asks for the rate of the item; without an item it stays 0.
    if (rate == 0) rate = oitem->get_Rate();
  }
  npc->set_Rate(rate);
  // Rate 3 gives 3 * 3 * 600 + 6000 = 11400 hit points and a speed change of 12. RestHp has to
  // follow, so that it works with the new maximum.
  npc->PropertyMgr->SetPropertyOverwrite("MaxHp", rate * rate * 600 + 6000);
  npc->PropertyMgr->ModifierProperty("MoveSpeed", rate * 2 + 6, 0, 0, 0);
  npc->SetLight(false);
  npc->RestHp();
  npc->SetPostion(key);
  return npc;
}

}  // namespace Tolvaran
