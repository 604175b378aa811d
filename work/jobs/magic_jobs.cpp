/*
 * Turns orders for magic into toils: go to the target or seat, have a targeted character hold
 * still where that is needed, then cast. On entering, the jobs give up the order's own lock on its
 * targets, and while they run they check that a chosen target still exists. Leaving finishes the
 * order whether or not the cast succeeded, unless it waits for its mod. The jobs differ in how
 * they read the target from their kind of order and in the casting toil they use.
 */
#include "work/jobs/magic_jobs.h"

#include "assets/tf_mgr.h"
#include "defs/command_type_def.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "map/enums/path_end_mode.h"
#include "map/map.h"
#include "npc/enums/npc_sex.h"
#include "practice/enums/magic_target.h"
#include "practice/practice_mgr.h"
#include "things/buildings/building_thing.h"
#include "work/jobs/move_jobs.h"
#include "work/jobs/new_job.h"
#include "work/orders/magic_commands.h"
#include "work/toils/absorb_gong_toil.h"
#include "work/toils/absorb_ling_toil.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/magic_toils.h"
#include "work/toils/toil_goto.h"
#include "work/toils/toil_track_shensun.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;

// An order's locks are held under its negated id: order 42 is owner -42. Releasing by that number
// leaves the locks of other owners alone.
void MagicJob::release(Thing* target) {
  if (target) target->Lock->UnLockAllByOwner(-CMD->ID);
}
void MagicJob::OnLeaveJob(KStateQUnit*) {
  if (CMD && !CMD->waitsForMod()) CMD->FinishCommand();
}
Str MagicJob::GetDesc() { return magic() ? magic()->DisplayName : JobBase::GetDesc(); }

// Has him turn to the caster until the magic is over.
static ToilBase* hold(Npc* him, Npc* caster, const char* what, const Str& ani) {
  return new ToilFaceIdle(him->ID, caster->ID, 99999, TFMgr::Get(what), false, ani);
}

// The place is locked before the walk, so nobody takes it on the way, and the jump comes once he
// stands beside the building.
static void seat(JobBase::Toils toils, BuildingThing* building) {
  int place = building->CheckWorkSpace();
  toils.Add(new ToilLockWorkSpace(building, place));
  toils.Add(ToilGoto::GotoThing(building, Mode_::Touch, place));
  toils.Add(new ToilJump2Building(building, place));
}

// --- Magic with a script ---

void JobMagicNormal::OnEnterJob(KStateQUnit*) {
  auto order = as<CommandMagicNormal>(CMD.get());
  // The keys are thing ids only if isthing is set. Otherwise they are grids, and looking them up
  // as things would hit something unrelated.
  if (!order->isthing || !magic() || !magic()->CheckTarget(g_emMagicTarget::Npc)) return;
  for (int id : order->keys) release(thingOf<Npc>(id));
}

// True lets the job go on. Only an order for exactly one thing is watched; with several keys, the
// loss of one target doesn't stop the cast.
bool JobMagicNormal::OnCheckFaildCondition() {
  auto order = as<CommandMagicNormal>(CMD.get());
  if (!order || !order->isthing || order->keys.Count() != 1) return true;
  Thing* target = thingOf<Thing>(order->keys[0]);
  return target && target->IsValid;
}

// Only the first key is walked to, even if the order has several. Nothing is added if there is no
// key, the target is gone or the caster is his own target, so the cast then begins where he
// stands.
void JobMagicNormal::approach(Toils toils) {
  auto order = as<CommandMagicNormal>(CMD.get());
  auto def = magic();
  if (!def || order->keys.empty()) return;
  int first = order->keys[0];
  bool far = int(def->SelectMode) >= 2;
  // The magic's own MinDis comes first; without it, select modes from 2 up stop at 10 and the
  // lower ones at 1.
  float distance = def->MinDis > 0 ? def->MinDis : far ? 10 : 1;
  if (!order->isthing) {
    // Near magic aimed at a point needs him on the very grid, so the distance falls to 0.
    bool onIt = !far && def->CheckTarget(g_emMagicTarget::Point);
    toils.Add(ToilGoto::GotoGrid(first, far ? Mode_::Touch : Mode_::OnPos)->SetMinDis(onIt ? 0 : distance));
    return;
  }
  Thing* target = thingOf<Thing>(first);
  if (!target || target == Worker) return;
  if (def->CheckTarget(g_emMagicTarget::WorkPractice)) {
    auto building = as<BuildingThing>(target);
    if (building && building->CheckWorkSpace() > 0) seat(toils, building);
    return;
  }
  toils.Add(ToilGoto::GotoThing(target, far ? Mode_::OnPos : Mode_::Touch, 0, true)->SetMinDis(distance));
  // Only near magic makes a character hold still; a target of far magic isn't given this toil.
  if (auto him = as<Npc>(target); him && !far)
    toils.Add(hold(him, Worker, "被施法", def->TargetAni.empty() ? Str("dazuo") : def->TargetAni));
}

