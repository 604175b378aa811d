/*
 * Holds the items a thing carries and keeps the list, each item's InWhoseBag and the bag's two
 * listeners on the item in step. Items come in through AddItem or AdditemInList, which first free
 * them from an earlier bag or hand, and go out through RemoveItem, RemoveItemInList or takeAll,
 * which detach them and clear TaskFlag. Searches go by name, tag, label or task, and CostItem uses
 * up what FindItem finds. Owners hear of changes through BagUpdate. Only item IDs are saved, so
 * AfterLoad needs the items to exist already.
 */
#include "things/things_bag.h"

#include "core/log/assert.h"
#include "core/log/log.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/thing_def.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "things/item_thing.h"
#include "things/tag_data.h"
#include "things/thing_class_base.h"
#include "things/thing_mgr.h"
#include "things/world_warehouse.h"
#include "work/lock_tool.h"
#include "work/orders/command.h"
#include "work/orders/ex_param.h"

namespace Tolvaran {

ThingsBag::ItemPackage::ItemPackage() = default;
ThingsBag::ItemPackage::ItemPackage(ItemThing* item, int count, int flag)
    : Item(ExParam::Create(item)), Count(count), Flag(flag) {}

ItemThing* ThingsBag::ItemPackage::thing() const { return Item ? as<ItemThing>(Item->thing()) : nullptr; }
// A package need not hold an item; one made from plain text is named by that text.
Str ThingsBag::ItemPackage::name() const {
  ItemThing* item = thing();
  if (item) return item->def->Name;
  return Item ? Item->Get().toText() : Str();  // a script may have made it of nothing
}

ThingsBag::ThingsBag() : m_lisGetingList(List<Ref<GetingData>>::make()), m_lisItems(List<Ref<ItemThing>>::make()) {}
// A max of 0 or less means no limit, as AddItem tests only a positive one.
ThingsBag::ThingsBag(Thing* owner, int max) : ThingsBag() {
  m_cOwner = owner;
  m_nMaxCount = max;
}
ThingsBag::~ThingsBag() = default;

static void raise(g_emEvent event, Thing* owner) { EventMgr::Instance->EventTrigger(event, owner); }
void ThingsBag::changed() { raise(g_emEvent::BagUpdate, m_cOwner); }

// --- What is in it ---

void ThingsBag::attach(ItemThing* item) {
  // The owner must be set by now; a bag made without one gets it in AfterLoad.
  item->InWhoseBag = m_cOwner->ID;
  item->EventOnDestroy += method(this, &ThingsBag::OnItemDestroy);
  item->EventOnCountChange += method(this, &ThingsBag::OnThingChange);
}

void ThingsBag::detach(ItemThing* item) {
  item->InWhoseBag = 0;
  // Locks the owner held on the item end with its stay in the bag.
  item->Lock->UnLockAllByOwner(m_cOwner);
  // Without this the item would go on calling a bag it has left, perhaps one that is already gone.
  item->EventOnDestroy -= method(this, &ThingsBag::OnItemDestroy);
  item->EventOnCountChange -= method(this, &ThingsBag::OnThingChange);
}

bool ThingsBag::ItemInBag(ItemThing* item) const {
  if (m_lisItems.Contains(item)) return true;
  // An item edited for an adventure counts as present when the normal item it is linked to is in
  // the list.
  if (!item || item->RPGLinkNormalItemID <= 0 || !item->get_IsEditRPGItem()) return false;
  return m_lisItems.Contains(as<ItemThing>(ThingMgr::Instance->FindThingByID(item->RPGLinkNormalItemID)));
}

// Gives null when the bag is full or already has the item. Otherwise callers must go on with the
// result, which can be another object than the one they passed, because an adventure's item is
// exchanged for its normal one.
ItemThing* ThingsBag::AddItem(ItemThing* item, GetingData* geting) {
  if ((m_nMaxCount > 0 && m_lisItems.Count() >= m_nMaxCount) || ItemInBag(item)) return nullptr;
  item->PickUp();
  item = item->GetRPGNormalItem(m_cOwner);
  if (item->BeFound) {
    // The warehouse has counted this item, so its whole count is taken off there: 20 pieces give
    // -20.
    World::Instance->Warehouse->ChangeItemCount(item, -item->Count, false);
    item->Add2Warehouse = false;
  }
  // Done again because the exchange may have brought in a different item, which has not been
  // picked up yet.
  item->PickUp();
  // Has to come before attach. The old bag's RemoveItem sets InWhoseBag to 0 and would otherwise
  // wipe out the new owner.
  takeFromHolder(item);
  m_lisItems.Add(item);
  attach(item);
  if (geting) arrived(geting, item);
  // While a world loads, neither orders nor listeners are touched; AfterLoad raises one event for
  // the whole bag at its end.
  if (WorldMgr::Instance->IsLoading) return item;
  // An item in a bag isn't carried to a store; it gets a new order when it is put down.
  if (Command* carry = item->CheckCommandSingle("Carry"); carry && !carry->get_OnlyWorkOn()) carry->FinishCommand(true);
  if (EventOnItemChange) EventOnItemChange(item, false);
  changed();
  return item;
}

ItemThing* ThingsBag::AddItem(const Str& defname, int count) {
  return AddItem(ThingMgr::Instance->AddItemThing(0, defname, nullptr, count));
}

ItemThing* ThingsBag::RemoveItem(ItemThing* item) {
  // The list may hold the last reference, and the item is still used and returned after it has
  // left.
  Ref<ItemThing> kept = item;
  if (!m_lisItems.Remove(item)) return item;
  detach(item);
  if (EventOnItemChange) EventOnItemChange(item, false);  // it still tells which task it was for
  item->TaskFlag = 0;
  changed();
  return item;
}

void ThingsBag::takeFromHolder(ItemThing* item) {
  Thing* holder = item->InWhoseBag > 0 ? ThingMgr::Instance->FindThingByID(item->InWhoseBag) : nullptr;
  // InWhoseBag is only an ID, so the holder's list is asked as well. A worn item is taken off
  // before it leaves the bag.
  if (holder && holder->Bag && holder->Bag->m_lisItems.Contains(item)) {
    if (auto wearer = as<Npc>(holder); wearer && wearer->Equip) wearer->Equip->takeOff(item);
    holder->Bag->RemoveItem(item);
  }
  if (Npc* bearer = Npc::byId(item->InWhoseHand); bearer && bearer->get_ItemInHand() == item)
    bearer->PutDownItem(item->Count);
}

void ThingsBag::_ItemDestroy(Thing* thing) {
  if (auto item = as<ItemThing>(thing)) RemoveItem(item);
}

void ThingsBag::OnItemDestroy(Thing* thing) { _ItemDestroy(thing); }
void ThingsBag::OnThingChange(Thing*, int) { changed(); }

// The short way in: no size limit, no exchange of adventure items, no warehouse count, no end to a
// carry order and no BagUpdate for the new item.
void ThingsBag::AdditemInList(ItemThing* item) {
  takeFromHolder(item);
  item->PickUp();
  m_lisItems.Add(item);
  attach(item);
}

// Tells nobody, so callers raise the change themselves, once for many items if need be.
void ThingsBag::RemoveItemInList(ItemThing* item) {
  if (!m_lisItems.Remove(item)) return;
  detach(item);
  item->TaskFlag = 0;
}

void ThingsBag::DropItem(ItemThing* item, int key) {
  if (!ItemInBag(item)) return KLog::Err("DropItem not inbag");
  Ref<ItemThing> kept = item;
  // A key that isn't on the map falls back to the owner's own cell. If that is below 1 too, the
  // item stays in the bag.
  if (!GridMgr::Inst->KeyVaild(key)) key = m_cOwner->Key;
  if (key < 1) return;  // there is nowhere to put it
  RemoveItem(item);
  bool click = !m_cOwner->get_IsPlayerThing() || m_cOwner->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_ISVISTOR);
  // Turns back the exchange made in AddItem; the script's state moves over to the item that is
  // really laid down.
  ItemThing* laidDown = item->GetRPGSourceItem(m_cOwner);
  if (laidDown && item->luaclass) item->luaclass->passTo(laidDown);
  m_cOwner->get_map()->DropItem(laidDown, key, {.beside = true, .click = click});
}

