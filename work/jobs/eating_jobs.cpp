/*
 * Jobs in which the worker fetches something to eat or drink and consumes it himself. The order
 * has already chosen the source; the jobs sort it into an item, a building or a ground cell and
 * build their steps around that. An item is locked before the walk, released on arrival, picked up
 * and then consumed by ToilEatItem. Food may also be taken to a table, where those who sit
 * together talk.
 */
#include "work/jobs/eating_jobs.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/thing_def.h"
#include "game/world.h"
#include "map/areas/area_mgr.h"
#include "map/enums/path_end_mode.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/mind/npc_relation.h"
#include "things/things_bag.h"
#include "work/enums/job_toil_state.h"
#include "work/jobs/fun_define.h"
#include "work/jobs/water_place.h"
#include "work/orders/need_commands.h"
#include "work/toils/carry_toils.h"
#include "work/toils/eating_toils.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/toil_goto.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;
using Flag_ = g_emNpcSpecailFlag;
using Toil_ = g_emJobToilState;

// --- Food ---

void JobEatFood::OnInit(const List<Value>&) {
  where = CMD->get(Param::SourceKind);
  // Kinds below Grazing are things and Grazing is a cell. GetToilList() goes by terrainkey, so 0
  // means that there is no cell.
  item = where < CommandEatFood::Grazing ? as<ItemThing>(CMD->get(Param::Source)) : nullptr;
  terrainkey = where == CommandEatFood::Grazing ? CMD->get(Param::SourceCell) : 0;
}

JobBase::Toils JobEatFood::GetToilList() {
  auto toils = Toils::make();
  BuildingThing* table = nullptr;
  // A table is looked for up to urgency 2; at 3 or more he eats without one. The search comes
  // before the food is fetched, so that the place can be locked first.
  if (CMD->get(Param::Urgency) <= 2)
    table = Worker->get_map()->Things->FindBuilding(Worker, 100, "PutThing", {.free = true, .best = true});
  int place = table ? table->CheckWorkSpace() : -1;
  if (table) toils.Add(new ToilLockWorkSpace(table, place));
  if (terrainkey) {
    toils.Add(ToilGoto::GotoGrid(terrainkey, Mode_::Touch)->SetMoveLock(true));
  } else {
    GException::G_Assert(item, "there is no food");
    bool onMap = where == CommandEatFood::OnMap;
    toils.Add(new ToilLockThing(item, 1));
    // Food that isn't lying on the map needs no walk, but is still locked and picked up.
    if (onMap) toils.Add(ToilGoto::GotoGrid(item->Key, Mode_::Touch)->SetMoveLock(true));
    toils.Add(new ToilLockThing(item, 1, true));
    toils.Add(new ToilPickUp(item, 1, onMap && !item->def->Item->Elixir));
  }
  if (table) {
    toils.Add(ToilGoto::GotoThing(table, Mode_::Touch, place));
    toils.Add((new ToilJump2Building(table, place))->SetFlag("InTable"));
  }
  toils.Add(new ToilEatItem);
  // Queued with or without a table, as the last step after eating.
  toils.Add(ToilJump2Building::Out());
  return toils;
}

void JobEatFood::OnEnterJob(KStateQUnit*) {
  if (Worker->get_GongKind() == g_emGongKind::Body) Worker->SetSpecialFlag(Flag_::FLAG_BODYPRACTICE_NEEDFOOD, 1);
}

// Those who eat at one table talk.
void JobEatFood::OnToilFinish(ToilBase* toil, Toil_) {
  // The outcome of the toil isn't looked at; whether he really sits there shows in InBuilding.
  if (toil->Flag != "InTable" || !Worker->InBuilding || Worker->HasSpecialFlag(Flag_::FLAG_NOCOMMUNICATE)) return;
  for (auto& other : Worker->InBuilding->NpcsInBuilding())
    if (other != Worker && !other->HasSpecialFlag(Flag_::FLAG_NOCOMMUNICATE))
      if (auto relations = other->get_RelationData()) relations->InteractiveToNpc(Worker, World::RandomRange(1, 3));
}

// --- Water ---

