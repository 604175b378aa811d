/*
 * Carries an order to refine an item from its creation to its end. OnInit takes the item and locks
 * it under the command's ID, CouldBeFind decides whether an NPC can take up the work and at which
 * building, and OnFinished gives the lock back. The item is remembered by ID as well, since the
 * reference has to be found again after loading.
 */
#include "fight/refining.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "work/lock_tool.h"

namespace Tolvaran {

int CommandRefiningFabao::get_GridKey() { return item ? item->Key : Command::get_GridKey(); }

void CommandRefiningFabao::OnInit(const List<Value>& objs) {
  Command::OnInit(objs);
  kind = objs[0].to<g_emItemLable>();
  item = as<ItemThing>(objs[1].to<Object*>());
  ItemId = item ? item->ID : 0;
  RefiningType = objs[2].to<int>();
  // The last two values belong to type 1 alone and are read only when both are there.
  if (RefiningType == 1 && objs.Count() > 4) {
    HelianDef = objs[3].to<int>();
    HelianSParam = objs[4].to<Str>();
  }
  if (item && item->CMDLock && item->CMDLock->get_FreeCount() > 0) item->CMDLock->Lock(ID, 1);
}

void CommandRefiningFabao::OnAfterLoad() {
  Command::OnAfterLoad();
  item = as<ItemThing>(ThingMgr::Instance->FindThingByID(ItemId));
}

void CommandRefiningFabao::OnFinished(bool did) {
  Command::OnFinished(did);
  if (!item) return;
  // Released whether or not the work was done, and by the same ID that took the lock.
  if (item->CMDLock) item->CMDLock->UnLockAllByOwner(ID);
  item->IsLockInBag = 0;
  if (auto npc = as<Npc>(get_OwnerThing())) npc->raise(g_emEvent::ThingUpdate);
}

// The command may go once its item is gone or CouldBeFind has refused it for good.
bool CommandRefiningFabao::CheckRemoveAble() { return !item || !item->IsValid || !couldbefind; }

bool CommandRefiningFabao::reachable(Npc* npc) const {
  if (RefiningType != 0 && npc->Bag && npc->Bag->ItemInBag(item)) return true;
  return npc->get_map()->CheckPath(npc, item->Key, g_emPathEndMode::Touch, false, true, true) > 0;
}

// Refused for good when it can't be done any more; it only waits when all buildings are in use.
bool CommandRefiningFabao::CouldBeFind(Npc* npc) {
  auto owner = as<Npc>(get_OwnerThing());
  // The tests for a null item must come before reachable, which reads item->Key.
  if (!owner || owner->IsCorpse || owner->get_IsDeath() || !Command::CouldBeFind(npc) || !item || !item->IsValid ||
      (RefiningType == 1 && item->get_IsHelianitem()) || !reachable(npc)) {
    couldbefind = false;
    npc->RemoveCommand("RefiningFabao");
    return false;
  }
  BuildingThing* building = npc->get_map()->Things->FindBuilding(npc, 9999, "Refining", 0, true);
  if (building) set_WorkParam(building->ID);
  // Without a building the answer is no, but couldbefind stays as it was, so the command is kept
  // and can be asked again.
  return building;
}

}  // namespace Tolvaran
