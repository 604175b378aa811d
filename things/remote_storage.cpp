/*
 * Keeps a store of items as amounts by name, each amount represented by one item thing. Storage
 * holds the truth; AddStorage changes it and brings the standing item, the indices by tag and
 * label and the food and drug totals into line. StorageWanted holds amounts set aside, which
 * GetItemCount subtracts. Taking out splits a part off the standing item, books it through
 * AddStorage and cuts it into stacks. After loading, AfterLoad rebuilds the indices and totals
 * from Storage.
 */
#include "things/remote_storage.h"

#include "defs/enums/thing_type.h"
#include "defs/most_made.h"
#include "defs/thing_def.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "things/buildings/building_thing.h"
#include "things/enums/item_lable.h"
#include "things/item_defs.h"
#include "things/item_thing.h"
#include "things/tag_data.h"
#include "things/thing_by_id.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

static Map* map() { return World::Instance->map; }

void RemoteStorage::NotifyBuildingState(BuildingThing* building, bool working) {
  if (working)
    WorkingBuild.Add(building->ID);
  else
    WorkingBuild.Remove(building->ID);
}

// --- Amounts ---

int RemoteStorage::GetItemCount(const Str& name) const {
  return name.empty() ? 0 : std::max(Storage.get(name) - StorageWanted.get(name), 0);
}

int RemoteStorage::GetLabelCount(g_emItemLable lable) const {
  int sum = 0;
  for (auto& name : ItemLabel2Name.get(int(lable))) sum += GetItemCount(name);
  return sum;
}

// Gives the amount not set aside, so a name can be reported with 0.
void RemoteStorage::ForeachItemInStorage(const Action<Str, int>& f) const {
  if (!f) return;
  for (auto& name : Storage.Keys()) f(name, GetItemCount(name));
}

// Change is positive to put in and negative to take out. When the amount runs out, the standing
// item leaves the indices and is removed from the world, unless nodel is set or someone has it in
// a bag or hand.
void RemoteStorage::AddStorage(const Str& name, int change, bool nodel) {
  int count = Storage.get(name) + change;
  ItemThing* item = thingOf<ItemThing>(StorageItem.get(name));
  if (count < 1) {
    // Only what was there can go: with 5 stored and a change of -8, the totals must fall by 5.
    change = -Storage.get(name);
    Storage.Remove(name);
    StorageItem.Remove(name);
    if (item) {
      leave(item);
      if (!nodel && item->InWhoseBag < 1 && item->InWhoseHand < 1) ThingMgr::Instance->RemoveThing(item);
    }
  } else {
    Storage[name] = count;
    markLabel(name);
    if (item)
      item->ChangeCount(count);
    else
      create(name, count);
  }
  // The qualifier is needed because the local count hides the method.
  this->count(name, change);
  EventMgr::Instance->EventTrigger(g_emEvent::WarehouseItemChange, nullptr, {name});
}

void RemoteStorage::AddWanted(const Str& name, int count) { StorageWanted[name] += count; }

// An entry that falls below 1 is dropped, so no negative amount stays behind to inflate
// GetItemCount.
void RemoteStorage::RemoveWanted(const Str& name, int count) {
  int* wanted = StorageWanted.find(name);
  if (wanted && (*wanted -= count) < 1) StorageWanted.Remove(name);
}

// Moves the totals by the signed change: -3 of a food with nutrition 10 lowers FoodCount by 30.
// Names without an item def are passed over.
void RemoteStorage::count(const Str& name, int change) {
  ThingDef* def = itemDefOrNull(name);
  if (!def || !def->Item) return;
  if (FoodData* food = def->Item->Food) {
    FoodCount += change * food->Nutrition;
    PracticeFoodCount += change * food->PracticeNutrition;
  }
  if (def->Item->Lable == g_emItemLable::Drug) DrugCount += change;
}

// --- The items that stand for the amounts ---

ItemThing* RemoteStorage::create(const Str& name, int count) {
  ItemThing* item = ThingMgr::Instance->AddItemThing(0, name, nullptr, count);
  enter(item);
  return item;
}

// The tag is set before the tags are read, so that the item can be found by it as well.
void RemoteStorage::enter(ItemThing* item) {
  item->TagData->SetTag("_Remote", 1);
  StorageItem[item->def->Name] = item->ID;
  for (auto& tag : item->TagData->GetTagNames()) TagItem[tag].Add(item->ID);
}