void ThingsBag::DropAll() {
  bool click = !m_cOwner->get_IsPlayerThing();
  // The bag is emptied before the first item is laid down, and the change is told once at the end.
  for (auto& item : takeAll()) m_cOwner->get_map()->DropItem(item, m_cOwner->Key, {.click = click});
  changed();
}

void ThingsBag::DropAllTask(int taskid) {
  // Walks a copy, as DropItem takes items out of the list.
  for (auto& item : m_lisItems.copy())
    if (item->TaskFlag == taskid) DropItem(item);
}

void ThingsBag::DelAll() {
  for (auto& item : takeAll()) ThingMgr::Instance->RemoveThing(item);
  changed();
}

List<Ref<ItemThing>> ThingsBag::takeAll() {
  // The copy holds references, so the items outlive the clearing of the list and belong to the
  // caller's list afterwards.
  auto all = m_lisItems.copy();
  m_lisItems.Clear();
  for (auto& item : all) {
    detach(item);
    item->TaskFlag = 0;
  }
  return all;
}

void ThingsBag::DelTask(int taskid) {
  for (auto& item : m_lisItems.copy()) {
    if (item->TaskFlag != taskid) continue;
    // Detached first, so the removal on the next line no longer calls back into this bag.
    RemoveItemInList(item);
    ThingMgr::Instance->RemoveThing(item);
  }
  changed();
}

