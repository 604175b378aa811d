/*
 * Brings items from their stacks to a storage cell or into a building, and clears whole stacks out
 * of the way. OnPreStart() settles how much to take from the main stack and from further stacks on
 * the same trip, and the later steps rely on those counts. Two kinds of holds run side by side:
 * lock toils hold the things, while LockCommand() and UnLockCommand() hold a share of the orders
 * and must use equal numbers. OnLeaveJob() finally tells the main order how much is done.
 */
#include "work/jobs/carry_jobs.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "core/log/log.h"
#include "core/text/string_util.h"
#include "defs/enums/building_state.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/select_mode.h"
#include "defs/thing_def.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "map/enums/path_end_mode.h"
#include "things/buildings/building_thing.h"
#include "things/heaps.h"
#include "things/space_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "work/enums/job_toil_state.h"
#include "work/jobs/saved_request.h"
#include "work/orders/base_commands.h"
#include "work/orders/command_mgr.h"
#include "work/orders/haul_commands.h"
#include "work/toils/carry_toils.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/toil_goto.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;
using Toil_ = g_emJobToilState;
static bool byMagic(Npc* npc) { return npc->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_MAGICCARRY); }

// --- Carrying ---

_CommandCarry* JobCarryMoreCarry::get_cmd() const {
  // ID 0 stands for a stack without an order of its own.
  return cmdID ? as<_CommandCarry>(CommandMgr::Instance->FindCommandByID(cmdID)) : nullptr;
}

ItemThing* JobCarryMoreCarry::get_item() const {
  auto cmd = get_cmd();
  // As long as the order can be found, its owner is the stack; itemID counts once the order is
  // gone or cmdID is 0.
  return cmd ? as<ItemThing>(cmd->get_OwnerThing()) : thingOf<ItemThing>(itemID);
}

Str JobCarry::get_FindMoreCmdName() const { return as<CommandTradeCarry>(CMD) ? "TradeCarry" : "Carry"; }

void JobCarry::given(ThingsBag::GetingData* wanted) {
  unlock = false;
  m_nCarrycount = m_nTolCarrycount = moretry = 0;
  MoreCarry = MoreCarry.make();
  Item = ownerAs<ItemThing>();
  // When the owner is not an item, the order itself must name the stack.
  if (!Item) Item = CMD->get(Param::Item);
  GException::G_Assert(Item, "nothing to carry");
  Begintouch = Item->get_Actable();
  getdata = wanted;
  m_lisMoreItem = CMD->get(Param::MoreItems);
  Thing* to = CMD->get(Param::Destination);
  Building = as<BuildingThing>(to);
  Space = as<SpaceThing>(to);
}

void JobCarry::OnPreStart(Npc* npc) {
  auto order = as<CommandMulCount>(CMD);
  int room = Space ? Space->Lock->get_FreeCount() : 9999;
  // The smallest limit wins: a MaxStack of 50, a carrying limit of 30, 20 free in the stack, 25
  // open in the order and no cell (9999) give 20.
  m_nCarrycount = std::min(
      {Item->def->MaxStack, npc->GetCarryCount(Item->def), Item->get_FreeCount(), order->get_FreeCount(), room});
  m_nTolCarrycount = m_nCarrycount;
  if (Space) gatherOrders(npc);
  if (!Building) return;
  // If a listed stack is gone, this leaves with moretry still 0, so no surplus is taken.
  if (m_lisMoreItem && !gatherStacks(npc)) return;
  // A surplus for the sites beside this one.
  bool single = Building->def->Building->BuildMode == g_emSelectMode::Single && !Building->IsVirtualBuilding;
  // For 10 items with a MaxStack of 50 this gives max(50, 25) = 50; for 2 items it gives max(10,
  // 25) = 25.
  if (!single && Building->get_BuildingState() <= g_emBuildingState::Building)
    moretry = std::max(5 * m_nCarrycount, Item->def->MaxStack / 2);
}

static Ref<JobCarryMoreCarry> further(Command* cmd, int item, int count) {
  auto more = make<JobCarryMoreCarry>();
  more->cmdID = cmd ? cmd->ID : 0;
  more->itemID = item;
  more->count = count;
  return more;
}

// Other stacks of the same that wait to be carried nearby.
void JobCarry::gatherOrders(Npc* npc) {
  int most = std::min(npc->GetCarryCount(Item->def), Item->def->MaxStack);
  // What still fits beside the main stack: with 40 free in the cell, a limit of 30 and 20 already
  // planned, 10 remain.
  int room = std::min(Space->Lock->get_FreeCount(), most) - m_nCarrycount;
  if (room <= 0 || !Item->get_CanStack()) return;
  auto alike = [this](Command* c) {
    auto other = as<ItemThing>(c->get_OwnerThing());
    Thing* to = c->get(Param::Destination);
    // An order qualifies if it has no destination yet or a storage cell for one; those bound for
    // anything else are left alone.
    return c != CMD && (!to || as<SpaceThing>(to)) && other && Heaps::isSame(other->def, Item->def) &&
           other->get_CanStack();
  };
  for (auto& found : CommandMgr::Instance->FindCommandList(get_FindMoreCmdName(), Item->Key, 5, npc, 5, alike)) {
    int free = as<ItemThing>(found->get_OwnerThing())->get_FreeCount();
    // With room for 10, an order offering 6 is taken whole and leaves 4; the next, offering 8,
    // gives 4 and ends the search.
    int count = std::min({as<CommandMulCount>(found)->get_FreeCount(), room, free});
    if (count < 1) continue;
    MoreCarry.Add(further(found, 0, count));
    m_nTolCarrycount += count;
    room -= count;
    if (room < 1) break;
  }
}

