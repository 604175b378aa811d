/*
 * Decides whether a given NPC can serve an order to haul, fetch water, store, move or equip
 * something. Each CouldBeFind first checks that the order can still be served and reached. Where a
 * source or storage space is needed, it then searches the map and leaves the result in the order's
 * params. Orders with a count keep TotalCount and the lock m_cLock at the same number. Links to
 * requests and to other orders are kept as IDs, so pointers and event handlers are set up again in
 * OnAfterLoad.
 */
#include "work/orders/haul_commands.h"

#include "core/log/log.h"
#include "defs/building_data.h"
#include "defs/enums/collider_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_trade.h"
#include "map/enums/path_end_mode.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "story/enums/treasure_book_count_kind.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/space_thing.h"
#include "work/gone.h"
#include "work/jobs/water_jobs.h"
#include "work/orders/command_mgr.h"
#include "work/reach.h"
#include "work/toils/toil_on.h"
#include "work/water.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;

// TotalCount and the lock's own total must change together, since the free count that CouldBeFind
// checks would otherwise be measured against an old total.
static void grow(CommandMulCount* cmd, int total) {
  cmd->TotalCount = total;
  cmd->m_cLock->ChangeTotalCount(total);
}

// WaterKind tells which of the two params counts: Source for a building, SourceCell for open
// water. The other one isn't touched here, so read WaterKind first.
static void setWater(Command* cmd, BuildingThing* building, int cell) {
  building ? cmd->set(Param::Source, building) : cmd->set(Param::SourceCell, cell);
  cmd->set(Param::WaterKind, building ? JobCarryWater::FromBuilding : JobCarryWater::OpenWater);
}

// --- Requests of bags ---

void CommandBagBegItem::set_getdata(ThingsBag::GetingData* data) {
  // The pointer and the saved pair of IDs are changed together. Only the pair is marked as saved,
  // and OnAfterLoad finds the request again from it; without a request the pair is an empty list.
  getdata_ = data;
  getdataID = data ? List<int>{data->OwnerID, data->ID} : List<int>();
}

// The request must be set first, because the total and the lock are sized from its rcount. It may
// not be null here.
void CommandBagBegItem::given(ThingsBag::GetingData* wanted, ThingsBag::emBegType kind, g_emBehaviourWorkKind work) {
  set_getdata(wanted);
  BegType = kind;
  Workkind = work;
  TargetID = m_nOwnerID;
  TotalCount = getdata_->rcount;
  m_cLock = make<LockTool>(TotalCount, ID, true);
}

// Looks up the request again through its owner's bag. If the pair is incomplete, or the owner or
// its bag is gone, the order is finished instead of being left without a request.
void CommandBagBegItem::OnAfterLoad() {
  auto owner = getdataID.Count() > 1 ? thingOf<Thing>(getdataID[0]) : nullptr;
  if (!owner || !owner->Bag) {
    KLog::Err("{0}", getdataID.empty() ? 0 : getdataID[0]);
    return FinishCommand(true, /*debug=*/true);
  }
  getdata_ = owner->Bag->GetGetingData(getdataID[1]);
}

void CommandBagBegItem::OnFinished(bool did) {
  CommandCarry::OnFinished(did);
  clear(Param::Item);
}

// Only a WaterTank has its content counted; other buildings pass whatever the need. With a need of
// 3, a tank holding 2 is refused and one holding 3 passes. An empty tank is refused even for a
// need of 0.
static bool drawsWater(BuildingThing* building, int need) {
  if (building->def->Name != "WaterTank") return true;
  int held = building->Bag ? building->Bag->GetItemCount("Item_Water", {}, 0, 9999, 0, true) : 0;
  return held > 0 && held >= need;
}

// Clean open water.
static int waterCell(Npc* npc, int near) {
  auto map = npc->get_map();
  return map->Terrain->FindTerrain(npc->Key, seenWater(map), Mode_::OnPos, 0, 0, near);
}