List<Ref<ItemThing>> ThingsBag::AllLingShouFabaoItem() {
  // Gathered on the first call; as long as _lsfabaos is set, the same list is handed out without
  // another look at the bag.
  if (!_lsfabaos) {
    _lsfabaos = List<Ref<ItemThing>>::make();
    for (auto& item : m_lisItems)
      if (item->get_IsFaBao()) _lsfabaos.Add(item);
  }
  return _lsfabaos;
}

Str ThingsBag::GetDebugLog() {
  std::string text = "Items:\n";
  for (auto& item : m_lisItems) text += item->def->Name.str() + ":" + std::to_string(item->Count) + "\n";
  text += "Geting:\n";
  for (auto& geting : m_lisGetingList)
    text += geting->name.str() + ":" + std::to_string(geting->get_NeedCount()) + "\n";
  return text;
}

// --- Finding and using up ---

static int tagLevel(ItemThing* item, const Str& tag, int min, int max) {
  return item->TagData->CheckTag(tag, min, max);
}
static bool tagFits(ItemThing* item, const Str& tag, int min, int max) {
  return tag.empty() || tagLevel(item, tag, min, max) != 0;
}

List<Ref<ItemThing>> ThingsBag::FindItem(const Str& name, int count, Out<int> need, bool awayreturn, const Str& tag,
                                         int levelmin, int levelmax, int taskflag) const {
  // need ends as what is still lacking, and below 1 means enough. For 10 wanted and 4 and 8 free
  // it goes 6, then -2, and both items are returned.
  need = count;
  auto found = List<Ref<ItemThing>>::make();
  for (auto& item : m_lisItems) {
    if (item->TaskFlag != taskflag || (!name.empty() && item->def->Name != name)) continue;
    if (!tagFits(item, tag, levelmin, levelmax) || item->get_FreeCount() <= 0) continue;
    found.Add(item);
    need -= item->get_FreeCount();
    if (need < 1) return found;
  }
  // Requests under way lower need but add nothing to the result. Their name must match exactly,
  // even when an empty name let every item above through.
  for (auto& geting : m_lisGetingList) {
    if (geting->name != name || geting->TaskID != taskflag) continue;
    need -= geting->count;
    if (need < 1) break;
  }
  // Too few items at hand give a null list unless awayreturn asks for the part that was found.
  return awayreturn ? found : List<Ref<ItemThing>>();
}

int ThingsBag::GetItemCount(const Str& name, const Str& tag, int levelmin, int levelmax, int taskflag,
                            bool free) const {
  int count = 0;
  for (auto& item : m_lisItems) {
    if ((!name.empty() && item->def->Name != name) || !tagFits(item, tag, levelmin, levelmax)) continue;
    // A negative taskflag counts everything. With 3, items of task 3 and those of no task count,
    // while those of task 5 don't.
    if (taskflag >= 0 && item->TaskFlag >= 1 && item->TaskFlag != taskflag) continue;
    count += free ? item->get_FreeCount() : item->Count;
  }
  return count;
}

int ThingsBag::GetItemCountByTag(const Str& tag, int levelmin, int levelmax, const Fn<bool(ItemThing*)>& test) const {
  int count = 0;
  for (Ref item : m_lisItems)  // the test may change the list
    if (tagLevel(item, tag, levelmin, levelmax) && (!test || test(item))) count += item->get_FreeCount();
  return count;
}

