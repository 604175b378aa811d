/*
 * Reserves units of a thing or a work space for a person, and brings a person into a building and
 * out again. A reserving toil ends as soon as it holds its target, while the reservation lasts
 * until the job's EventJobFinish calls release(). After loading, OnAfterLoad subscribes again for
 * toils that had got that far. Entering a building by ToilJump2Building instead drives an inner
 * walking toil, whose result decides how the outer one ends.
 */
#include "work/toils/lock_toils.h"

#include "assets/tf_mgr.h"
#include "core/text/string_util.h"
#include "defs/building_data.h"
#include "defs/thing_def.h"
#include "game/world.h"
#include "map/areas/area_base.h"
#include "map/enums/path_end_mode.h"
#include "npc/npc.h"
#include "things/space_thing.h"
#include "work/enums/job_toil_state.h"
#include "work/jobs/job_base.h"
#include "work/toils/toil_goto.h"

namespace Tolvaran {

using Toil_ = g_emJobToilState;

// Succeeded counts as well as Runing, because a lock toil is long over while its reservation still
// waits for the end of the job.
static bool holds(ToilBase* toil) { return toil->State == Toil_::Runing || toil->State == Toil_::Succeeded; }

// --- Units of a thing ---

ToilLockThing::ToilLockThing(Thing* thing, int count, bool unlock, ThingDef* param, bool cantStack)
    : thingID(idOf(thing)), Count(count), Unlock(unlock), Param(param), bCantStack(cantStack) {
  if (count == 0 && thing && thing->Lock) Count = thing->Lock->get_FreeCount();
}

void ToilLockThing::release(JobBase*, Toil_) {
  auto thing = thingOf<Thing>(thingID);
  if (!thing) return;
  // Goes before the tests below, which read the lock count and free count that this changes.
  thing->Lock->UnLockAllByOwner(npc);
  auto space = as<SpaceThing>(thing);  // nothing came: the place is open to all again
  if (space && !space->get_CurThing() && space->Lock->get_LockCount() == 0) space->set_LockThingDef(nullptr);
  AreaBase* area = space ? space->get_ParentArea() : nullptr;
  if (area && space->Lock->get_FreeCount() > 0) area->SpaceFree(space);
}

// The collector sees what a method holds, but not what a lambda captured; the job would keep its worker for good.
void ToilLockThing::releaseLater() { Job->EventJobFinish += method(this, &ToilLockThing::release); }

void ToilLockThing::OnEnterToil(KStateQUnit* unit) {
  auto thing = thingOf<Thing>(thingID);
  if (!thing) return end(unit, false);
  if (Unlock) {
    thing->Lock->UnLock(npc, Count);
  } else {
    thing->Lock->Lock(npc, Count);
    auto space = as<SpaceThing>(thing);
    // Only an unclaimed slot is marked with what will come. While it is empty, its capacity
    // becomes the smaller stack limit: a slot for 50 and a thing that stacks to 20 give 20.
    if (space && space->LockDefName.empty() && space->def && Param) {
      space->set_LockThingDef(Param);  // also where some lie: they may be used up before these arrive
      space->set_LockThingCantStack(bCantStack);
      if (!space->get_CurThing()) space->Lock->ChangeTotalCount(std::min(space->def->MaxStack, Param->MaxStack));
    }
    releaseLater();
  }
  end(unit, true);
}

void ToilLockThing::OnAfterLoad(SL_Toil*) {
  if (holds(this) && !Unlock && thingOf<Thing>(thingID)) releaseLater();
}

// --- Work spaces ---

void ToilLockWorkSpace::release(JobBase*, Toil_) { target->LockWorkSpace(as<Thing>(npc.get()), lockspacekey, true); }
void ToilLockWorkSpace::releaseLater() { Job->EventJobFinish += method(this, &ToilLockWorkSpace::release); }

void ToilLockWorkSpace::OnEnterToil(KStateQUnit* unit) {
  if (!target) return end(unit, false);
  // The chosen key replaces -1 in a saved field, so release() frees the same space, also after
  // loading.
  if (!Unlock && lockspacekey == -1) lockspacekey = target->CheckWorkSpace();
  if (lockspacekey == -1) return end(unit, false);
  target->LockWorkSpace(as<Thing>(npc.get()), lockspacekey, Unlock);
  if (!Unlock) releaseLater();
  end(unit, true);
}

void ToilLockWorkSpace::OnAfterLoad(SL_Toil* data) {
  ToilOn::OnAfterLoad(data);
  if (holds(this) && !Unlock && target) releaseLater();
}

// --- Into a building and out ---

Str ToilJump2Building::GetDesc() { return TFMgr::Get("进入建筑"); }

// After a successful job the person stays inside; a toil with jumpout set takes him out.
void ToilJump2Building::leave(JobBase*, Toil_ end) {
  if (end != Toil_::Succeeded) npc->JumpOutFromBuilding(false);
}
void ToilJump2Building::leaveLater() { Job->EventJobFinish += method(this, &ToilJump2Building::leave); }

void ToilJump2Building::walkWith(ToilBase* toil) {
  Toil = toil;
  // The inner toil is run by this one and not by the job, so it gets its person and job here, on
  // entry and again after loading.
  toil->npc = npc;
  toil->Job = Job;
  toil->FinishEvent += life_.only([this](ToilBase*, Toil_ end) {
    if (end != Toil_::Succeeded) {
      target->LockWorkSpace(as<Thing>(npc.get()), spaceindex, true);
      npc->JumpOutFromBuilding(false);
    }
    finish = end;
  });
}

void ToilJump2Building::OnEnterToil(KStateQUnit* unit) {
  if (jumpout) {
    npc->JumpOutFromBuilding(false);
    return end(unit, true);
  }
  walkWith(ToilGoto::GotoPosition(target->GetWorkSpacePos(spaceindex), g_emPathEndMode::Immediately));
  target->LockWorkSpace(as<Thing>(npc.get()), spaceindex, true);
  npc->JumpInBuilding(target, spaceindex, false);
  leaveLater();
}

void ToilJump2Building::OnStepToil(float dt, KStateQUnit* unit) {
  Toil->Step(dt);
  if (finish != Toil_::Pause) end(unit, finish == Toil_::Succeeded);
}

void ToilJump2Building::OnLeaveToil(KStateQUnit*) {
  if (!m_bDid || jumpout) return;
  npc->SetPostion(target->GetWorkSpacePos(spaceindex));
  float angle = target->GetWorkSpaceAng(spaceindex);
  // An angle of 0 counts as none given, and the person faces the building.
  if (angle != 0)
    npc->Face2Ang(angle, true);
  else
    npc->Face2Pos(target->get_ViewPos(), true);
  if (auto names = splitText(target->def->Building->WorkAnimation, ","); !names.empty())
    npc->PlayAnimation(Str(names[World::RandomRange(0, int(names.size()))]));
}

void ToilJump2Building::OnAfterLoad(SL_Toil* data) {
  ToilOn::OnAfterLoad(data);
  if (Toil) {
    // The handler must be in place before the inner toil is restored, or an end during AfterLoad
    // would go unheard and finish would not be set.
    walkWith(Toil);
    Toil->AfterLoad();
  }
  if (holds(this) && !jumpout && (m_bDid || Toil)) leaveLater();
}

void ToilJump2BuildingBak::OnEnterToil(KStateQUnit* unit) {
  if (jumpout) {
    npc->JumpOutFromBuilding(false);
    return end(unit, true);
  }
  // No walk here: the space is checked and entered, and the toil ended, within this one call.
  if (!target->CheckWorkSpaceVaild(spaceindex)) return end(unit, false);
  npc->JumpInBuilding(target, spaceindex, true);
  leaveLater();
  end(unit, true);
}

}  // namespace Tolvaran

#include "work/toils/lock_toils.inc"