void JobDrinkWater::OnInit(const List<Value>&) {
  where = CMD->get(Param::SourceKind);
  Thing* source = CMD->get(Param::Source);
  // A source is an item or a building, so at most one of the two casts gives something.
  item = as<ItemThing>(source);
  building = as<BuildingThing>(source);
  terrainkey = where == CommandDrinkWater::OpenWater ? CMD->get(Param::SourceCell) : 0;
}

JobBase::Toils JobDrinkWater::GetToilList() {
  auto toils = Toils::make();
  int place = -1;
  if (item) toils.Add(new ToilLockThing(item, 1));
  if (building) {
    // With a building as the source item is still null here; if it is set afterwards, the building
    // holds water that is picked up below.
    place = takePlaceAtWater(toils, building, item);
    toils.Add(ToilGoto::GotoThing(building, Mode_::Touch, place)->SetMoveLock(true));
    toils.Add(new ToilJump2Building(building, place));
    toils.Add(new ToilIdle(2, false, TFMgr::Get("打水"), "gain"));
  } else if (terrainkey) {
    toils.Add(ToilGoto::GotoGrid(terrainkey, Mode_::Touch)->SetMoveLock(true));
  } else if (where == CommandDrinkWater::OnMap) {
    toils.Add(ToilGoto::GotoGrid(item->Key, Mode_::Touch)->SetMoveLock(true));
  }
  if (item) {
    toils.Add(new ToilLockThing(item, 1, true));
    // Water from a bag is taken without a surplus, while other water items pass 9 where JobCarry
    // passes its moretry.
    toils.Add(new ToilPickUp(item, 1, where == CommandDrinkWater::InBag ? 0 : 9));
  }
  // Leaves the building before drinking, the other way round from eating at a table, so the place
  // at the water isn't occupied while he drinks.
  toils.Add(ToilJump2Building::Out());
  // Open water has no item to pick up, which the last argument tells the toil.
  toils.Add(new ToilEatItem(nullptr, true, !terrainkey));
  return toils;
}

void JobDrinkWater::OnLeaveJob(KStateQUnit*) {
  // Ends the order just for a LingShou; for other workers it stays open here.
  if (CMD && Worker->get_IsLingShou()) CMD->FinishCommand();
}

// --- Other things to eat ---

void JobEatPracticeFood::OnInit(const List<Value>&) {
  where = CMD->get(Param::SourceKind);
  item = as<ItemThing>(CMD->get(Param::Source));
}

JobBase::Toils JobEatPracticeFood::GetToilList() {
  return {new ToilLockThing(item, 1), ToilGoto::GotoGrid(item->Key, Mode_::Touch)->SetMoveLock(true),
          new ToilLockThing(item, 1, true), new ToilPickUp(item, 1, where == 0), new ToilEatItem};
}

JobBase::Toils JobEatItem::GetToilList() {
  auto item = as<CommandEatItem>(CMD)->get_item();
  GException::G_Assert(item, "there is nothing to eat");
  return {new ToilLockThing(item, 1), ToilGoto::GotoGrid(item->Key, Mode_::Touch)->SetMoveLock(true),
          new ToilLockThing(item, 1, true), new ToilPickUp(item, 1), new ToilEatItem};
}

void JobEatItem::OnEnterJob(KStateQUnit*) {
  // The order may hold the item under its negated ID. Left in place, that hold could keep the
  // job's own lock from a stack of one.
  if (auto item = as<CommandEatItem>(CMD)->get_item()) item->Lock->UnLockAllByOwner(-CMD->ID);
  Worker->AddSpecialFlag(Flag_::FLAG_NOTRUNAWAY);
  CommandEatFood::leaveToOthers(Worker);
}

void JobEatItem::OnLeaveJob(KStateQUnit*) {
  // Takes back what OnEnterJob() added. The two must stay paired, or the flag would outlast the
  // meal.
  Worker->SubSpecialFlag(Flag_::FLAG_NOTRUNAWAY);
  if (CMD) CMD->FinishCommand();
}

}  // namespace Tolvaran

#include "work/jobs/eating_jobs.inc"