// False when one of them is gone.
bool JobCarry::gatherStacks(Npc* npc) {
  int most = std::min(npc->GetCarryCount(Item->def), Item->def->MaxStack);
  // A building has no cell to fill, so what the order still lacks sets the limit instead of free
  // space.
  int room = std::min(as<CommandMulCount>(CMD)->get_FreeCount(), most) - m_nCarrycount;
  for (int id : m_lisMoreItem) {
    if (room < 1) break;
    auto stack = thingOf<ItemThing>(id);
    if (!stack) {
      KLog::Err("citem == null || Item == null");
      return false;
    }
    int count = std::min(room, stack->get_FreeCount());
    if (count < 1 || !Item->get_CanStack() || !stack->get_CanStack()) continue;  // each of those needs a way of its own
    // These stacks have no order, so they are known by their ID and counted under the main order,
    // see held().
    MoreCarry.Add(further(nullptr, id, count));
    m_nTolCarrycount += count;
    room -= count;
  }
  return true;
}

JobBase::Toils JobCarry::GetToilList() {
  TongLingMgr::storyIfSpirit("JGMoveSelf", Item, Worker);
  bool magic = byMagic(Worker);
  auto toils = Toils::make();
  auto walk = [&](ToilBase* toil) {
    if (!magic) toils.Add(toil);
  };
  // All stacks and the cell are locked before the first walk, so that nobody takes them while the
  // worker is on the way. Each stack's lock is released right before it is picked up.
  toils.Add(new ToilLockThing(Item, m_nCarrycount));
  if (Space) toils.Add(new ToilLockThing(Space, m_nTolCarrycount, false, Item->def, !Item->get_CanStack()));
  for (auto& more : MoreCarry) toils.Add(new ToilLockThing(more->get_item(), more->count));
  walk(ToilGoto::GotoGrid(Item->Key, Mode_::Touch));
  toils.Add(new ToilLockThing(Item, m_nCarrycount, true));
  // For a building the order's hold on the stack stays until UnLockCommand().
  if (!Building) toils.Add((new ToilDo("_UnlockMain"))->with(m_nCarrycount)->SetFlag("UnlockMain"));
  bool request = as<CommandBagBegItem>(CMD);
  toils.Add((new ToilPickUp(Item, m_nCarrycount, moretry, false, !request))->SetFlag("PickUp"));
  for (int i = 0; i < MoreCarry.Count(); ++i) {
    auto item = MoreCarry[i]->get_item();
    int count = MoreCarry[i]->count;
    walk(ToilGoto::GotoGrid(item->Key, Mode_::Touch));
    toils.Add(new ToilLockThing(item, count, true));
    // The toil carries an index into MoreCarry, so that list must not change its order while the
    // job runs.
    toils.Add((new ToilDo("_UnlockMore"))->with(i));
    toils.Add(new ToilPickUp(item, count, moretry));
  }
  if (Space) {
    walk(ToilGoto::GotoGrid(Space->Key, Mode_::OnPos));
    toils.Add(new ToilLockThing(Space, m_nTolCarrycount, true));
    toils.Add(new ToilPutDown(m_nTolCarrycount, Space));
  } else if (Building) {
    walk(ToilGoto::GotoThing(Building, Mode_::Touch));
    toils.Add(new ToilPutDown(m_nTolCarrycount, Building, getdata));
  }
  return toils;
}

void JobCarry::OnEnterJob(KStateQUnit*) {
  // Matched by RemoveWorkOn() in "_UnlockMore" or, for stacks not reached, in OnLeaveJob().
  for (auto& more : MoreCarry)
    if (auto cmd = more->get_cmd()) cmd->AddWorkOn(Worker);
}

int JobCarry::held() const {
  // Further stacks for a building all count under this one order, while those for a cell have
  // orders of their own. With 20 from the main stack and 10 more, a building's order is held for
  // 30, a cell's for 20.
  return as<BuildingThing>(CMD->get(Param::Destination)) ? m_nTolCarrycount : m_nCarrycount;
}

void JobCarry::LockCommand() {
  if (CMD) CMD->Lock(Worker, held());
  if (as<CommandBagBegItem>(CMD)) EventMgr::Instance->EventTrigger(g_emEvent::BagBegUpdate, owner());
  for (auto& more : MoreCarry)
    if (auto cmd = more->get_cmd()) cmd->Lock(Worker, more->count);
}