// Prefers a building and falls back on open water. On success either building is set, or building
// is null and terrainkey is above 0.
bool CommandBagBegItem::FindWater(Npc* npc, Out<BuildingThing*> building, Out<int> terrainkey, int need) {
  terrainkey = -1;
  bool wellSeen = false;
  auto usable = [&](BuildingThing* b) {
    // Noted as a side effect of the search's filter, so a well counts as seen even if the search
    // doesn't return it in the end.
    wellSeen |= b->def->Name == "Well";
    return drawsWater(b, need);
  };
  building = npc->get_map()->Things->FindBuilding(npc, 9999, "Water",
                                                  {.from = get_GridKey(), .free = true, .best = true, .test = usable});
  if (building) return true;
  // A well that was tried but not returned rules out open water: the order fails for now and
  // doesn't send the NPC to a river cell.
  if (wellSeen) return false;
  terrainkey = waterCell(npc, get_GridKey());
  return terrainkey > 0;
}

bool CommandBagBegItem::findWater(Npc* npc) {
  BuildingThing* building = nullptr;
  int key = 0;
  if (!FindWater(npc, building, key, getdata_->count)) return false;
  setWater(this, building, key);
  return true;
}

// Whether the order names no item yet, or its item can still be chosen anew.
bool CommandBagBegItem::choosesByLables() const {
  // A named item may be chosen anew only while the request has labels, isn't restricted by
  // OnlyWorkOn and its lock count still covers the whole rcount.
  auto& want = *getdata_;
  bool untouched = want.lables && !get_OnlyWorkOn() && want.locktool && want.locktool->get_LockCount() >= want.rcount;
  return want.name.empty() || untouched;
}

// With a fixed name this is a plain search by name, starting at the owner. Otherwise it searches
// by labels and drops the former choice, even if nothing was found; CouldBeFind then enters the
// new item if the name is empty.
ItemThing* CommandBagBegItem::choose(Npc* npc) {
  auto& want = *getdata_;
  auto things = npc->get_map()->Things.get();
  int from = get_OwnerThing()->Key;
  if (!choosesByLables()) return things->FindItem(npc, 9999, want.name, from, true, want.tag, want.tagmin, want.tagmax);
  auto item = things->FindItemByLables(npc, 9999, want.lables, from, true, want.restricts, want.tag, want.tagmin,
                                       want.tagmax, {}, want.count);
  want.ClearRealItem();
  return item;
}

bool CommandBagBegItem::CouldBeFind(Npc* npc) {
  Thing* owner = get_OwnerThing();
  if (!getdata_ || get_FreeCount() <= 0 || !owner->IsValid) return false;
  if (owner->ThingType == g_emThingType::Building) {
    // A building that can't be walked through must be served from a cell beside it.
    bool beside = owner->def->ColliderKind == g_emColliderKind::NoPass;
    if (!owner->GetWalkAbleTouchGrid(as<Thing>(npc), {.beside = beside, .any = true, .seen = true})) return false;
  } else if (!canReach(npc, owner->Key, Mode_::OnPos)) {
    return false;
  }
  // A request fixed on water tries wells, tanks and open water first. If there are none, it goes
  // on below and looks for water lying about as an item.
  if (getdata_->name == "Item_Water" && !choosesByLables() && findWater(npc)) return true;
  Ref<ItemThing> item = choose(npc);
  if (!item || item->get_FreeCount() <= 0) return false;
  if (getdata_->name.empty()) {
    getdata_->SetRealItem(item->def, this);
    if (TotalCount != getdata_->rcount) grow(this, getdata_->rcount);  // a former choice may have needed fewer
  }
  // One stack may not be enough. With an rcount of 10 and 6 free in the chosen stack, 4 are
  // missing and further stacks of the same def are looked for from that stack's cell.
  if (int missing = getdata_->rcount - item->get_FreeCount(); missing > 0) {
    auto others =
        npc->get_map()->Things->FindItems(npc, 5, missing, item->def->Name, item->Key, getdata_->tag, getdata_->tagmin,
                                          getdata_->tagmax, [&](ItemThing* other) { return other != item; });
    auto ids = List<int>::make();
    for (auto& other : others) ids.Add(other->ID);
    // Cleared when no other stack is found, so that IDs from an earlier call don't stay behind.
    ids.empty() ? clear(Param::MoreItems) : set(Param::MoreItems, ids);
  }
  // An earlier call may have pointed this order at water. Without this, the order would name an
  // item and a kind of water at once.
  clear(Param::WaterKind);
  set(Param::Destination, owner);
  set(Param::Item, item);
  return true;
}

