// What the owner of a bag asks for.
#include "core/log/assert.h"
#include "defs/thing_def.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "things/buildings/building_produce.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/remote_storage.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "things/world_warehouse.h"
#include "work/lock_tool.h"
#include "work/orders/base_commands.h"
#include "work/orders/command_mgr.h"
#include "work/orders/give.h"
#include "work/orders/haul_commands.h"

namespace Tolvaran {

using GetingData = ThingsBag::GetingData;

// --- One request ---

CommandBagBegItem* GetingData::get_cmd() {
  // _cmd is not saved but CMDID is, so the command is looked up on first use and then cached.
  // CMDID 0 means there is no command and no lookup is made; a lookup that finds nothing is tried
  // again at the next call.
  if (!_cmd && CMDID != 0) _cmd = as<CommandBagBegItem>(CommandMgr::Instance->FindCommandByID(CMDID, OwnerID));
  return _cmd;
}

void GetingData::set_cmd(Command* cmd) {
  // Stores the id and drops the cached pointer. Without the reset below, get_cmd would go on
  // returning the previous command.
  CMDID = cmd ? cmd->ID : 0;
  _cmd = nullptr;
}

int GetingData::get_NeedCount() const { return locktool ? locktool->get_FreeCount() : 0; }

// The colony's list of needs: by name, or by each label while the name is open.
static void changeNeed(GetingData* data, int count) {
  // The sign of count picks adding or removing, and the warehouse gets a positive amount either
  // way. An open request books its full count under each label: 10 pieces with two labels add 10
  // to both. Need has to be removed in the same state, named or open, in which it was added.
  auto& warehouse = *World::Instance->Warehouse;
  auto change = [&](const Str& name, g_emItemLable lable) {
    count > 0 ? warehouse.AddItemNeed(count, name, lable) : warehouse.RemoveItemNeed(-count, name, lable);
  };
  if (count == 0) return;
  if (!data->name.empty()) return change(data->name, {});
  for (auto lable : data->lables) change(nullptr, lable);
}

void GetingData::SetRealItem(ThingDef* def, Command* cmd) {
  // A request made by name has no labels, and its item is fixed from the start.
  if (lables.empty()) return;
  // The need is taken off before name changes, so it leaves the labels, or the earlier name, under
  // which it was booked. It is added again below under the new name, with the new total.
  changeNeed(this, -locktool->get_ToltalCount());
  name = def->Name;
  // The count is converted into pieces of this definition, except for Drive, which takes it as it
  // stands.
  SetRealCount(begtype == emBegType::Drive ? count : piecesOf(def, count), cmd);
  changeNeed(this, locktool->get_ToltalCount());
}

void GetingData::ClearRealItem(Command* cmd) {
  if (lables.empty() || name.empty()) return;
  changeNeed(this, -locktool->get_ToltalCount());
  // With the name empty again, the need added below goes back to the labels. The steps mirror
  // SetRealItem, and the count returns to what was first asked for.
  name = nullptr;
  SetRealCount(count, cmd ? cmd : get_cmd());
  changeNeed(this, locktool->get_ToltalCount());
}

void GetingData::SetRealCount(int c, Command* cmd) {
  // The total moves by the difference and is not set to c, so what has already arrived stays
  // accounted for. With rcount 10 and 3 delivered the total is 7; a new count of 4 gives more = -6
  // and leaves 1 to arrive.
  int more = c - std::exchange(rcount, c);
  // When shrinking, the command's lock is released before the total drops; when growing, the total
  // rises before more is locked. The order keeps the lock from exceeding the total. Without a
  // command just the total moves.
  if (more < 0 && cmd) locktool->UnLock(cmd->ID, -more);
  locktool->ChangeTotalCount(locktool->get_ToltalCount() + more);
  if (more > 0 && cmd) locktool->Lock(cmd->ID, more);
}

void GetingData::CatchItem(const Str& defname, int n) {
  Thing* owner = ThingMgr::Instance->FindThingByID(OwnerID);
  // The owner is looked up by id, and it must exist and have a bag.
  GException::G_Assert(owner && owner->Bag);
  owner->Bag->AddItem(defname, n);
}

// --- Asking ---

// What the remote storage gives at once.
void ThingsBag::takeStored(const List<Ref<ItemThing>>& items, int asked, int taskid) {
  // No request is listed yet, so BegWait above 0 is what makes AngBegExist true while the stored
  // items are being added.
  BegWait = asked;
  for (auto& item : items) {
    // Set before AddItem, so that whatever adding triggers already sees the task.
    item->TaskFlag = taskid;
    AddItem(item);
  }
  m_cOwner->get_map()->SpaceRing->LineFly(GridMgr::Inst->Grid2Pos(m_cOwner->Key));
  // From here AngBegExist depends on the request list again; a request for the remainder is added
  // after this returns.
  BegWait = 0;
}

GetingData* ThingsBag::AddBegItem(const Str& name, int count, emBegType begtype, const Str& tag, int levelmin,
                                  int levelmax, g_emBehaviourWorkKind workkind, int taskid) {
  Map* map = m_cOwner->get_map();
  // MakeItem does not draw on the remote storage. For other kinds the amount is capped at what was
  // asked: with 6 stored and 10 wanted, 6 are taken out and a request for 4 follows.
  int stored = begtype == emBegType::MakeItem ? 0 : std::min(map->GetSpaceRingItemCount(name), count);
  if (stored > 0) {
    if (auto items = map->SpaceRing->TakeOut(name, stored)) {
      int asked = count;
      // The amounts really handed out are subtracted, not the amount asked of the storage. The
      // original figure was saved in asked first, because takeStored needs it.
      for (auto& item : items) count -= item->Count;
      takeStored(items, asked, taskid);
    }
  }
  // Null tells the caller that nothing is left to bring. The empty label list makes SetRealItem
  // and ClearRealItem leave this request alone.
  return count < 1 ? nullptr : addRequest(name, {}, count, begtype, {}, tag, levelmin, levelmax, workkind, taskid);
}

GetingData* ThingsBag::AddBegItemByLables(const List<g_emItemLable>& lables, int count, emBegType begtype,
                                          const List<Str>& restricts, const Str& tag, int levelmin, int levelmax,
                                          g_emBehaviourWorkKind workkind, int taskid) {
  RemoteStorage* storage = m_cOwner->get_map()->SpaceRing;
  if (begtype != emBegType::MakeItem && storage && storage->get_CanUse())
    if (auto items = storage->TakeOut(count, lables, restricts, tag, levelmin, levelmax)) {
      takeStored(items, count, taskid);
      // Unlike asking by name, a successful TakeOut is treated as covering the whole count, so no
      // remainder is requested.
      return nullptr;
    }
  // The null name leaves the item open until SetRealItem picks a definition.
  return addRequest(nullptr, lables, count, begtype, restricts, tag, levelmin, levelmax, workkind, taskid);
}

GetingData* ThingsBag::addRequest(const Str& name, const List<g_emItemLable>& lables, int count, emBegType begtype,
                                  const List<Str>& restricts, const Str& tag, int levelmin, int levelmax,
                                  g_emBehaviourWorkKind workkind, int taskid) {
  auto data = make<GetingData>();
  data->name = name;
  data->lables = lables;
  data->restricts = restricts;
  // Both start equal; rcount departs from count once SetRealItem converts it to pieces.
  data->count = data->rcount = count;
  data->OwnerID = m_cOwner->ID;
  data->tag = tag;
  data->tagmin = levelmin;
  data->tagmax = levelmax;
  data->TaskID = taskid;
  data->IsVaild = true;
  data->locktool = new LockTool(count, m_cOwner->ID);
  data->begtype = begtype;
  // The counter is per bag and starts at 0, so 0 is a valid request id, whereas CMDID 0 means
  // none.
  data->ID = GetDataMID++;
  m_lisGetingList.Add(data);
  changeNeed(data, count);
  // If no command is given, the request still stays listed and its need booked, with nothing
  // locked and CMDID 0.
  if (Command* cmd = give<CommandBagBegItem>(m_cOwner, data, begtype, workkind)) {
    data->locktool->Lock(cmd->ID, count);
    data->set_cmd(cmd);
    releaseWhenFinished(data, cmd);
  }
  changed();
  EventMgr::Instance->EventTrigger(g_emEvent::BagBegUpdate, m_cOwner);
  return data;
}

void ThingsBag::releaseWhenFinished(GetingData* data, Command* cmd) {
  // The lock tool and the id are captured by value, so the callback works after the request has
  // left the list and does not hold the command. The locks are freed on success and on failure
  // alike.
  cmd->EventOnFinished += [lock = data->locktool, id = cmd->ID](bool) { lock->UnLockAllByOwner(id); };
}

void ThingsBag::resume(GetingData* data) {
  // Does for an existing request what addRequest does for a new one. The need is booked from the
  // remaining total, not from count, so delivered pieces are not needed again. Running it twice
  // would book the need twice.
  if (Command* cmd = data->get_cmd()) releaseWhenFinished(data, cmd);
  changeNeed(data, data->locktool->get_ToltalCount());
}

Command* ThingsBag::AddBegItem(ItemThing* item, int count, const Str& carrycmd) {
  auto building = as<BuildingThing>(m_cOwner.get());
  // Called with its defaults, RemoveBeg ends the requests of every kind and task. This happens
  // before the carry command is tried, so they stay ended even if null is returned below.
  if (building && !building->WaittingItem.empty() && !building->CheckCommand("BagBegItem").empty()) RemoveBeg();
  GException::G_Assert(item->get_FreeCount() >= count);
  Command* carry = giveAs<CommandCarry>(carrycmd, item, count, m_cOwner);
  if (!carry) return nullptr;
  carry->Priority = 1;
  carry->DisCheckAct = true;
  // The owner gets a command of its own that is tied to the carrying one.
  give<CommandBagCarryItem>(m_cOwner, carry);
  return carry;
}

// --- Arriving and ending ---

void ThingsBag::arrived(GetingData* data, ItemThing* item) {
  // Of a stack larger than the request, no more than rcount counts as delivered.
  int count = std::min(data->rcount, item->Count);
  // The Ref holds the command until FinishCommand below has been called.
  Ref<Command> cmd = data->get_cmd();
  if (cmd) data->locktool->UnLock(cmd->ID, count);
  // Must come before the total is lowered, because it reads it. With 3 still to arrive and a count
  // of 5, the need falls by 3 and the total stops at 0.
  changeNeed(data, -std::min(count, data->locktool->get_ToltalCount()));
  data->locktool->ChangeTotalCount(std::max(data->locktool->get_ToltalCount() - count, 0));
  item->TaskFlag = data->TaskID;
  if (data->locktool->get_ToltalCount() == 0) {
    if (cmd) cmd->FinishCommand(true);
    // The need was already taken off above; passing true here would be meant for requests that end
    // with pieces outstanding.
    RemoveGetDate(data, false);
    auto building = data->begtype == emBegType::MakeItem ? as<BuildingThing>(m_cOwner.get()) : nullptr;
    // Steps the machine at once with no time elapsed, so it can react to the delivered materials.
    if (building && building->ProduceMachine) building->ProduceMachine->Step(0);
  }
  EventMgr::Instance->EventTrigger(g_emEvent::BagBegUpdate, m_cOwner);
}

void ThingsBag::RemoveBeg(emBegType begtype, int taskid) {
  // The requests are collected first because ending one removes it from m_lisGetingList, which
  // must not change during the loop. All are marked invalid before the first command is finished.
  List<Ref<GetingData>> ending;
  for (auto& data : m_lisGetingList)
    if ((begtype == emBegType::None || data->begtype == begtype) && (taskid == 0 || data->TaskID == taskid)) {
      data->IsVaild = false;
      ending.Add(data);
    }
  for (auto& data : ending) {
    if (Ref<Command> cmd = data->get_cmd()) cmd->FinishCommand(false);
    // True withdraws the need for what had not arrived yet.
    RemoveGetDate(data, true);
  }
  changed();
}

void ThingsBag::RemoveGetDate(GetingData* data, bool need) {
  // The list may hold the last reference, and data is still used after the removal.
  Ref<GetingData> kept = data;
  // A request that is no longer listed is ignored, so ending it twice does not take off its need
  // twice.
  if (!m_lisGetingList.Remove(data)) return;
  if (need) changeNeed(data, -data->locktool->get_ToltalCount());
  EventMgr::Instance->EventTrigger(g_emEvent::BagBegUpdate, m_cOwner);
}

GetingData* ThingsBag::GetGetingData(int id) const {
  return m_lisGetingList.Find([id](auto& data) { return data->ID == id; });
}

GetingData* ThingsBag::FindSameGetingData(const Str& name, const List<g_emItemLable>& lables, emBegType begtype,
                                          const Str& tag, int levelmin, int levelmax) const {
  // Count, restricts and task are not compared. A label request that has been given a real item
  // carries its name, so it no longer matches a search with an empty name.
  return m_lisGetingList.Find([&](auto& data) {
    return data->name == name && data->lables == lables && data->begtype == begtype && data->tag == tag &&
           data->tagmin == levelmin && data->tagmax == levelmax;
  });
}

void ThingsBag::FinishBegByRemoteStorage() {
  // No single item is meant, so the listeners get null and have to allow for it.
  if (EventOnItemChange) EventOnItemChange(nullptr, true);
}

}  // namespace Tolvaran