// Goes by the tags the item has now, so it must run before any of them is taken off.
void RemoteStorage::leave(ItemThing* item) {
  for (auto& tag : item->TagData->GetTagNames()) TagItem[tag].Remove(item->ID);
}

// A name stays under its label when the stock is gone; GetLabelCount then adds 0 for it.
void RemoteStorage::markLabel(const Str& name) {
  if (ThingDef* def = itemDefOrNull(name); def && def->Item) ItemLabel2Name[int(def->Item->Lable)].Add(name);
}

// --- Taking out ---

List<Ref<ItemThing>> RemoteStorage::take(ItemThing* item, int count) {
  Str name = item->def->Name;
  count = mostMadeOf(count, std::max(item->def->MaxStack, 1));
  ItemThing* part = item->Split(count);
  // With nodel the thing survives even if the amount runs out, as the part is still to be handed
  // on.
  AddStorage(name, -count, true);
  // After AddStorage, whose call to leave may still need this tag to clear the index.
  part->TagData->RemoveTag("_Remote");
  part->sort = ++ThingMgr::Instance->thingsort;
  return stacks(part);
}

// Gives as much as it can: asked for 35 with 50 stored, 20 wanted and 40 free, it goes for 30.
List<Ref<ItemThing>> RemoteStorage::TakeOut(const Str& name, int count) {
  ItemThing* item = thingOf<ItemThing>(StorageItem.get(name));
  if (item) count = std::min({GetItemCount(name), item->get_FreeCount(), count});  // carriers come for the rest
  return item && count > 0 ? take(item, count) : List<Ref<ItemThing>>();
}

// Unlike taking by name, this gives nothing at all if the item found has fewer free pieces than
// asked for.
List<Ref<ItemThing>> RemoteStorage::TakeOut(int count, const List<g_emItemLable>& lables, const List<Str>& restricts,
                                            const Str& tag, int levelmin, int levelmax) {
  ItemThing* item = FindItemByLabels(lables, restricts, tag, levelmin, levelmax);
  return item && item->get_FreeCount() >= count ? take(item, count) : List<Ref<ItemThing>>();
}

List<Ref<ItemThing>> RemoteStorage::TakeOut(const Str& name, int count, int key, Vec3 start) {
  auto items = TakeOut(name, count);
  // Without a valid cell the things land at the first working building, or at a cell the map picks
  // if none works.
  if (!GridMgr::Inst->KeyVaild(key)) {
    Thing* building = GetFirstWorkThing();
    key = building ? building->Key : map()->RandomBronGrid();
  }
  for (auto& item : items) {
    map()->DropItem(item, key, {.click = true, .wait = 10});
    // A zero start means that no flight is wanted.
    if (start != Vec3()) Stage::Get().Fly(start, item->Pos, 0.3f, {1, 1, 1, 1});
  }
  return items;
}

// Stored food doesn't remember what it was made of.
static void makeAnew(ItemThing* item) {
  ThingBeMadeData* made = item->def->Item->BeMade;
  if (!made || made->StuffCategories.empty() || item->TagData->GetTagLevel("Food") < 1) return;
  auto lables = made->lables();
  auto& mgr = *ThingMgr::Instance;
  Str name = mgr.RandomStuffItemDefname(lables[World::RandomRange(0, lables.Count())]);
  ThingDef* stuff = mgr.GetDef(g_emThingType::Item, name);
  int count = stuff->Item->BeMaterial ? stuff->Item->BeMaterial->GetCostCount(made->get_RealCostStuffCount()) : 1;
  item->InheritDataFromMade(stuff, count, 0, {}, World::RandomRange(0.1f, 0.5f));
}

// With a limit of 10, 25 pieces become 10, 10 and the remaining 5. The stuff is drawn before
// splitting, once for the whole amount and not for each stack.
List<Ref<ItemThing>> RemoteStorage::stacks(ItemThing* item) {
  makeAnew(item);
  auto all = List<Ref<ItemThing>>::make();
  // A limit below 1 would keep the loop from ending properly.
  int most = std::max(item->def->MaxStack, 1);
  while (item->Count > most) all.Add(item->Split(most));
  all.Add(item);
  for (auto& part : all) part->FSItemState = -1;
  return all;
}

// --- Finding ---

void RemoteStorage::FindItem(const Str& name, const Str& tag, InOut<List<int>> ids) const {
  if (!name.empty())
    ids.Add(StorageItem.get(name));
  else if (!tag.empty())
    ids.AddRange(TagItem.get(tag));
  else
    ids.AddRange(StorageItem.Values());
}