ItemThing* ThingsBag::FindItemByTag(const Str& tag, bool best, int levelmin, int levelmax,
                                    const Fn<bool(ItemThing*)>& test, int taskflag) const {
  ItemThing* found = nullptr;
  int highest = 0;
  for (Ref item : m_lisItems) {
    int level = item->TaskFlag == taskflag ? tagLevel(item, tag, levelmin, levelmax) : 0;
    // Between equal levels the earlier item stays. The test is asked last, only about an item that
    // would otherwise be chosen.
    if (level == 0 || (found && level <= highest) || item->get_FreeCount() < 1 || (test && !test(item))) continue;
    found = item;
    highest = level;
    if (!best) break;
  }
  return found;
}

static int amountOf(ThingDef* def, int count) { return piecesOf(def, count); }

List<Ref<ThingsBag::ItemPackage>> ThingsBag::FindItemsByLables(const List<g_emItemLable>& lables, int count,
                                                               const List<Str>& restricts, const Str& tag, int levelmin,
                                                               int levelmax, int flag, int taskflag,
                                                               const Str& needname) const {
  List<Ref<ItemPackage>> packages;
  for (auto& item : m_lisItems) {
    if (item->TaskFlag != taskflag || (!needname.empty() && item->def->Name != needname)) continue;
    if (restricts && !restricts.Contains(item->def->Name)) continue;
    if (!tagFits(item, tag, levelmin, levelmax) || !lables.Contains(item->def->Item->Lable)) continue;
    if (item->get_FreeCount() <= 0) continue;
    // The count asked for is turned into pieces once, by the def of the first item that fits;
    // later items share what is left of it. For 10 pieces with 4 and 9 free the shares are 4 and
    // 6.
    if (packages.empty()) count = amountOf(item->def, count);
    int share = std::min(item->get_FreeCount(), count);
    packages.Add(new ItemPackage(item, share, flag));
    count -= share;
    if (count < 1) return packages;
  }
  // Too little in all gives null rather than a part. Nothing has been locked or taken by then.
  return nullptr;
}

void ThingsBag::CostItem(const Str& name, int count, const Str& tag, int levelmin, int levelmax, int taskflag) {
  int need;
  auto found = FindItem(name, count, need, false, tag, levelmin, levelmax, taskflag);
  // need alone isn't enough, as requests still under way lower it too. A list that isn't null
  // shows that the items in the bag suffice.
  GException::G_Assert(need < 1 && found, "the bag lacks what is to be used up");
  for (auto& item : found) {
    int share = std::min(count, item->get_FreeCount());
    if (share > 0) CostItem(item, share);
    count -= share;
  }
  changed();
}

void ThingsBag::CostItem(ItemThing* item, int count) {
  Ref<ItemThing> kept = item;
  // A count of 0 uses up all free pieces; the overload above passes only shares over 0, so it
  // never means that by accident.
  item->SubCount(count == 0 ? item->get_FreeCount() : count);
  // If the item's end has already reached OnItemDestroy, it is out of the list and this does
  // nothing.
  if (!item->IsValid) RemoveItemInList(item);
  changed();
}

// --- Saving ---

Ref<SL_Bag> ThingsBag::GetSaveData() {
  auto data = make<SL_Bag>();
  for (auto& item : m_lisItems) data->Items.Add(item->ID);
  return data;
}

// Only kept for now; AfterLoad turns the IDs into items.
void ThingsBag::LoadSaveData(SL_Bag* data) { loaddata = data; }

void ThingsBag::AfterLoad(Thing* owner) {
  // Set before anything else, because attach reads the owner's ID. IDs that lead to no item are
  // passed over.
  m_cOwner = owner;
  if (loaddata)
    for (int id : loaddata->Items)
      if (auto item = as<ItemThing>(ThingMgr::Instance->FindThingByID(id))) AddItem(item);
  // Requests that aren't whole go before the rest are resumed, and the assertion waits until after
  // that, so the good ones are running again when it speaks.
  const int broken = m_lisGetingList.RemoveAll([](auto& data) { return !data || !data->locktool; });
  for (auto& geting : m_lisGetingList) resume(geting);
  GException::G_Assert(broken == 0, "a saved request is not whole");  // the owner goes, and ends the others
  loaddata = nullptr;
  raise(g_emEvent::BagBegUpdate, m_cOwner);
}

}  // namespace Tolvaran

#include "things/things_bag.inc"