JobBase::Toils JobMagicNormal::GetToilList() {
  auto toils = Toils::make();
  approach(toils);
  toils.Add(new ToilMagicNormal);
  return toils;
}

static CommandAbsorbLing* lingOrder(JobBase* job) { return as<CommandAbsorbLing>(job->CMD.get()); }
// Also if none was chosen
static bool isThere(int chosen, Thing* target) { return chosen <= 0 || (target && target->IsValid); }

void JobAbsorbLing::OnEnterJob(KStateQUnit*) { release(lingOrder(this)->get_target()); }
bool JobAbsorbLing::OnCheckFaildCondition() {
  auto order = lingOrder(this);
  // A target that was never chosen can't be lost, so the job goes on without one.
  return !order || isThere(order->thingId, order->get_target());
}

JobBase::Toils JobAbsorbLing::GetToilList() {
  auto toils = Toils::make();
  auto order = lingOrder(this);
  Thing* target = order->get_target();
  if (order->atPlace()) {
    auto building = as<BuildingThing>(target);
    // If he is already inside he needs no second place and just goes to the order's grid.
    if (building && Worker->InBuilding != building)
      seat(toils, building);
    else
      toils.Add(ToilGoto::GotoGrid(order->targetkey));
    toils.Add(new ToilAbsorbLing);
    return toils;
  }
  bool drains = order->def->Param == ToilAbsorbLing::Drain;
  // Draining needs a character, because hold below uses the cast result without a test of its own.
  GException::G_Assert(target && (!drains || as<Npc>(target)), "the magic isn't for such a target");
  auto approach = ToilGoto::GotoThing(target, Mode_::Touch, 0, true)->SetMinDis(1)->SetMoveLock(true);
  // The target is reserved for the cast unless it is drained, is the caster himself or is a
  // building.
  bool holds = !drains && target != Worker && target->ThingType != g_emThingType::Building;
  if (holds) toils.Add(new ToilLockThing(target, 1));
  toils.Add(approach);
  if (drains) toils.Add(hold(as<Npc>(target), Worker, "被吸灵", "dazuo"));
  toils.Add(new ToilAbsorbLing(target));
  if (holds && order->def->Param != ToilAbsorbLing::Reborn) toils.Add(new ToilLockThing(target, 1, true));
  return toils;
}

static CommandAbsorbGong* gongOrder(JobBase* job) { return as<CommandAbsorbGong>(job->CMD.get()); }

void JobAbsorbGong::OnEnterJob(KStateQUnit*) {
  release(gongOrder(this)->get_target());
  release(gongOrder(this)->get_targetthing());
}
bool JobAbsorbGong::OnCheckFaildCondition() {
  auto order = gongOrder(this);
  // Both halves must hold: losing either the chosen character or the chosen thing stops the job,
  // while an id of 0 counts as present.
  return !order || (isThere(order->npcId, order->get_target()) && isThere(order->thingId, order->get_targetthing()));
}

JobBase::Toils JobAbsorbGong::GetToilList() {
  using Flag_ = g_emNpcSpecailFlag;
  auto toils = Toils::make();
  auto him = gongOrder(this)->get_target();
  auto it = gongOrder(this)->get_targetthing();
  int kind = CMD->def->Param;
  if (him && him != Worker) {
    bool woman = him->get_Sex() == g_emNpcSex::Female;
    bool turned = him->HasSpecialFlag(woman ? Flag_::FLAG_OPPOSITESEXANI_F : Flag_::FLAG_OPPOSITESEXANI_M);
    // For kind 2 the animation follows sex and flag together: an unflagged man and a flagged woman
    // get Bodybuilding, the two other pairings ksShowme@F.
    Str ani = kind == 4 ? "kszdbeiji" : kind != 2 ? "dazuo" : turned == woman ? "Bodybuilding" : "ksShowme@F";
    toils.Add(ToilGoto::GotoThing(him, Mode_::Touch, 0, true)->SetMinDis(1));
    toils.Add(hold(him, Worker, "被施法", ani));
  } else if (it) {
    toils.Add(ToilGoto::GotoThing(it));
  } else if (!Worker->get_map()->CheckGridWalkAble(Worker->Key)) {
    // With neither character nor thing he casts on the spot, so he is first brought off ground
    // that can't be walked on.
    toils.Add(new ToilDoJob(newJob<JobGoToWalkable>()));
  }
  constexpr int TraceByInsight = 26, TraceByFaith = 27;
  // Both ways of tracing share one toil, told apart by its last argument.
  if (kind == TraceByInsight || kind == TraceByFaith)
    toils.Add(new ToilTrackShensun(CMD->get(Param::Sought), kind == TraceByFaith));
  else
    toils.Add(new ToilAbsorbGong(him, it));
  return toils;
}

}  // namespace Tolvaran

#include "work/jobs/magic_jobs.inc"