// Picks the highest tag level, and the first among equals: levels 2, 3, 3 give the second item.
// Without a tag all levels are 0, so the first that passes the test wins. IDs that lead to no item
// are skipped.
ItemThing* RemoteStorage::best(const List<int>& ids, const Str& tag, int levelmin, int levelmax,
                               const Fn<bool(ItemThing*)>& test) const {
  ItemThing* found = nullptr;
  int highest = 0;
  for (int id : ids) {
    ItemThing* item = thingOf<ItemThing>(id);
    if (!item) continue;
    int level = tag.empty() ? 0 : item->TagData->CheckTag(tag, levelmin, levelmax);
    if ((!tag.empty() && level == 0) || (found && level <= highest) || (test && !test(item))) continue;
    found = item;
    highest = level;
  }
  return found;
}

ItemThing* RemoteStorage::FindItem(const Str& name, const Str& tag, int levelmin, int levelmax,
                                   const Fn<bool(ItemThing*)>& test) const {
  auto ids = List<int>::make();
  FindItem(name, tag, ids);
  return best(ids, tag, levelmin, levelmax, test);
}

// Restricts or lables that test false set no limit.
ItemThing* RemoteStorage::FindItemByLabels(const List<g_emItemLable>& lables, const List<Str>& restricts,
                                           const Str& tag, int levelmin, int levelmax,
                                           const Fn<bool(ItemThing*)>& test) const {
  return FindItem({}, tag, levelmin, levelmax, [&](ItemThing* item) {
    return (!restricts || restricts.Contains(item->def->Name)) &&
           (!lables || lables.Contains(item->def->Item->Lable)) && (!test || test(item));
  });
}

List<Ref<ThingDef>> RemoteStorage::FindItemDefByLables(const List<g_emItemLable>& lables, bool one,
                                                       const List<Str>& restricts) const {
  List<Ref<ThingDef>> found;
  // Goes by the stored amounts, so kinds that are wholly set aside are found too.
  for (auto& [name, count] : Storage) {
    ThingDef* def = itemDefOrNull(name);
    if (!def || !def->Item || !lables.Contains(def->Item->Lable) || (restricts && !restricts.Contains(name))) continue;
    found.Add(def);
    if (one) break;
  }
  return found;
}

// --- The buildings that hold it open ---

Thing* RemoteStorage::GetFirstWorkThing() const {
  // IDs whose building can't be found any more are passed over.
  for (int id : WorkingBuild)
    if (Thing* building = ThingMgr::Instance->FindThingByID(id)) return building;
  return nullptr;
}

Thing* RemoteStorage::GetNearestWorkThing(Vec3 pos) const {
  Thing* nearest = nullptr;
  for (int id : WorkingBuild) {
    Thing* building = ThingMgr::Instance->FindThingByID(id);
    if (building && (!nearest || distance(building->Pos, pos) < distance(nearest->Pos, pos))) nearest = building;
  }
  return nearest;
}

// A picture moves none of the world's streams.
float RemoteStorage::flightTime() { return GMathUtl::RandomGeneral(20, 100) / 100.f; }

// The light follows the thing itself.
void RemoteStorage::LineFly(Thing* to, OrNull<ThingPicture>) const {
  if (Thing* from = GetNearestWorkThing(to->Pos))
    Stage::Get().Fly(from->Pos, to->get_ViewPos(), flightTime(), {1, 1, 1, 1}, to);
}
void RemoteStorage::LineFly(Vec3 to) const {
  if (Thing* from = GetNearestWorkThing(to)) Stage::Get().Fly(from->Pos, to, flightTime(), {1, 1, 1, 1});
}

// Totals start from zero because count adds each full amount again. An amount whose item can't be
// found gets a new one.
void RemoteStorage::AfterLoad() {
  FoodCount = PracticeFoodCount = 0;
  DrugCount = 0;
  // Runs over a copy, so that the calls inside can't disturb the loop by touching Storage.
  for (auto& [name, stored] : Storage.copy()) {
    if (ItemThing* item = thingOf<ItemThing>(StorageItem.get(name))) {
      item->ChangeCount(stored);
      enter(item);
    } else {
      create(name, stored);
    }
    markLabel(name);
    count(name, stored);
  }
}

}  // namespace Tolvaran

#include "things/remote_storage.inc"
