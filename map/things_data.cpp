// Entering and leaving, and what stands on a cell. Searches stand in things_search.cpp, NPCs in things_npcs.cpp.
#include "map/things_data.h"

#include "core/containers/list_util.h"
#include "core/log/log.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/event_mgr.h"
#include "map/areas/area_mgr.h"
#include "map/ling_map_data.h"
#include "map/map.h"
#include "map/running.h"
#include "save/records/sl_building.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/tag_data.h"

namespace Tolvaran {

using Kinds = g_emThingType;

// Empties the two cell grids only; the lists by kind, name and tag are left as they are, and the
// size is not used.
void ThingsData::Init(int, int) {
  atGrid_.ClearUp();
  npcs_.ClearUp();
}

// Reports both grids by hand after the base class. A further grid member would have to be added
// here and in Init, which dropReferences relies on.
void ThingsData::visitReferences(ReferenceVisitor& visitor) const {
  Object::visitReferences(visitor);
  atGrid_.visitReferences(visitor);
  npcs_.visitReferences(visitor);
}
void ThingsData::dropReferences() {
  Object::dropReferences();
  Init(0, 0);
}

// Taking the method as a pointer lets one helper serve both ThingEnter and ThingLeave; without an
// AreaMgr it does nothing.
static void tellAreas(void (AreaMgr::*tell)(int, Thing*), int key, Thing* thing) {
  if (AreaMgr::Instance) (AreaMgr::Instance->*tell)(key, thing);
}

static bool isVirtual(Thing* t) { return t->ThingType == Kinds::Building && as<BuildingThing>(t)->IsVirtualBuilding; }

// The cells that it covers: at least its own.
static List<int> footprint(Thing* t) {
  // Depends on the thing's present Key, so it gives the cells of entry only while Key is what it
  // was then.
  List<int> cells = t->ColliderData ? t->GetObstacle() : nullptr;
  return cells.empty() ? List<int>{t->Key} : cells;
}

// Where a thing belongs in a list that is sorted by the hash of the things' definitions: before those of the same hash,
// or behind them.
static int placeOf(const List<Ref<Thing>>& things, int hash, bool behind) {
  // The const_cast is only there to reach items(); nothing is changed. With hashes 3, 5, 5, 9 and
  // hash 5, the place is 1 in front and 3 behind.
  auto& items = const_cast<List<Ref<Thing>>&>(things).items();
  auto hashOf = [](const Ref<Thing>& t) { return t->def->NameHash; };
  // The two comparisons take their arguments in opposite order because the standard library passes
  // the value first to upper_bound and second to lower_bound.
  auto at = behind ? std::upper_bound(items.begin(), items.end(), hash, [&](int h, auto& t) { return h < hashOf(t); })
                   : std::lower_bound(items.begin(), items.end(), hash, [&](auto& t, int h) { return hashOf(t) < h; });
  return int(at - items.begin());
}

// --- Entering and leaving ---

static bool wasRefused(Thing* loaded) {
  // A thing without a saved record, or whose record has no building part, counts as not refused.
  SL_Thing* record = loaded->tempdata;
  return record && record->Building && record->Building->Refused;
}

// Returns true only if the thing was taken in by this call. IsThingsDataAdd records that, and
// RemoveThing relies on it to undo each entry once.
bool ThingsData::AddThing(Thing* t) {
  if (t->IsThingsDataAdd) return false;
  if (t->ThingType == Kinds::Npc) {
    t->IsThingsDataAdd = true;
    enterNpc(t);
    return true;
  }
  if (isVirtual(t)) {
    if (!t->IsValid) return false;  // a floor or roof that was finished as it was put down
    t->IsThingsDataAdd = true;
    // Virtual buildings are kept only in this table, so they occupy no cell in atGrid_, several
    // can share a key, and GetTypeThing does not list them.
    m_VirtualBuildings[t->Key].Add(as<BuildingThing>(t));
    return true;
  }
  List<int> cells = footprint(t);
  for (int key : cells) {
    // Occupancy is judged by type: an item and a building may share a cell, two items may not.
    Ref<Thing> there = GetThingAtGrid(key, t->ThingType);
    if (!there) continue;
    // Its kind may have grown since the game was saved. Then they stand in each other until somebody moves one.
    if (t->ThingType == Kinds::Building && isLoading() && there->Key != t->Key && !wasRefused(t)) continue;
    // Outside the editor one occupied cell turns the whole thing away, before any cell has been
    // changed. In the editor the thing already there gives way.
    if (GameWatch::Instance()->Mode != g_emGameMode::EditorRPG) {
      KLog::Dbg("Add Same TypeThing at:{0} ID:{1}", key, t->ID);
      return false;
    }
    there->Destroy();
  }
  // Set only after all cells have passed, so RemoveThing ignores a thing that was turned away.
  t->IsThingsDataAdd = true;
  if (t->ThingType == Kinds::Item) AddItem(t);
  Map* map = currentMap();
  for (int key : cells) {
    // The thing is listed in each cell that it covers: a building on four cells stands in four
    // lists and adds its beauty four times. leaveCells takes it off cell by cell in the same way.
    atGrid_.getOrMake(key, [] { return List<Ref<Thing>>::make(); }).Add(t);
    tellAreas(&AreaMgr::ThingEnter, key, t);
    map->Ling->somethingCame(key);
    map->AddBeauty(key, float(t->get_Beauty()));
  }
  if (t->CheckWorkingAfterPutdown()) {
    bool glows = t->ThingType == Kinds::Plant && as<PlantThing>(t)->GlowPlant;
    if (!glows) t->SetLightObstacle(false);
    t->SetMissileObstacle(false);
  }
  t->SetFogObstacle(false);
  List<Ref<Thing>>& kind = m_TypeThings[t->ThingType];
  // Goes behind those of equal hash, so things of one definition stay in order of arrival.
  // RemoveThing searches by halves and needs this sorting.
  kind.Insert(placeOf(kind, t->def->NameHash, true), t);
  return true;
}

void ThingsData::AddItem(Thing* t) {
  Name2Items[t->def->Name].Add(t->ID);
  if (t->TagData)
    for (auto& [tag, level] : t->TagData->m_mapTags) TagsItems[tag].Add(t->ID);
}
// Finds the entries again by name and tags, so these must be the same as when AddItem ran, or an
// id stays behind.
void ThingsData::RemoveItem(Thing* t) {
  Name2Items[t->def->Name].Remove(t->ID);
  if (t->TagData)
    for (auto& [tag, level] : t->TagData->m_mapTags) TagsItems[tag].Remove(t->ID);
}

void ThingsData::RemoveThing(Thing* thing) {
  // Holds the thing until the end, since the lists below give up their own references to it.
  Ref<Thing> t = thing;
  if (!t->IsThingsDataAdd) return;
  // Cleared before anything else, so a repeated call for the same thing returns at once.
  t->IsThingsDataAdd = false;
  if (t->ThingType == Kinds::Npc) return leaveNpc(t);
  if (isVirtual(t)) {
    // This is a handle on the stored list and not a copy, so the removal below takes effect in the
    // table.
    List<Ref<BuildingThing>> there = m_VirtualBuildings.get(t->Key);
    there.Remove(as<BuildingThing>(t.get()));
    if (there.empty()) m_VirtualBuildings.Remove(t->Key);
    return;
  }
  if (t->ThingType == Kinds::Item) RemoveItem(t);
  leaveCells(t, footprint(t));
  if (t->CheckWorkingAfterPutdown()) {
    t->SetLightObstacle(true);
    t->SetMissileObstacle(true);
  }
  t->SetFogObstacle(true);
  List<Ref<Thing>> kind = m_TypeThings.get(t->ThingType);
  // Starts at the first entry of the same hash and compares the things themselves, since many can
  // share one definition.
  for (int i = placeOf(kind, t->def->NameHash, false); i < kind.Count(); ++i) {
    if (kind[i] != t) continue;
    kind.RemoveAt(i);
    break;
  }
}

void ThingsData::leaveCells(Thing* t, const List<int>& cells) {
  for (int key : cells) {
    auto there = atGrid_.find(key);
    // The temporary is a handle on the cell's own list, so Remove works on the cell itself. If the
    // thing is not there, area and beauty are left alone, so that nothing is taken off that was
    // not found.
    if (!there || !List<Ref<Thing>>(*there).Remove(t)) {
      KLog::Err("{0} is not where it should be: {1}", t->def->Name, key);
      continue;
    }
    tellAreas(&AreaMgr::ThingLeave, key, t);
    currentMap()->AddBeauty(key, -float(t->get_Beauty()));
  }
}

// Expects Key to hold the new cell already; oldkey is the only trace of the former one.
void ThingsData::UpdateThingKey(Thing* t, int oldkey) {
  if (oldkey == t->Key) return;
  if (t->ThingType == Kinds::Npc) {
    moveNpc(t, oldkey);
  } else if (oldkey > 0 && t->IsThingsDataAdd) {
    // Taken off its old cells first, then entered anew.
    int key = std::exchange(t->Key, oldkey);
    // The footprint is worked out from Key, so the old key is put back for the removal. For a move
    // from 40 to 41, Key is 40 here and 41 again before AddThing.
    RemoveThing(t);
    t->Key = key;
    AddThing(t);
  }
  // Sent for every real change of key, also for things that are not entered in the index.
  EventMgr::Instance->EventTrigger(g_emEvent::ThingUpdateGridKey, t);
}

// --- On a cell ---

List<Ref<Thing>> ThingsData::GetThingsAtGrid(int grid) const { return atGrid_.GetGridData(grid); }

Thing* ThingsData::GetThingAtGrid(int grid, g_emThingType type) const {
  // NPCs are kept in a grid of their own and would never be found in atGrid_.
  if (type == Kinds::Npc) return firstNpc(grid);
  auto things = atGrid_.find(grid);
  if (!things) return nullptr;
  // AddThing normally allows one thing of a type in a cell. Where loaded buildings stand in each
  // other, the one entered first is found.
  for (auto& thing : *things)
    if (thing->ThingType == type) return thing;
  return nullptr;
}

ItemThing* ThingsData::GetItemAtGrid(int key) const { return as<ItemThing>(GetThingAtGrid(key, Kinds::Item)); }

int ThingsData::GetFreeGird(int key, int r, bool noself) const {
  int found = -1;
  // Returning true goes on to the next cell, false ends the walk. NPCs and virtual buildings do
  // not make a cell taken, as they are not in atGrid_.
  GridMgr::Inst->DoAroundKey(key, r, [&](int, int at) {
    if ((noself && at == key) || atGrid_.find(at)) return true;
    found = at;
    return false;
  });
  return found;
}

// NPCs are not in the lists by kind, so asking for that type finds nobody; GetNpcByID is the way
// to look for them.
bool ThingsData::Exists(int id, g_emThingType type) const {
  for (auto& thing : GetTypeThing(type))
    if (thing->ID == id) return true;
  return false;
}

}  // namespace Tolvaran

#include "map/things_data.inc"
