// Finding items and buildings that somebody can use.
#include "core/random/math_util.h"
#include "defs/enums/building_state.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/runtime_var.h"
#include "map/areas/area_room.h"
#include "map/enums/path_end_mode.h"
#include "map/map.h"
#include "map/running.h"
#include "map/things_data.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc.h"
#include "things/buildings/building_thing.h"
#include "things/enums/building_permission.h"
#include "things/item_thing.h"
#include "things/remote_storage.h"
#include "things/tag_data.h"
#include "things/thing_by_id.h"
#include "things/thing_mgr.h"
#include "things/world_warehouse.h"
#include "work/lock_tool.h"

namespace Tolvaran {

using enum g_emPathEndMode;

// Callers take 0 as no match, whether the thing has no tag data or CheckTag() returned it, and
// compare other results as levels.
static int tagLevel(Thing* thing, const Str& tag, int min, int max) {
  return thing->TagData ? thing->TagData->CheckTag(tag, min, max) : 0;
}
// Enemies don't reach into the sect's store.
static RemoteStorage* storeFor(Npc* npc) {
  Map* map = currentMap();
  // A null npc counts as a friend, so a search for nobody in particular looks into an open store
  // too. Callers have to test the result for null.
  return map->IsSpaceRingOpen() && !(npc && npc->get_IsEnemyThing()) ? map->SpaceRing.get() : nullptr;
}

// --- Counting ---

List<int> ThingsData::GetItems(const Str& name, const Str& tag) const {
  // The name wins: with both given, the list is chosen by name alone and the caller has to test
  // the tag itself. With neither, the result is a null list, not all items.
  if (!name.empty()) return Name2Items.get(name);
  return tag.empty() ? nullptr : TagsItems.get(tag);
}

// Counts down what is still wanted and stops once it is covered: for 5, stacks of 3 and 4 bring
// count to 2 and then to -2. A count of 0 or less is met at once.
bool ThingsData::CheckItemCount(const Str& name, int count) const {
  for (int id : GetNameItemList(name)) {
    if (count < 1) break;
    if (ItemThing* item = thingOf<ItemThing>(id); item && item->AtG) count -= item->get_FreeCount();
  }
  return count < 1;
}

ItemThing* ThingsData::RandomItemFromTag(const Str& tag) const {
  List<int> ids = TagsItems.get(tag);
  // The draw is among list entries, whatever their amounts, and the one drawn doesn't pass
  // takes(), so it may be locked or hidden. The upper bound has to be exclusive, since the result
  // is an index.
  return ids.empty() ? nullptr : thingOf<ItemThing>(ids[World::RandomRange(0, ids.Count())]);
}

int ThingsData::GetSpecialItemFreeCount(const Str& costItemName) {
  int sum = 0;
  // The 999 limits units, not stacks, and the stack that reaches it counts in full. Of three
  // stacks of 600 on the map two are counted, 1200 in all: 999 falls to 399, then to -201.
  for (auto& item : FindItems(nullptr, 9999, 999, costItemName)) sum += item->get_FreeCount();
  return sum;
}

// --- Items ---

bool ThingsData::takes(ItemThing* item, bool nocheckAct) const {
  // The null test stands first, so callers can pass on whatever thingOf() returns. nocheckAct
  // waives get_Actable() alone.
  return item && item->IsValid && !item->get_IsHide() && (nocheckAct || item->get_Actable()) &&
         item->Lock->get_FreeCount() > 0 && item->StoryCMD == 0;
}

// Gathers stacks until their free units cover count, in the order of the index and not by
// distance. For 10 units, stacks of 4 give three items: 10, 6, 2, -2. The store is asked first,
// and its item faces neither the distance nor the path test.
List<Ref<ItemThing>> ThingsData::FindItems(Npc* npc, int r, int count, const Str& name, int okey, const Str& tag,
                                           int tagmin, int tagmax, const ItemTest& con, bool accurate,
                                           bool nocheckAct) {
  List<Ref<ItemThing>> found;
  auto take = [&](ItemThing* item) {
    found.Add(item);
    count -= item->get_FreeCount();
  };
  if (RemoteStorage* store = storeFor(npc)) {
    ItemThing* item = store->FindItem(name, tag, tagmin, tagmax, con);
    if (item && item->get_FreeCount() > 0) take(item);
  }
  // An okey of 0 means around the npc. Without an npc it stays 0, and the distance test below is
  // skipped.
  if (npc && okey == 0) okey = npc->Key;
  Map* map = currentMap();
  for (int id : GetItems(name, tag)) {
    if (count < 1) break;
    ItemThing* item = thingOf<ItemThing>(id);
    if (!takes(item, nocheckAct) || (!name.empty() && item->def->Name != name)) continue;
    // Squares are compared to spare the root. int64_t keeps r * r from overflowing, which an int
    // does from 46341 up.
    if (okey > 0 && GridMgr::Inst->sqrDistance(okey, item->Key) > int64_t(r) * r) continue;
    if ((!tag.empty() && !tagLevel(item, tag, tagmin, tagmax)) || (con && !con(item))) continue;
    if (!npc || map->CheckPath(npc, item->Key)) take(item);
  }
  // accurate makes it all or nothing: a shortfall gives a null list instead of the part that was
  // found.
  return accurate && count > 0 ? nullptr : found;
}

ItemThing* ThingsData::HighTag(ItemThing* t1, ItemThing* t2, const Str& tag, int tagmin, int tagmax) const {
  // A tie goes to t1, and callers pass the stored item there, so the store wins it. With one item
  // missing the other is returned, which may be null too.
  if (!t1 || !t2) return t1 ? t1 : t2;
  return tagLevel(t2, tag, tagmin, tagmax) > tagLevel(t1, tag, tagmin, tagmax) ? t2 : t1;
}

ItemThing* ThingsData::FindItem(Npc* npc, int r, const Str& name, int okey, bool issort, const Str& tag, int tagmin,
                                int tagmax, const ItemTest& con, bool StrictSort) {
  RemoteStorage* store = storeFor(npc);
  ItemThing* stored = store ? store->FindItem(name, tag, tagmin, tagmax, con) : nullptr;
  if (!stored) return _FindItem(npc, r, name, okey, issort, tag, tagmin, tagmax, con, StrictSort);
  // Without a tag or StrictSort the stored item is good enough, however near a better one lies on
  // the map.
  if (tag.empty() || !StrictSort) return stored;
  int level = tagLevel(stored, tag, tagmin, tagmax);
  // The map isn't searched for more once the level is above 9 or has reached tagmax.
  if (level > 9 || level >= tagmax) return stored;
  // The stored level becomes the lower limit for the map. With 4 in the store and tagmax 8, a
  // level 6 on the map wins, while another 4 loses the tie to the store.
  return HighTag(stored, _FindItem(npc, r, name, okey, issort, tag, level, tagmax, con, true), tag, tagmin, tagmax);
}

// Keeps the item with the lowest score, the squared distance from okey. With issort a level takes
// off 1000: level 2 at 30 cells has 900 - 2000 = -1100 and beats level 1 at 5 cells with 25 - 1000
// = -975.
ItemThing* ThingsData::_FindItem(Npc* npc, int r, const Str& name, int okey, bool issort, const Str& tag, int tagmin,
                                 int tagmax, const ItemTest& con, bool StrictSort) {
  if (npc && okey == 0) okey = npc->Key;
  Map* map = currentMap();
  bool ours = npc && npc->get_IsPlayerThing();
  ItemThing* best = nullptr;
  int64_t bestScore = INT32_MAX;
  int bestLevel = 0;
  for (int id : GetItems(name, tag)) {
    ItemThing* item = thingOf<ItemThing>(id);
    if (!takes(item, false) || (!name.empty() && item->def->Name != name)) continue;
    int64_t score = GridMgr::Inst->sqrDistance(okey, item->Key);
    // The dark rules out items for the player's own people only; for others, or with no npc, it
    // doesn't matter.
    if (score > int64_t(r) * r || (ours && map->IsInDark(item->Key, true))) continue;
    int level = tag.empty() ? 0 : tagLevel(item, tag, tagmin, tagmax);
    // StrictSort bars levels below that of the best so far. A higher level still has to win by its
    // score.
    if (!tag.empty() && (level == 0 || (StrictSort && level < bestLevel))) continue;
    if (issort) score -= int64_t(level) * 1000;
    // con runs just for items that would become the best, so it must not count on seeing them all.
    // On equal scores the earlier item stays.
    if (score >= bestScore || (con && !con(item))) continue;
    if (npc && !map->CheckPath(npc, item->Key, Touch, {.any = true, .seen = ours})) continue;
    best = item;
    bestScore = score;
    bestLevel = level;
  }
  return best;
}

ItemThing* ThingsData::FindItemByLables(Npc* npc, int r, const List<g_emItemLable>& lables, int okey, bool issort,
                                        const List<Str>& Restricts, const Str& tag, int tagmin, int tagmax,
                                        const ItemTest& con, int need) {
  RemoteStorage* store = storeFor(npc);
  ItemThing* stored = store ? store->FindItemByLabels(lables, Restricts, tag, tagmin, tagmax, con) : nullptr;
  // With no tag there is nothing to compare, so the stored item is taken. need isn't applied to
  // the store, only to the map search below.
  if (stored && (tag.empty() || tagLevel(stored, tag, tagmin, tagmax) > 9)) return stored;
  ItemThing* there = _FindItemByLables(npc, r, lables, okey, issort, Restricts, tag, tagmin, tagmax, con, need);
  return stored ? HighTag(stored, there, tag, tagmin, tagmax) : there;
}

ItemThing* ThingsData::_FindItemByLables(Npc* npc, int r, const List<g_emItemLable>& lables, int okey, bool issort,
                                         const List<Str>& Restricts, const Str& tag, int tagmin, int tagmax,
                                         const ItemTest& con, int need) {
  if (okey == 0 && !npc) return nullptr;  // near to what?
  if (okey == 0) okey = npc->Key;
  Map* map = currentMap();
  WorldWarehouse* warehouse = World::Instance->Warehouse;
  ItemThing* best = nullptr;
  int64_t bestScore = INT32_MAX;
  // Labels have no index here, so this goes through the items of the whole map.
  for (auto& held : GetTypeThing(g_emThingType::Item)) {
    auto item = as<ItemThing>(held.get());
    ItemData* data = item->def->Item;
    if (!takes(item, false) || map->IsInDark(item->Key, true)) continue;
    // A list that is not given sets no limit.
    if ((lables && !lables.Contains(data->Lable)) || (Restricts && !Restricts.Contains(item->def->Name))) continue;
    if (need > 0) {
      // For a material, need is converted by GetCostCount(); for other items it is the number of
      // pieces. It is held against the warehouse's count for that name, not against this one
      // stack.
      int needed = data->BeMaterial ? data->BeMaterial->GetCostCount(need) : need;
      if (warehouse->GetItemCount(item->def->Name) < needed) continue;
    }
    int64_t score = GridMgr::Inst->sqrDistance(okey, item->Key);
    if (score > int64_t(r) * r) continue;
    if (!tag.empty()) {
      int level = tagLevel(item, tag, tagmin, tagmax);
      if (level == 0) continue;
      // One level outweighs 100 cells of distance, as 100 * 100 = 10000. The score decides only
      // with issort; otherwise the first item that passes is returned.
      score -= int64_t(level) * 10000;
    }
    if ((issort && score >= bestScore) || (con && !con(item))) continue;
    if (npc && !map->CheckPath(npc, item->Key)) continue;
    if (!issort) return item;
    best = item;
    bestScore = score;
  }
  return best;
}

// --- Buildings ---

bool ThingsData::permits(BuildingThing* building, Npc* npc, bool checkowner) {
  // npc must not be null. A building that can have owners but has none yet is open to everybody as
  // far as owners go.
  if (checkowner && building->def->Building->OwnerCount > 0 && !building->Owners.empty() &&
      !building->Owners.Contains(npc))
    return false;
  AreaRoom* room = building->AtRoom;
  switch (building->Permission) {
    // Outside a room this permission excludes nobody.
    case g_emBuildingPermission::JustRoom: return !room || room->m_lisOwner.Contains(npc);
    case g_emBuildingPermission::Worker: return npc->Rank == g_emNpcRank::Worker;
    case g_emBuildingPermission::Disciple: return npc->get_IsDisciple();
    default: return true;
  }
}

// Finds the half-open range of buildings with the name's hash; the list must be sorted by
// NameHash. In 3, 7, 7, 9 the hash 7 gives {1, 3}, and 8 gives the empty {3, 3}. Different names
// can share a hash, so the caller still compares names.
static std::pair<int, int> runOf(const List<Ref<Thing>>& buildings, const Str& name) {
  auto& items = const_cast<List<Ref<Thing>>&>(buildings).items();
  int hash = int(GMathUtl::HashString(name));
  auto from = std::lower_bound(items.begin(), items.end(), hash, [](auto& t, int h) { return t->def->NameHash < h; });
  auto to = std::upper_bound(from, items.end(), hash, [](int h, auto& t) { return h < t->def->NameHash; });
  return {int(from - items.begin()), int(to - items.begin())};
}

// Picks the working building with the lowest score: squared distance, less 10 for each tag level
// and 100 for the npc's own bed. Level 3 at 6 cells has 36 - 30 = 6, as has level 1 at 4 cells
// with 16 - 10; the one met first stays.
BuildingThing* ThingsData::FindBuilding(const List<Ref<Thing>>& buildings, Npc* npc, int r, const Str& tag,
                                        SearchBuildingInfo* searchInfo) {
  if (buildings.empty()) return nullptr;
  Ref<SearchBuildingInfo> info = searchInfo ? searchInfo : new SearchBuildingInfo;
  List<Str> names;
  // In a sorted list the tag is turned into building names, so short ranges are searched instead
  // of the whole list.
  if (info->binsearch && info->thingname.empty() && !tag.empty()) names = ThingMgr::Instance->GetBuildNamesByTag(tag);
  // The single name may be empty; it then matches every building and makes the loop below run over
  // the whole list.
  if (names.empty()) names = {info->thingname};
  // Guests stay out of danger.
  bool isGuest = npc && RuntimeVar::get_Var()->OpenNpcLeaveDanger > 0 && !npc->get_IsRealPlayerThing();
  int from = npc && info->okey < 1 ? npc->Key : info->okey;
  BuildingThing* best = nullptr;
  int64_t bestScore = INT32_MAX;
  for (const Str& name : names) {
    auto [begin, end] = info->binsearch && !name.empty() ? runOf(buildings, name) : std::pair(0, buildings.Count());
    for (int i = begin; i < end; ++i) {
      auto b = as<BuildingThing>(buildings[i].get());
      if (!b || !b->IsValid || b->get_BuildingState() != g_emBuildingState::Working) continue;
      if (!name.empty() && b->def->Name != name) continue;
      if (npc && !permits(b, npc, info->checkowner)) continue;
      if (isGuest && !npc->CheckKeyStayOK(b->Key, true)) continue;
      int64_t score = GridMgr::Inst->sqrDistance(from, b->Key);
      // An r of 0 or less sets no limit. The test comes before the deductions, so a high level or
      // the own bed doesn't stretch the radius.
      if (r > 0 && score > int64_t(r) * r) continue;
      if (!tag.empty()) {
        int level = tagLevel(b, tag, info->tagmin, info->tagmax);
        if (level == 0) continue;
        score -= level * 10;
      }
      if (npc && npc->MyBed == b) score -= 100;
      if ((info->issort && score >= bestScore) || (info->con && !info->con(b))) continue;
      if (info->needworkspace && b->CheckWorkSpace(false) <= 0) continue;
      // Looking for a way is left to the end, for buildings that passed all other tests.
      if (npc && !info->nopath && !b->GetWalkAbleTouchGrid(npc->Key, {.any = true, .seen = npc->get_IsPlayerThing()}))
        continue;
      if (!info->issort) return b;
      best = b;
      // The best is carried from name to name, so with issort all names of a tag compete.
      bestScore = score;
    }
  }
  return best;
}

BuildingThing* ThingsData::FindBuilding(Npc* npc, int r, const Str& tag, SearchBuildingInfo* searchInfo) {
  // binsearch stays as the caller has set it; this overload doesn't turn it on.
  return FindBuilding(GetTypeThing(g_emThingType::Building), npc, r, tag, searchInfo);
}

BuildingThing* ThingsData::FindBuilding(const List<Ref<Thing>>& buildings, Npc* npc, int r, const Str& tag, int okey,
                                        bool needworkspace, bool issort, int tagmin, int tagmax,
                                        const BuildingTest& con, const Str& thingname, bool checkowner) {
  auto info = make<SearchBuildingInfo>();
  info->okey = okey;
  info->needworkspace = needworkspace;
  info->issort = issort;
  info->tagmin = tagmin;
  info->tagmax = tagmax;
  info->con = con;
  info->thingname = thingname;
  info->checkowner = checkowner;
  info->binsearch = buildings == GetTypeThing(g_emThingType::Building);  // only these are sorted
  return FindBuilding(buildings, npc, r, tag, info);
}

BuildingThing* ThingsData::FindBuilding(Npc* npc, int r, const Str& tag, int okey, bool needworkspace, bool issort,
                                        int tagmin, int tagmax, const BuildingTest& con, const Str& thingname,
                                        bool checkowner) {
  return FindBuilding(GetTypeThing(g_emThingType::Building), npc, r, tag, okey, needworkspace, issort, tagmin, tagmax,
                      con, thingname, checkowner);
}

// Returns the nearest fitting buildings, more than one if they are equally far. With r 5 the limit
// starts at 25; one at 9 lowers it to 9, a second at 9 joins it, and a cell at 16 returns false.
List<Ref<BuildingThing>> ThingsData::FindBuildingsNearly(int r, int okey, const BuildingTest& con,
                                                         const Str& thingname) {
  auto found = List<Ref<BuildingThing>>::make();
  int nearest = r * r;
  GridMgr::Inst->DoAroundKey(okey, r, [&](int, int key) {
    auto b = as<BuildingThing>(GetThingAtGrid(key, g_emThingType::Building));
    if (!b || !b->IsValid || b->get_BuildingState() != g_emBuildingState::Working) return true;
    if (!thingname.empty() && b->def->Name != thingname) return true;
    // Measured to the visited cell, not to the building's Key, so a large building counts by the
    // part that is met. Contains() below keeps its other cells from adding it again.
    int away = GridMgr::Inst->sqrDistance(okey, key);
    if (away > nearest) return false;
    if ((con && !con(b)) || found.Contains(b)) return true;
    if (away < nearest) found.Clear();
    nearest = away;
    found.Add(b);
    return true;
  });
  return found;
}

// Neither validity nor building state is tested, unlike in the searches above, so buildings that
// aren't working are listed too.
template <class Test>
static List<Ref<BuildingThing>> allBuildings(const List<Ref<Thing>>& things, Test test) {
  List<Ref<BuildingThing>> found;
  for (auto& thing : things)
    if (test(thing.get())) found.Add(as<BuildingThing>(thing.get()));
  return found;
}
List<Ref<BuildingThing>> ThingsData::FindBuildingForTag(const Str& tag) const {
  return allBuildings(GetTypeThing(g_emThingType::Building),
                      [&](Thing* t) { return tagLevel(t, tag, 1, INT32_MAX) > 0; });
}
List<Ref<BuildingThing>> ThingsData::FindBuildingForName(const Str& name) const {
  return allBuildings(GetTypeThing(g_emThingType::Building), [&](Thing* t) { return t->def->Name == name; });
}

}  // namespace Tolvaran