// --- Markers on containers ---

Command* CommandBagCarryItem::get_LinkCommand() const { return CommandMgr::Instance->FindCommandByID(LinkCMD); }

// The ID survives saving while the event handler has to be added again, which OnAfterLoad does. If
// the carrying order no longer exists by then, the marker finishes too.
void CommandBagCarryItem::given(Command* carrying) {
  LinkCMD = carrying->ID;
  carrying->EventOnFinished += method(this, &CommandBagCarryItem::OnLinkFinish);
}

void CommandBagCarryItem::OnAfterLoad() {
  if (auto link = get_LinkCommand())
    link->EventOnFinished += method(this, &CommandBagCarryItem::OnLinkFinish);
  else
    FinishCommand();
}

// The link is cut before finishing, so OnFinished finds no carrying order and doesn't try to
// finish it a second time.
void CommandBagCarryItem::OnLinkFinish(bool deleted) {
  LinkCMD = 0;
  FinishCommand(deleted);
}

// The marker's place is that of the carrying order while there is one, and its own place
// afterwards.
int CommandBagCarryItem::get_GridKey() {
  Command* link = get_LinkCommand();
  return link ? link->get_GridKey() : Command::get_GridKey();
}

// Handles the other direction: when the marker ends first, it takes the carrying order with it.
// The handler is removed beforehand, or finishing the link would call back into this marker.
void CommandBagCarryItem::OnFinished(bool did) {
  Command::OnFinished(did);
  if (Command* link = get_LinkCommand()) {
    link->EventOnFinished -= method(this, &CommandBagCarryItem::OnLinkFinish);
    LinkCMD = 0;
    link->FinishCommand(true);
  }
  if (did) countShelf();
}

// Ling wood on a shelf beside a cushion is worth a note.
void CommandBagCarryItem::countShelf() {
  Thing* shelf = get_OwnerThing();
  if (!shelf || shelf->def->Name != "Building_ItemShelf" || !shelf->Bag || !shelf->get_IsPlayerThing()) return;
  auto& items = shelf->Bag->m_lisItems;
  if (std::none_of(items.begin(), items.end(), [](auto& item) { return item->def->Name == "Item_LingWood"; })) return;
  // The first working cushion beside the shelf ends the search, so one delivery notes this at most
  // once, however many cushions there are.
  for (int key : GridMgr::Inst->GetNeighbor(shelf->Key)) {
    auto beside = as<BuildingThing>(shelf->get_map()->Things->GetThingAtGrid(key, g_emThingType::Building));
    if (beside && beside->def->Name == "Cushion" && beside->CanWork())
      return PlayerNews::note(g_emTreasureBookCountKind::Special, 1, {"JuLingAroundCushion"});
  }
}

// --- Trade areas ---

void CommandTradeCarry::SetTotal(int total) { grow(this, total); }

// The owner of this order is the item itself, so its cell is both the place to reach and the start
// of the search for space.
bool CommandTradeCarry::CouldBeFind(Npc* npc) {
  auto item = as<ItemThing>(get_OwnerThing());
  if (!item || !canReach(npc, item->Key, Mode_::OnPos)) return false;
  auto space = FindStorageSpace(item->Key, npc, 9999, get_NeedCount(), item, true);
  if (space) set(Param::Destination, space);
  return space;
}

// A space not bound to a def takes any item. A bound one takes only the same def, and only if both
// the space and the item allow stacking.
static bool takes(SpaceThing* space, ItemThing* item) {
  if (!space || !space->IsValid || !space->Lock || space->Lock->get_FreeCount() <= 0) return false;
  auto bound = space->get_LockThingDef();
  return !bound || (bound == item->def && !space->get_LockThingCantStack() && item->get_CanStack());
}

