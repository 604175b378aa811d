// Putting items down, and the store that lies beside the map.
#include "core/log/log.h"
#include "defs/enums/thing_type.h"
#include "defs/most_made.h"
#include "defs/thing_def.h"
#include "game/by_weight.h"
#include "map/map.h"
#include "map/running.h"
#include "map/things_data.h"
#include "practice/esoterica_def.h"
#include "practice/esoterica_mgr.h"
#include "things/heaps.h"
#include "things/item_defs.h"
#include "things/item_random_machine.h"
#include "things/item_thing.h"
#include "things/remote_storage.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_mgr.h"
#include "work/orders/base_commands.h"
#include "work/orders/give.h"

namespace Tolvaran {

// Puts items onto cells near a wanted one and moves counts between the map and SpaceRing. Drop
// lists are first turned into groups and books; the groups then go through DropItems, which makes
// things of a stuff one heap at a time and leaves the others to DropOriginalItems. Cells are
// searched around the key, with GirdCanDrop deciding which will do. What is returned may be a
// stack that lay there before, so callers must go on with the result and not with what they passed
// in.
constexpr int SearchRadius = 50;

static ItemThing* itemOn(Map* map, int key) { return map->Things->GetItemAtGrid(key); }

// What nobody has found yet isn't forbidden: it is found with what falls onto it.
static bool takesMore(ItemThing& stack) { return !stack.BeFound || Heaps::takesMore(stack); }

// The order covers the whole stack, also one that grew in somebody's hand.
static void orderCarry(ItemThing* item, float wait = 0) {
  // Only what the order doesn't cover yet is added. With 50 in the stack, TotalCount 30 and
  // DidCount 10, 20 are still to be carried, so 30 are missing.
  if (auto carry = as<CommandCarry>(item->CheckCommandSingle("Carry"))) {
    int missing = item->Count - (carry->TotalCount - carry->DidCount);
    if (missing > 0) carry->AddCount(missing);
  }
  Command* order = giveOnce<CommandCarry>(item);
  if (order && wait > 0) order->RefushCreateTime(wait);
}

// Looks for a cell first and changes the item only afterwards. After a merge the item is removed
// and the stack is returned, so the caller's old pointer must not be used any more.
ItemThing* Map::DropItem(ItemThing* item, int key, bool beFound, bool needcarry, bool noself, bool needclick,
                         float carrywait, bool dispersed, bool trycombie, const List<int>& nokey) {
  // An item with AtG set is left as it is, without new marks or orders.
  if (!item || item->AtG) return item;
  if (key < 1) {
    KLog::Err("DropItem In Key Zero");
    return item;
  }
  if (item->Count <= 0) {
    KLog::Err("Item Count <= 0");
    ThingMgr::Instance->RemoveThing(item, true);
    return item;
  }
  ItemThing* stack = nullptr;
  // Stays the wanted cell if the search finds nothing better.
  int place = key;
  // A wish to keep things apart outweighs the wish to stack them.
  bool combine = trycombie && !dispersed;
  GridMgr::Inst->DoAroundKey(key, SearchRadius, [&](int, int at) {
    if ((noself && at == key) || nokey.Contains(at)) return true;
    if (!GirdCanDrop(at, item->Count, item->def, dispersed)) return true;
    // The first empty cell ends the search, so a stack is joined only if it is met before one.
    // Without combine, occupied cells are passed over.
    ItemThing* there = itemOn(this, at);
    if (!there) {
      place = at;
      return false;
    }
    if (combine && Heaps::fitTogether(*there, *item) && takesMore(*there)) stack = there;
    return stack == nullptr;
  });
  // Here place may still be the key as it was given, which has only been tested for being above
  // zero.
  if (!stack && !KeyVaild(place)) {
    KLog::Err("{0} can't be dropped on {1}, which is no cell of the map", item->def->Name, place);
    return item;
  }
  if (stack) {
    // The counts are joined before the order is given, because orderCarry reads the stack's Count
    // to see how much is missing.
    Heaps::add(*stack, *item);
    if (beFound) stack->FoundMe();
    if (needcarry) orderCarry(stack, carrywait);
    if (needclick) stack->NeedClick = true;
    ThingMgr::Instance->RemoveThing(item, true);
    return stack;
  }
  if (needclick) item->NeedClick = true;
  if (needcarry) orderCarry(item, carrywait);
  item->SetPostion(place);
  if (beFound) item->FoundMe();
  return item;
}

// Limits a count to what fits into MostMade heaps of the given size, so that a huge number can't
// fill the map with things. The rest is only logged, not kept for later.
static int atMostDropped(const Str& itemname, int count, int inHeap) {
  const int kept = mostMadeOf(count, inHeap);
  if (kept < count)
    KLog::Warn("Only {0} of {1} {2} are dropped: no more than {3} heaps at once.", kept, count, itemname, MostMade);
  return kept;
}

// Handles items whose definition names stuff categories; stuff and addq matter only for these. A
// count of zero or less gives a null list, not an empty one. With a key of zero or less the heaps
// are made but not placed.
List<Ref<ItemThing>> Map::DropItems(const Str& itemname, const Str& stuff, int count, int key, bool beFound,
                                    bool needcarry, float ling, float addq, bool needclick, bool dispersed) {
  if (count <= 0) return nullptr;
  ThingDef* def = ThingMgr::Instance->GetDef(g_emThingType::Item, itemname);
  bool isMade = def && def->Item && def->Item->BeMade && def->Item->BeMade->StuffCategories;
  if (!isMade) return DropOriginalItems(itemname, count, key, beFound, needcarry, ling, needclick, dispersed);
  auto dropped = List<Ref<ItemThing>>::make();
  const int most = std::max(def->MaxStack, 1);
  for (int left = atMostDropped(itemname, count, most); left > 0;) {
    int n = std::min(left, most);
    left -= n;
    ItemThing* item = ItemRandomMachine::RandomItem(itemname, stuff, 0, 12, addq);
    if (!item) break;
    // Each heap gets its part of the whole ling. For 25 items, a MaxStack of 10 and 50 ling, the
    // heaps of 10, 10 and 5 get 20, 20 and 10. The divisor is the count asked for, so a limited
    // drop also hands out less ling.
    item->AddLing(ling * n / count);
    item->ChangeCount(n);
    dropped.Add(
        key > 0 ? DropItem(item, key, {.found = beFound, .carry = needcarry, .click = needclick, .apart = dispersed})
                : item);
  }
  return dropped;
}

// Fills up like stacks and makes new ones on empty cells until nothing is left or the search
// radius is used up. The result can therefore hold fewer items than were asked for.
List<Ref<ItemThing>> Map::DropOriginalItems(const Str& itemname, int count, int key, bool beFound, bool needcarry,
                                            float ling, bool needclick, bool dispersed) {
  if (count <= 0) return nullptr;
  ThingMgr& things = *ThingMgr::Instance;
  ThingDef* def = things.GetDef(g_emThingType::Item, itemname);
  auto dropped = List<Ref<ItemThing>>::make();
  if (!def) return dropped;
  int most = std::max(def->MaxStack, 1), left = atMostDropped(itemname, count, most);
  float each = ling / count;
  // Called for new heaps and grown stacks alike, once the n items are in, so that the carry order
  // sees the full count. It also lowers left, which both loops below depend on to end.
  auto finish = [&](ItemThing* item, int n) {
    item->AddLing(each * n);
    if (beFound) item->FoundMe();
    if (needcarry) orderCarry(item);
    dropped.Add(item);
    left -= n;
  };
  if (key < 1) {  // not placed
    while (left > 0) {
      int n = std::min(left, most);
      ItemThing* item = things.AddItemThing(0, itemname, this, n, needclick);
      if (!item) break;
      finish(item, n);
    }
    return dropped;
  }
  GridMgr::Inst->DoAroundKey(key, SearchRadius, [&](int, int at) {
    if (!GirdCanDrop(at, left, def)) return true;
    if (ItemThing* there = itemOn(this, at)) {
      // A stack may take only a part. With a MaxStack of 100, 90 lying there and 25 left, 10 go
      // onto it and 15 on to the next cells. A full stack gives 0 and is passed over.
      int n = std::min(most - there->Count, left);
      if (dispersed || !Heaps::isSame(there->def, def) || n <= 0 || !takesMore(*there)) return true;
      Heaps::addNew(*there, n);
      // New items bring the ling of their definition with them; the extra share from the caller is
      // added in finish.
      if (def->Ling) there->AddLing(n * def->Ling->LingNum);
      finish(there, n);
      // This takes the order from the whole stack, also for what lay there before.
      if (!needcarry) there->RemoveCommand("Carry");
    } else {
      int n = std::min(left, most);
      ItemThing* item = things.AddItemThing(at, itemname, this, n, needclick);
      if (!item) return false;
      finish(item, n);
    }
    return left > 0;
  });
  return dropped;
}

// --- Drop lists ---

static bool meets(DropItemData* entry, Thing* thing) {
  // Without a thing to test, or without a condition, an entry passes.
  return !thing || !entry->Condition || World::Instance->CheckActionCondition(entry->Condition, thing);
}

Ref<ItemGroup> Map::ItemGroupFromDropdata(DropItemData* dropdata, Thing* thing, float countfix) {
  if (dropdata->ThingDef.empty() || !meets(dropdata, thing)) return nullptr;
  // A Rate of 1 or more always passes.
  if (World::RandomRange(0.f, 1.f) > dropdata->Rate) return nullptr;
  // Rounded up, so a small share still gives something: 3 at a countfix of 0.5 make 2.
  int count = int(std::ceil(dropdata->Count * countfix));
  if (count == 0) return nullptr;
  auto group = make<ItemGroup>(dropdata->ThingDef, count);
  group->Stuff = dropdata->Stuff;
  return group;
}

List<Ref<ItemThing>> Map::DropItems(const List<Ref<DropItemData>>& dropdatas, Thing* thing, int key, float countfix,
                                    bool befound, bool needcarry, float ling, int mode, bool needclick,
                                    bool dispersed) {
  return DropItemsEx(dropdatas, thing, key, countfix, befound, needcarry, ling, mode, needclick, dispersed);
}

// Works in two steps: first the entries are chosen and weighed, then everything is dropped. The
// ling can't be shared out earlier, as each share needs the total weight. ThingType 0 is an item,
// 1 a book; other values drop nothing. onDrop is called on choosing, before the thing exists.
List<Ref<ItemThing>> Map::DropItemsEx(const List<Ref<DropItemData>>& dropdatas, Thing* thing, int key, float countfix,
                                      bool befound, bool needcarry, float ling, int mode, bool needclick,
                                      bool dispersed, const Action<DropItemData*>& onDrop,
                                      const Fn<bool(DropItemData*)>& checkDrop) {
  struct Taken {
    Ref<ItemGroup> items;
    float weight;
  };
  std::vector<Taken> groups;
  std::vector<Str> books;
  float total = 0;
  auto belongsToThisGame = [](const Str& book) {
    EsotericaDef* def = EsotericaMgr::Instance ? EsotericaMgr::Instance->GetEsotericaDef(book) : nullptr;
    return !def || def->IsInstalled();
  };
  auto take = [&](DropItemData* entry, const Ref<ItemGroup>& group) {
    ThingDef* def = group ? itemDefOrNull(group->Name) : nullptr;
    if (!def || def->get_HideByDLC()) return;
    // Larger counts and higher rates of the item's own definition weigh more; a rate below 1
    // counts as 1, so that no group is left without weight.
    float weight = float(group->Count * std::max(def->Rate, 1));
    groups.push_back({group, weight});
    total += weight;
    if (onDrop) onDrop(entry);
  };
  auto takeBook = [&](DropItemData* entry) {
    if (!World::RandomRate(entry->Rate) || !belongsToThisGame(entry->ThingDef)) return;
    books.push_back(entry->ThingDef);
    if (onDrop) onDrop(entry);
  };
  if (mode == 0) {                 // each has its own chance
    for (Ref entry : dropdatas) {  // the functions may change the list
      if (checkDrop && !checkDrop(entry)) continue;
      if (entry->ThingType == 1) takeBook(entry);
      if (entry->ThingType == 0) take(entry, ItemGroupFromDropdata(entry, thing, countfix));
    }
  } else {  // one of all
    std::vector<DropItemData*> possible;
    for (Ref entry : dropdatas) {
      if (entry->ThingDef.empty() || !meets(entry, thing) || (checkDrop && !checkDrop(entry))) continue;
      if (entry->ThingType == 1 && !belongsToThisGame(entry->ThingDef)) continue;
      // Entries that take would refuse are sorted out before the draw; otherwise the one draw
      // could be spent on nothing.
      if (entry->ThingType == 0)
        if (ThingDef* def = itemDefOrNull(entry->ThingDef); !def || def->get_HideByDLC()) continue;
      possible.push_back(entry);
    }
    DropItemData* entry = possible.empty() ? nullptr : possible[placeByWeight(possible, byRate)];
    if (entry && entry->ThingType == 1) takeBook(entry);
    if (entry && entry->ThingType == 0) {
      // Built directly and not by ItemGroupFromDropdata, because the Rate has already counted in
      // the draw and would be rolled a second time.
      auto group = make<ItemGroup>(entry->ThingDef, int(std::ceil(entry->Count * countfix)));
      group->Stuff = entry->Stuff;
      take(entry, group);
    }
  }
  List<Ref<ItemThing>> dropped;
  for (auto& [items, weight] : groups) {
    // Weights of 30 and 10 split 80 ling into 60 and 20.
    float share = total > 0 ? ling * weight / total : 0;
    dropped.AddRange(
        DropItems(items->Name, items->Stuff, items->Count, key, befound, needcarry, share, -1, needclick, dispersed));
  }
  // Books take no part in the ling, and are found and carried by the defaults of Drop, whatever
  // befound and needcarry say.
  for (const Str& name : books)
    if (ItemThing* book = ThingMgr::Instance->AddSysEsotericaItem(0, name, this))
      dropped.Add(DropItem(book, key, {.click = true}));
  return dropped;
}

// --- The store beside the map ---

bool Map::IsSpaceRingOpen() const { return SpaceRing && SpaceRing->get_CanUse(); }

// False means that nothing was stored and the caller still has to deal with the items.
bool Map::AddToSpaceRing(const Str& item, int count) {
  if (!IsSpaceRingOpen() || !ThingMgr::RemoteItemType.ContainsKey(item)) return false;
  SpaceRing->AddStorage(item, count);
  return true;
}
int Map::GetSpaceRingItemCount(const Str& itemName) const {
  return IsSpaceRingOpen() ? SpaceRing->GetItemCount(itemName) : 0;
}

// Takes from the store first, then from what lies on the map. For 10 wanted, 4 stored and two
// heaps of 5, it takes 4, then 5 from the last heap and 1 from the other. If there isn't enough,
// the result is false, but what was taken stays taken; callers who need all or nothing must count
// beforehand.
bool Map::CostItemInMap(const Str& itemName, int itemcount) {
  if (int stored = std::min(GetSpaceRingItemCount(itemName), itemcount); stored > 0) {
    SpaceRing->AddStorage(itemName, -stored);
    itemcount -= stored;
  }
  // A copy, since using up a heap may change the list while it is walked through.
  List<int> ids = Things->GetNameItemList(itemName).copy();
  for (int i = ids.Count() - 1; i >= 0 && itemcount > 0; --i) {
    auto item = as<ItemThing>(ThingMgr::Instance->FindThingByID(ids[i]));
    if (!item || !item->AtG) continue;
    int cost = std::min(itemcount, item->get_FreeCount());
    if (cost <= 0) continue;
    item->SubCount(cost);
    itemcount -= cost;
  }
  return itemcount < 1;
}

// Moves the free count of each suitable item into the store, which keeps only a name and a number.
// SpaceRing must exist when this is called. An invalid tokey only leaves out the flying effects.
void Map::CollectToRemoteStorage(int tokey) {
  constexpr int MostEffects = 30;
  int effects = KeyVaild(tokey) ? MostEffects : 0;
  Vec3 target = effects ? GridMgr::Inst->Grid2Pos(tokey) : Vec3();
  std::vector<Ref<ItemThing>> used;
  for (auto& [name, kind] : ThingMgr::RemoteItemType) {
    for (int id : Things->GetNameItemList(name)) {
      auto item = as<ItemThing>(ThingMgr::Instance->FindThingByID(id));
      if (!item || item->InWhoseBag > 0 || item->InWhoseHand > 0 || !item->AtG || !item->get_Actable()) continue;
      // Nothing else is kept of it. A mod may name whatever it likes, also swords and clothes.
      const bool isEquipment = item->StuffDef && item->def->Item && item->def->Item->Equip;
      const bool onlyCounts = item->get_CanStack() && !item->isOneOfItsKind() && !isEquipment;
      // Items in the dark stay where they are, and so does whatever a bare count couldn't
      // describe.
      if (IsInDark(item->Key, true) || !onlyCounts || item->get_FreeCount() < 1) continue;
      if (TongLingMgr::Instance && TongLingMgr::Instance->GetTongLingData(id)) continue;
      SpaceRing->AddStorage(name, item->get_FreeCount());
      if (effects-- > 0) Stage::Get().Fly(item->Pos, target, RemoteStorage::flightTime(), {1, 1, 1, 1});
      used.push_back(item);
    }
  }
  // Subtracted only after the loops, as an item that is used up could otherwise drop out of the
  // lists they run over. The Refs in used keep the items alive until then.
  for (auto& item : used) item->SubCount(item->get_FreeCount());
}

}  // namespace Tolvaran
