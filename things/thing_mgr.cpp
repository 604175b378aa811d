// The registry of all things of a world.
#include "things/thing_mgr.h"

#include "core/script/piles.h"
#include "defs/enums/building_state.h"
#include "defs/enums/thing_type.h"
#include "defs/terrain_def.h"
#include "defs/thing_def.h"
#include "game/game_watch.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "things/buildings/building_helpers.h"
#include "things/buildings/building_thing.h"
#include "things/crowd.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/space_thing.h"
#include "things/steps/thing_steps.h"
#include "things/thing_kinds.h"
#include "work/job_npc_engine.h"
#include "work/orders/command_mgr.h"

namespace Tolvaran {

// Registers things, finds them by id and takes them out again. AddThing enters a thing under its
// id at once, while its place in the lists by kind and by stepping waits in late_ as long as a
// step runs; takeOut undoes both. RemoveThing ends a thing together with what it bears, and holds
// a Ref so that it lasts to the end of the call. The number keys store ids instead of things, so
// each use looks them up anew.
ThingMgr::ThingMgr() { NpcRelation::somebodyWent(); }  // nobody of the former world is here
ThingMgr::~ThingMgr() = default;

void ThingMgr::Destroy() {
  using Ground = BuildingHelperBasePractice;  // the movement that all share is not the next game's
  Ground::nextbegin = 0;
  Ground::npccount = 0;
  Ground::ani = nullptr;
  for (auto& [id, thing] : m_mapThingbyID) ScriptPiles::leave(thing);  // some are freed later
  // A newer manager may have taken the place already, and that one has to stay.
  if (Instance == this) Instance = nullptr;
}

// --- Registering ---

bool fitsItsKind(Thing& thing) {
  // A thing without a definition passes here and is judged by its class alone. Filing and taking
  // out cast by ThingType, so a thing that lies about it mustn't get in.
  if (thing.def && thing.def->Type != thing.ThingType) return false;
  switch (thing.ThingType) {
    case g_emThingType::Npc: return as<Npc>(&thing);
    case g_emThingType::Item: return as<ItemThing>(&thing);
    case g_emThingType::Plant: return as<PlantThing>(&thing);
    case g_emThingType::Building: return as<BuildingThing>(&thing);
    default: return true;
  }
}

void ThingMgr::AddThing(Thing* thing, ThingDef* def) {
  if (!fitsItsKind(*thing)) throw std::invalid_argument("this thing isn't what it says");
  if (thing->ID < 1) {
    mid = std::max(mid, 1);
    // Passes over numbers held by valid things only. With mid at 7, a valid 7 and an invalid 8,
    // the newcomer gets 8 and takes over that entry, and mid goes on to 9.
    for (Thing* other; (other = FindThingByID(mid)) && other->IsValid;) ++mid;  // scripts can set it
    thing->ID = mid++;
  }
  m_mapThingbyID[thing->ID] = thing;
  if (stepping_)
    late_.Add(thing);
  else
    file(thing, def);
  // 0 means not numbered yet. A thing that is registered again keeps the number it had.
  if (thing->sort == 0) thing->sort = ++thingsort;
}

void ThingMgr::file(Thing* thing, ThingDef* def) {
  m_mapThings[int(thing->ThingType)].Add(thing);
  if (thing->def) def = thing->def;
  if (thing->ThingType == g_emThingType::Npc) {
    NpcList.Add(as<Npc>(thing));
    Crowd::changed();
  } else {
    (thing->FrameStep || (def && def->FrameStep > 0) ? eachTick_ : slow_).Add(thing);
  }
  if (thing->ThingType == g_emThingType::Npc || thing->ThingType == g_emThingType::Item) sortthings.Add(thing);
}

void ThingMgr::AddThingIncreasement(g_emThingType thingType, int addCount) {
  auto& items = m_mapThings[int(thingType)].items();
  items.reserve(items.size() + addCount);
}

// Whoever isn't found any more can't work: his job would reserve things until the next load.
void ThingMgr::RemoveThingInList(Thing* t) {
  if (auto npc = as<Npc>(t); npc && npc->JobEngine) npc->JobEngine->ClearJob();
  takeOut(t);
}

void ThingMgr::takeOut(Thing* t) {
  // The cast takes the element type of each list, Npc for NpcList and Thing for the others.
  // decltype doesn't evaluate list[0], so an empty list does no harm.
  auto drop = [t](auto& list) { list.Remove(static_cast<decltype(&*list[0])>(t)); };
  drop(m_mapThings[int(t->ThingType)]);
  // The kind has to be the same as when the thing was filed, or it is looked for in the wrong
  // lists and stays behind in the right ones.
  if (t->ThingType == g_emThingType::Npc)
    drop(NpcList);
  else
    drop(slow_), drop(eachTick_);
  drop(sortthings), drop(late_);
  forget(t);
  if (t->ThingType != g_emThingType::Npc) return;
  Crowd::changed();
  NpcRelation::somebodyWent();
}

// Another may have its number by now.
void ThingMgr::forget(Thing* gone) {
  if (FindThingByID(gone->ID) == gone) m_mapThingbyID.Remove(gone->ID);
}

void ThingMgr::RefushThingFrameStep(Thing* thing) {
  // The registry may hold the last reference, and takeOut lets go of it.
  Ref<Thing> kept = thing;
  takeOut(thing);
  AddThing(thing);
}

void ThingMgr::UpdateMid() {
  // mid itself counts too, so it never falls: at 20, with 12 as the highest id, it becomes 21.
  for (auto& [id, thing] : m_mapThingbyID)
    if (id < FirstPlainId) mid = std::max(mid, id);
  ++mid;
}

void ThingMgr::UpdateMidInRunningRPG(int minmid) {
  int highest = rpgsourcemid;
  for (auto& [id, thing] : m_mapThingbyID)
    if (id < RPGMapThingEditStartId) highest = std::max(highest, id);
  rpgsourcemid = std::max(highest + 1, minmid);
}

Thing* ThingMgr::FindThingByID(int id) const {
  Ref<Thing>* found = id < 1 ? nullptr : m_mapThingbyID.find(id);
  return found ? found->get() : nullptr;
}

List<Ref<Thing>> ThingMgr::GetThingList(g_emThingType type) const { return m_mapThings.get(int(type)); }

List<Ref<Thing>> ThingMgr::GetThingList(g_emThingType type, const Str& thingdefname) const {
  List<Ref<Thing>> found;
  if (!thingdefname.empty())
    for (auto& thing : GetThingList(type))
      if (thing->def && thing->def->Name == thingdefname) found.Add(thing);
  return found;
}

void ThingMgr::CheckRemove(InOut<List<int>> ids) const {
  ids.RemoveAll([&](int id) { return !m_mapThingbyID.ContainsKey(id); });
}

void ThingMgr::CheckRemove(InOut<Set<int>> ids) const {
  // Collected first, because removing from the set while walking it would upset the loop.
  std::vector<int> gone;
  for (int id : ids)
    if (!m_mapThingbyID.ContainsKey(id)) gone.push_back(id);
  for (int id : gone) ids.Remove(id);
}

// --- Ending ---

// Roofs go with the wall that bears them, unfinished buildings with the floor that the ground doesn't replace.
static std::vector<Ref<Thing>> fallingWith(Thing* t) {
  std::vector<Ref<Thing>> falling;
  BuildingData* building = t->ThingType == g_emThingType::Building && t->def ? t->def->Building.get() : nullptr;
  Map* map = building ? t->get_map() : nullptr;
  if (!map) return falling;
  if (building->CanMakeRoom > 0)
    for (auto& roof : map->Things->GetVirtualBuildings(t->Key))
      if (roof->def->Building->IsRoof > 0) falling.push_back(roof);
  if (building->IsFloor > 0) {
    auto above = as<BuildingThing>(map->Things->GetThingAtGrid(t->Key, g_emThingType::Building));
    TerrainDef* ground = map->Terrain->GetTerrain(t->Key);
    // The building found can be the floor itself, which mustn't be listed as falling with itself.
    if (above && above != t && ground && above->get_BuildingState() < g_emBuildingState::Working &&
        !ground->CheckVaild(above->def->Building->TerrainAffordanceNeeded))
      falling.push_back(above);
  }
  return falling;
}

void ThingMgr::RemoveThing(Thing* t, bool removecmd, bool npcdestroy) {
  // A second call for the same thing ends here, since destroying it has made it invalid.
  if (!t || !t->IsValid) return;
  Ref<Thing> kept = t;
  if (removecmd) CommandMgr::Instance->RemoveCommandByThing(t, nullptr, false);
  for (auto& other : fallingWith(t)) other->Destroy(false);
  t->ClearDraw();
  t->Destroy(npcdestroy);
}

void ThingMgr::DestoryIllegalNpc() {
  List<Ref<Thing>> illegal;
  for (auto& [id, thing] : m_mapThingbyID) {
    // Only things that aren't on the ground and whose time has run out count. They are gathered
    // first, as RemoveThing may change the map that this loop walks.
    auto end = thing->AtG ? nullptr : thing->GetStep<AutoDestroyStep>();
    if (end && end->T <= 0) illegal.Add(thing);
  }
  for (auto& thing : illegal) RemoveThing(thing);
}

// --- Number keys ---

void ThingMgr::SetHotKey(Thing* t, int key) { SetHotKey(List<Ref<Thing>>{t}, key); }

void ThingMgr::SetHotKey(const List<Ref<Thing>>& ts, int key) {
  // The former holders lose the key before the new ones get it, so a thing that is in both groups
  // ends up with it.
  for (int id : GetHotKey(key))
    if (Thing* before = FindThingByID(id)) before->HotKey = -1;
  auto ids = List<int>::make();
  for (auto& t : ts)
    if (t) {
      ids.Add(t->ID);
      t->HotKey = key;
    }
  HotKeyEx[key] = ids;
}

void ThingMgr::Jump2HotKey(int key) {
  List<int> ids = GetHotKey(key);
  if (ids.empty()) return;
  Stage::Get().Changed("follow");
  List<Ref<Thing>> here;
  for (int id : ids)
    if (Thing* t = FindThingByID(id); t && t->AtG && !t->get_IsHide()) here.Add(t);
  // The number of stored ids decides, not how many are still here: a group of three with one left
  // is still selected as a group, even when nobody is left.
  if (ids.Count() > 1) return Stage::Get().Changed("select group", here);
  if (here.empty()) return;
  // A thing that is selected already brings the view to itself, so pressing the key twice goes
  // there.
  if (here[0]->IsSelected) Stage::Get().LookAt(here[0]->Key);
  Stage::Get().Changed("select", here[0]);
}

}  // namespace Tolvaran

#include "things/thing_mgr.inc"