// Within an area, the first fitting slot in list order is taken, not the nearest. The slot at okey
// is skipped, so an item isn't carried to where it already lies. The distance counts only with
// needsort, and the path only if an NPC is given.
SpaceThing* CommandTradeCarry::FindStorageSpace(int okey, Npc* npc, int r, int, ItemThing* thing, bool needsort) {
  SpaceThing* found = nullptr;
  AreaMgr::Instance->CheckAreaObj([&](AreaBase* area) {
    if (!as<AreaTrade>(area)) return false;
    for (auto& slot : area->m_lisFreeSpace) {
      auto space = as<SpaceThing>(slot);
      if (!takes(space, thing) || space->Key == okey) continue;
      if (needsort && GridMgr::Inst->Distance(okey, space->Key) > float(r)) continue;
      if (npc && !npc->get_map()->CheckPath(npc, space->Key)) continue;
      found = space;
      return true;
    }
    return false;
  });
  return found;
}

// --- Moving things ---

bool CommandClearedCarry::CheckThing(Thing* thing, Npc* npc) {
  return thing && thing->AtG && CheckTouchPath(npc, thing, Mode_::OnPos) != 0;
}

Thing* CommandMoveThingTo::get_moveItem() const { return thingOf<Thing>(STargetId); }
bool CommandMoveThingTo::waitsForMod() {
  return Command::waitsForMod() || isGoneForNow(get_OwnerThing()) || isGoneForNow(get_moveItem());
}

// The owner is made actable if it isn't yet. A carrier of 0 leaves the order open to others,
// within the limits that CouldBeFind sets.
void CommandMoveThingTo::given(int thing, int count, int carrier) {
  STargetId = thing;
  Need = count;
  DoNpcId = carrier;
  if (Thing* owner = get_OwnerThing(); !owner->get_Actable()) owner->SetActable(true);
}

bool CommandMoveThingTo::CheckThing(Thing* thing, Npc* npc) {
  return thing && thing->AtG && CheckTouchPath(npc, thing, Mode_::OnPos) != 0;
}

bool CommandMoveThingTo::CouldBeFind(Npc* npc) {
  if (!CheckThing(get_OwnerThing(), npc)) return false;
  Thing* item = get_moveItem();
  // No item is fine here, as the order is then only a walk to the owner. If there is one, it can't
  // be the NPC itself, must have something left to take and must be reachable.
  if (item && (item == npc || allTaken(item) || !CheckThing(item, npc))) return false;
  // A named carrier is the only one who may do it. Without one, disciples are left out except in
  // fight mode.
  if (DoNpcId >= 1) return DoNpcId == npc->ID;
  return !npc->get_IsDisciple() || GameWatch::Instance()->Mode == g_emGameMode::Fight;
}

// --- Water for tanks ---

void CommandCarryWater::AddCount(int count) { grow(this, TotalCount + count); }

bool CommandCarryWater::CouldBeFind(Npc* npc) {
  Thing* owner = get_OwnerThing();
  if (get_FreeCount() <= 0 || !owner->IsValid) return false;
  bool building = owner->ThingType == g_emThingType::Building;
  if (!(building ? canTouch(npc, owner) : canReach(npc, owner->Key, Mode_::Touch))) return false;
  // Buildings of the owner's own def are no source, or water would just be carried from one tank
  // to another.
  auto other = [owner](BuildingThing* b) { return b->def != owner->def; };
  auto source = npc->get_map()->Things->FindBuilding(
      npc, 100, "Water", {.from = get_GridKey(), .free = true, .best = true, .test = other});
  // Open water is looked for only when no building was found. The 0 is never used as a cell,
  // because setWater takes the building in that case.
  int key = source ? 0 : waterCell(npc, get_GridKey());
  if (!source && key < 1) return false;
  setWater(this, source, key);
  return true;
}

// --- Equipping ---

bool CommandEquipItem::CheckRemoveAble() {
  auto item = get_item();
  return !item || !item->AtG || isGone(get_OwnerThing());
}

// Anybody who reaches the item may serve the order, but the owner only while able to act. The way
// from the item to the owner isn't checked here.
bool CommandEquipItem::CouldBeFind(Npc* npc) {
  auto owner = as<Npc>(get_OwnerThing());
  auto item = get_item();
  if (!owner || owner->IsCorpse || owner->get_IsDeath() || !item || !item->IsValid) return false;
  return (npc != owner || npc->get_CanDoAction()) && canReach(npc, item->Key, Mode_::Touch);
}

}  // namespace Tolvaran

#include "work/orders/haul_commands.inc"
