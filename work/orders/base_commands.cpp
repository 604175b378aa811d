/*
 * Shared behaviour for counted orders, orders on an item, carrying, being watched and simple
 * actions. A counted order has a lock over its total, and FinishCount adds up finished work until
 * the order may be removed. An order on an item instead reserves one unit in the item's own lock,
 * under the order's negative id, and releases it when it finishes.
 */
#include "work/orders/base_commands.h"

#include "core/log/assert.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "game/world.h"
#include "map/areas/area_mgr.h"
#include "map/enums/path_end_mode.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc.h"
#include "things/buildings/building_thing.h"
#include "things/heaps.h"
#include "things/item_thing.h"
#include "things/space_thing.h"
#include "things/thing_by_id.h"
#include "things/thing_mgr.h"
#include "work/gone.h"
#include "work/orders/command_mgr.h"
#include "work/reach.h"

namespace Tolvaran {

void CommandMulCount::given(int count) {
  TotalCount = count;
  Thing* owner = get_OwnerThing();
  // A count of 0 stands for whatever is still free: an owner with 10, of which 4 are reserved,
  // gives a total of 6.
  if (TotalCount == 0 && owner->Lock) TotalCount = owner->Lock->get_FreeCount();
  m_cLock = make<LockTool>(TotalCount, ID, true);
}

// Returns true only when this share completed the order, which is then already finished.
bool CommandMulCount::FinishCount(int count) {
  DidCount += count;
  if (!CheckRemoveAble()) return false;
  FinishCommand();
  return true;
}

// --- With an item ---

ItemThing* ItemCommand::get_item() const { return thingOf<ItemThing>(ItemId); }

int ItemCommand::get_GridKey() {
  auto item = get_item();
  return item ? item->Key : Command::get_GridKey();
}

bool ItemCommand::waitsForMod() { return isGoneForNow(get_item()); }

void ItemCommand::given(ItemThing* item) {
  ItemId = idOf(item);
  if (item) item->Lock->Lock(-ID, 1);
}

void ItemCommand::OnFinished(bool did) {
  Command::OnFinished(did);
  if (auto item = get_item()) item->Lock->UnLockAllByOwner(-ID);
}

// --- Carrying ---

void CommandCarry::given(int count, Thing* to, bool anywhere) {
  CommandMulCount::given(count);
  if (to) TargetID = to->ID;
  MaybeCarryOut = anywhere;
}

void CommandCarry::AddCount(int count) {
  TotalCount += count;
  // The lock has to grow with the total, or the added units could not be reserved.
  m_cLock->ChangeTotalCount(TotalCount);
}

bool CommandCarry::CouldBeFind(Npc* npc) {
  auto item = as<ItemThing>(get_OwnerThing());
  if (!item || !item->AtG || get_FreeCount() <= 0) return false;
  // CreateTime may lie ahead: without a target, the order cannot be taken until the game's clock
  // reaches it.
  if (TargetID == 0 && World::Instance->get_TolSecond() < CreateTime) return false;
  if (!canReach(npc, item->Key, g_emPathEndMode::OnPos)) return false;
  Thing* target = TargetID ? ThingMgr::Instance->FindThingByID(TargetID) : nullptr;
  if (target && target->ThingType == g_emThingType::Building && !canTouch(npc, target)) return false;
  if (target && target->ThingType == g_emThingType::Space && !canReach(npc, target->Key, g_emPathEndMode::OnPos))
    return false;
  // Only an order with neither a target nor leave to carry anywhere needs a store. The space found
  // becomes the destination, and without one the order is refused.
  if (TargetID == 0 && !MaybeCarryOut) {
    if (Heaps::goesAsWhole(*item)) return false;  // in a store it could join other goods, and the order would be lost
    target = AreaMgr::Instance->FindStorageSpace(item->Key, "Storage", npc, 9999, get_NeedCount(), item, true);
    if (!target) return false;
  }
  set(Param::Destination, target);
  return true;
}

// --- Being watched ---

bool CommandCanSeeBase::CheckSee(Npc* npc) const { return Seers.Contains(npc->ID); }

void CommandCanSeeBase::AddSeer(Npc* npc) {
  // An NPC is entered once, so OnSee does not run again for the same one.
  if (CheckSee(npc)) return;
  Seers.Add(npc->ID);
  OnSee(npc);
}

// --- Simple actions ---

void CommandSimpleAction::given(int times) {
  MaxDid = times;
  if (MaxDid > 0) m_cLock->ChangeTotalCount(MaxDid);
}

void CommandSimpleAction::NpcDid(Npc* npc) {
  // Recorded NPCs are turned away by CouldBeFind and count towards MaxDid; with NotOnce neither
  // happens.
  if (!NotOnce) DidNpcs.Add(npc->ID);
}

bool CommandSimpleAction::CheckRemoveAble() {
  if (Keep > 0 && World::Instance->get_TolSecond() >= Keep) return true;
  if (MaxDid > 0 && DidNpcs.Count() >= MaxDid) return true;
  if (BindNpc > 0 && isGone(Npc::byId(BindNpc))) return true;
  if (bingcmd <= 0) return false;
  Command* bound = CommandMgr::Instance->FindCommandByID(bingcmd);
  // An order bound to another lapses when that one is gone, finished or no longer locked.
  return !bound || !bound->IsValid() || bound->m_bFinished || !bound->get_IsLocked();
}

bool CommandSimpleAction::CouldBeFind(Npc* npc) {
  Thing* owner = get_OwnerThing();
  if ((BindNpc > 0 && BindNpc != npc->ID) || npc == owner || DidNpcs.Contains(npc->ID)) return false;
  if (!owner->AtG || (owner->Lock && owner->Lock->get_LockCount() > 0)) return false;
  if (Rank != g_emNpcRank::Normal && Rank != npc->Rank) return false;
  // MinDis works as an upper limit: with 10, an NPC at distance 10 passes and one at 11 is
  // refused.
  if (MinDis > 0 && GridMgr::Inst->Distance(npc->Key, get_GridKey()) > MinDis) return false;
  if (auto him = as<Npc>(owner))
    if ((!DontCheckNpcAct && !him->get_CanDoAction()) || him->IsFlying) return false;
  auto building = as<BuildingThing>(owner);
  if (Flag == "Sacrificial" && npc->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_SACRIFICIAL)) return false;
  if (WorkSpace || Flag == "Sacrificial") {
    // The next line calls into the building, which is null for an owner of another kind.
    GException::G_Assert(building, "only buildings have work spaces");
    if (building->CheckWorkSpace(true) == -1) return false;
  }
  return building ? canTouch(npc, building) : canReach(npc, owner->Key, g_emPathEndMode::Touch);
}

}  // namespace Tolvaran

#include "work/orders/base_commands.inc"