void JobCarry::UnLockCommand() {
  // "_UnlockMain" has already released the stack's CMDLock, so just the order's own lock is left
  // to release.
  if (CMD && unlock)
    CMD->m_cLock->UnLock(Worker, held());
  else if (CMD)
    CMD->UnLock(Worker, held());
  for (auto& more : MoreCarry)
    if (auto cmd = more->get_cmd()) cmd->UnLock(Worker, more->count);
}

bool JobCarry::onAct(const Str& act, ToilDo* toil, bool) {
  if (act == "_UnlockMain") {
    Thing* stack = owner();
    if (stack && stack->CMDLock) stack->CMDLock->UnLock(toil->npc, toil->P1->Get());
    return true;
  }
  if (act != "_UnlockMore") return false;
  auto more = MoreCarry[toil->P1->Get().to<int>()];
  if (auto cmd = more->get_cmd()) {
    // Noted before cmdID is cleared, because get_item() then depends on it. Clearing cmdID also
    // keeps UnLockCommand() and OnLeaveJob() from releasing this order a second time.
    more->itemID = idOf(cmd->get_OwnerThing());
    cmd->UnLock(toil->npc, more->count);
    cmd->RemoveWorkOn(toil->npc);
  }
  more->cmdID = 0;
  return true;
}

void JobCarry::OnToilFinish(ToilBase* toil, Toil_ how) {
  if (how != Toil_::Succeeded) return;
  // Once the stack is in hand, OnCheckFaildCondition() no longer asks whether it may be touched.
  if (toil->Flag == "PickUp") Begintouch = NeedCMD = false;
  if (toil->Flag == "UnlockMain") unlock = true;
}

bool JobCarry::OnCheckFaildCondition() {
  Thing* to = CMD ? CMD->get(Param::Destination) : nullptr;
  // True lets the job go on. It stops when the destination or the request is no longer valid, or
  // when OnPreStart() found nothing to take.
  if (!to || !to->IsValid || (getdata && !getdata->IsVaild) || m_nCarrycount < 1) return false;
  // The stack must stay actable until picked up, but only if it was so when the job was set up.
  return !Begintouch || !Item || Item->get_Actable();
}

// Some of the stack still waits: the cell had no room for all of it, or another has taken the rest.
static bool waits(Command* order, Thing* cell) {
  auto stack = as<ItemThing>(order->get_OwnerThing());
  return stack && stack->IsValid && stack->get_SpaceThing() != cell && (stack->AtG || stack->InWhoseHand > 0);
}

void JobCarry::OnLeaveJob(KStateQUnit*) {
  auto order = as<CommandMulCount>(CMD);
  for (auto& more : MoreCarry)
    if (auto cmd = more->get_cmd()) cmd->RemoveWorkOn(Worker);
  if (Did && order) {
    for (auto& more : MoreCarry)
      if (auto cmd = more->get_cmd()) cmd->FinishCount(more->count);
    // Stacks may have shrunk on the way: a request counts what has arrived.
    int arrived = getdata ? getdata->rcount - getdata->locktool->get_ToltalCount() - order->DidCount : held();
    Thing* to = order->get(Param::Destination);
    if (!as<SpaceThing>(to))
      order->FinishCount(arrived);
    else if (!waits(order, to))
      order->FinishCount(order->TotalCount - order->DidCount);
  }
  // A request that broke off forgets its chosen stack, in the order as well as in the request.
  if (!Did && getdata && CMD) {
    CMD->clear(Param::Item);
    getdata->ClearRealItem();
  }
  if (Building && Building->def->Name == "Building_BigSwordPillar" && TongLingMgr::Instance)
    TongLingMgr::Instance->RemoveTongLingData(idOf(owner()));
}

void JobCarry::OnGetSaveData(SL_Job* data) { saveRequest(getdata, data); }
void JobCarry::OnAfterLoad(SL_Job* data) { getdata = requestOf(data); }

// --- Out of the way ---

void JobCarryOut::given(const List<Ref<ItemThing>>& more) {
  Item = ownerAs<ItemThing>();
  Items = more;
  GException::G_Assert(Item || Items, "nothing to carry");
}

JobBase::Toils JobCarryOut::GetToilList() {
  // Works on a copy, because inserting Item into Items itself would add it again each time a list
  // is made.
  auto all = Items ? Items.copy() : Items.make();
  if (Item) all.Insert(0, Item);
  bool magic = byMagic(Worker);
  auto toils = Toils::make();
  for (auto& item : all) toils.Add(new ToilLockThing(item));
  for (auto& item : all) {
    // Read while the list is being made, before the lock toils above have run, so their holds
    // don't lower it.
    int count = item->get_FreeCount();
    if (!magic) toils.Add(ToilGoto::GotoGrid(item->Key, Mode_::Touch));
    toils.Add(new ToilLockThing(item, count, true));
    toils.Add(new ToilPickUp(item, count));
    if (!magic) toils.Add(ToilGoto::GotoFreeGrid(item->Key));
    toils.Add(new ToilPutDown(0));
  }
  return toils;
}

void JobCarryOut::OnLeaveJob(KStateQUnit*) {
  if (Did && CMD) CMD->FinishCommand();
}

}  // namespace Tolvaran

#include "work/jobs/carry_jobs.inc"
