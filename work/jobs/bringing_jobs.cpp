/*
 * Brings an item or a person to the owner of an order, and fetches gear to put on. JobMoveThingTo
 * builds its toils by what is to be moved and puts a flag on the last one; when that toil
 * succeeds, OnToilFinish delivers and MoveEnd runs the script of the order's definition.
 * JobEquipItem is a plain chain from lock to equip. Both differ in leaving: a move that failed
 * keeps its order open, an equip order is closed either way.
 */
#include "work/jobs/bringing_jobs.h"

#include "core/log/assert.h"
#include "core/text/convert.h"
#include "core/text/string_util.h"
#include "engine/app/guarded.h"
#include "map/enums/path_end_mode.h"
#include "map/map.h"
#include "things/buildings/building_thing.h"
#include "things/space_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "work/enums/job_toil_state.h"
#include "work/orders/command_mgr.h"
#include "work/orders/haul_commands.h"
#include "work/toils/carry_toils.h"
#include "work/toils/eating_toils.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/toil_goto.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;
using Toil_ = g_emJobToilState;

// --- Things and people to a place ---

Thing* JobMoveThingTo::moved() const {
  auto order = as<CommandMoveThingTo>(CMD);
  return order ? order->get_moveItem() : nullptr;
}

Str JobMoveThingTo::GetDesc() { return CMD && !CMD->def->SParam2.empty() ? CMD->def->SParam2 : JobBase::GetDesc(); }

// SParam3 holds a text, an animation and seconds, parted by commas: "text,dazuo,3" gives a wait of
// 3 seconds. With fewer than three parts, or a time that is unreadable or not above zero, there is
// no wait.
ToilBase* JobMoveThingTo::GetLastToil() {
  auto parts = splitText(CMD->def->SParam3, ",");
  float seconds = parts.size() < 3 ? 0 : toValue<float>(parts[2], 0);
  return seconds > 0 ? new ToilIdle(seconds, false, parts[0], parts[1]) : nullptr;
}

JobBase::Toils JobMoveThingTo::GetToilList() {
  Thing* what = moved();
  auto toils = Toils::make();
  const char* flag = "MoveEnd";
  if (!what) {
    toils.Add(ToilGoto::GotoThing(owner(), Mode_::Touch, 0, true)->SetMinDis(1));
  } else if (auto him = as<Npc>(what)) {
    flag = "PutDownNpc";
    toils.Add(new ToilLockThing(him));
    toils.Add(ToilGoto::GotoThing(him, Mode_::Touch));
    toils.Add(new ToilLockThing(him, 0, true));
    toils.Add((new ToilPickUpNpc(him))->SetFlag("PickUp"));
    toils.Add(ToilGoto::GotoThing(owner(), Mode_::Touch));
    toils.Add(new ToilPickUpNpc(him, true));
  } else if (auto item = as<ItemThing>(what)) {
    flag = "Reach";
    const int free = item->get_FreeCount(), need = as<CommandMoveThingTo>(CMD)->Need;
    // Everything is reserved already: an empty list, nothing to do.
    if (free < 1) return {};
    // A need of 5 with 3 free brings 3; a need of 0 brings all that is free.
    const int count = need > 0 ? std::min(need, free) : free;  // without an amount: all of it
    toils.Add(new ToilLockThing(item, count));
    toils.Add(ToilGoto::GotoThing(item, Mode_::Touch));
    toils.Add(new ToilLockThing(item, count, true));
    toils.Add((new ToilPickUp(item, count))->SetFlag("PickUp"));
    toils.Add(ToilGoto::GotoThing(owner(), Mode_::Touch));
  } else {
    return {};
  }
  if (auto last = GetLastToil()) toils.Add(last);
  // The flag goes on whichever toil is last. With a wait that is the wait, so the script runs
  // after it and an item stays in hand until then; a person has already been put down.
  toils.last()->SetFlag(flag);
  return toils;
}

void JobMoveThingTo::OnToilFinish(ToilBase* toil, Toil_ how) {
  if (how != Toil_::Succeeded) return;
  // The person himself is handed on as npc, with his own cell; in the other two cases it is the
  // Worker and the Worker's cell.
  if (toil->Flag == "PutDownNpc") {
    auto him = as<Npc>(moved());
    if (him) MoveEnd(him, him->Key, him);
  } else if (toil->Flag == "Reach") {
    Ref<ItemThing> stack = Worker->PutDownItem();
    // What DropItem returns replaces the stack that was carried, so the script gets the one that
    // lies on the map.
    if (stack) stack = Worker->get_map()->DropItem(stack, Worker->Key);
    MoveEnd(stack, Worker->Key, Worker);
  } else if (toil->Flag == "MoveEnd") {
    MoveEnd(nullptr, Worker->Key, Worker);
  }
}

void JobMoveThingTo::MoveEnd(Thing* moveItem, int key, Npc* npc) {
  if (Str script = CMD->def->SParam; !script.empty())  // it is brought, even if the script fails
    Engine::guarded(CMD->def->Name.sv(), [&] {
      // The script finds its values under these names; to rename one breaks the scripts that use
      // it.
      CMD->runScript(npc, script, {{"moveItem", moveItem}, {"key", key}, {"it", owner()}, {"Worker", Worker}});
    });
}

void JobMoveThingTo::OnLeaveJob(KStateQUnit*) {
  if (Did && CMD) CMD->FinishCommand();
}

// --- Equipping ---

JobBase::Toils JobEquipItem::GetToilList() {
  auto order = as<CommandEquipItem>(CMD);
  // An item that was given directly wins over the one in the order.
  if (!item && order) item = order->get_item();
  GException::G_Assert(item, "nothing to equip");
  return {new ToilLockThing(item, 1), ToilGoto::GotoGrid(item->Key, Mode_::Touch), new ToilLockThing(item, 1, true),
          new ToilPickUp(item, 1), new ToilEquipItem};
}

void JobEquipItem::OnEnterJob(KStateQUnit*) {
  // Frees what the order had reserved under its negated id, so that the lock toil can reserve one
  // piece for the Worker.
  if (CMD && item) item->Lock->UnLockAllByOwner(-CMD->ID);
}

void JobEquipItem::OnLeaveJob(KStateQUnit*) {
  if (CMD) CMD->FinishCommand();
}

}  // namespace Tolvaran

#include "work/jobs/bringing_jobs.inc"
