/*
 * Two jobs: sleeping, and treating somebody's wound with a medicine. Sleep chooses between a bed,
 * a spot in a room and the place where the worker stands, and always ends in the same rest toil.
 * Treatment takes the wound and the medicine from its command, fetches the medicine, and calls the
 * patient to wait at two moments. OnToilBegin decides at each of them whether the call applies.
 * Patient and wound are saved as ids and looked up again after loading.
 */
#include "work/jobs/rest_jobs.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "map/areas/area_mgr.h"
#include "map/enums/path_end_mode.h"
#include "map/things_data.h"
#include "npc/enums/npc_health_state.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "things/things_bag.h"
#include "work/job_npc_engine.h"
#include "work/jobs/free_jobs.h"
#include "work/jobs/fun_define.h"
#include "work/orders/need_commands.h"
#include "work/reach.h"
#include "work/toils/carry_toils.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/rest_toils.h"
#include "work/toils/toil_goto.h"
#include "work/toils/treat_toil.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;
using Work = g_emBehaviourWorkKind;

// --- Sleep ---

BuildingThing* JobTakeRest::findBed() const {
  // His own bed is returned without asking whether it is free or reachable; GetToilList tests
  // that.
  if (Worker->MyBed && Worker->MyBed->IsValid) return Worker->MyBed;
  bool ours = Worker->get_IsPlayerThing() || GameWatch::Instance()->Mode == g_emGameMode::Fight;
  // Shared beds are for smart races on the player's side, or for anyone of a smart race in a fight
  // game. Others get null unless they have a bed of their own.
  if (!ours || !Worker->get_IsSmartRace()) return nullptr;
  auto shared = [npc = Worker](BuildingThing* bed) {
    return bed->HaveFreeOwner() && GameDefine::CanShareThisBed(bed, npc) > 0;
  };
  return Worker->get_map()->Things->FindBuilding(Worker, 1000, "Sleep",
                                                 {.free = true, .best = true, .test = shared, .anyOwner = true});
}

JobBase::Toils JobTakeRest::GetToilList() {
  auto toils = Toils::make();
  GException::G_Assert(!CMD || CMD->has(Param::Urgency), "the order doesn't say how tired somebody is");
  // Urgency 2 still lets him look for a bed; at 3 he drops down where he is. Without an order he
  // is never taken as exhausted.
  bool exhausted = CMD && CMD->get(Param::Urgency) > 2;
  // Somebody who isn't in normal health doesn't walk either and sleeps on the spot.
  if (!exhausted && Worker->HealthState == g_emNpcHealthState::Normal) {
    auto bed = findBed();
    if (bed) bed->FixBed();
    bool ours = Worker->get_IsPlayerThing() || GameWatch::Instance()->Mode == g_emGameMode::Fight;
    // The bed must have a free place and a cell beside it that he can walk to. If one is missing,
    // he tries a room instead.
    if (bed && bed->CheckWorkSpace(true) >= 1 &&
        bed->GetWalkAbleTouchGrid(Worker->Key, {.any = true, .seen = Worker->get_IsPlayerThing()}) > 0) {
      int place = bed->CheckWorkSpace();
      GException::G_Assert(place > 0, "bed error");
      toils.Add(new ToilLockWorkSpace(bed, place));
      toils.Add(ToilGoto::GotoThing(bed, Mode_::Touch, place));
      toils.Add(new ToilJump2Building(bed, place));
    } else if (ours && Worker->get_IsSmartRace()) {
      int key = AreaMgr::Instance->RandomAreaSpace("Room", Worker, true);
      if (key > 0 && Worker->CheckKeyStayOK(key)) toils.Add(ToilGoto::GotoGrid(key));
    }
  }
  toils.Add(new ToilTakeRest);
  return toils;
}

void JobTakeRest::OnEnterJob(KStateQUnit*) { CommandEatFood::leaveToOthers(Worker); }
void JobTakeRest::OnLeaveJob(KStateQUnit*) { Worker->JumpOutFromBuilding(false); }

void JobTreatHim::OnInit(const List<Value>&) {
  npc = ownerAs<Npc>();
  // The order names the wound by its id, which is looked up in the patient's own body data. Null
  // if he has no such wound.
  Damage = npc ? npc->PropertyMgr->BodyData->m_DamageID.get(CMD->get(Param::Wound)) : nullptr;
  Drug = CMD->get(Param::Drug);
}

bool JobTreatHim::OnCheckFaildCondition() {
  // True lets the treatment go on. It ends when the patient is gone or dead, when the wound is
  // gone, or when the wounded part has no integrity left.
  return npc && npc->IsValid && !npc->IsCorpse && Damage && Damage->Part && Damage->Part->Integrity != 0;
}

void JobTreatHim::OnGetSaveData(SL_Job* data) {
  data->nP1 = idOf(npc);
  data->nP2 = Damage ? Damage->ID : 0;
  // The job can't be ended here, amid the saving; the next step finds that there is nothing to treat.
  if (!Damage) KLog::Err("OnGetSaveData errr");
}

void JobTreatHim::OnAfterLoad(SL_Job* data) {
  npc = thingOf<Npc>(data->nP1);
  // If the wound can't be found again, Damage stays null and the next check ends the job.
  Damage = npc ? npc->PropertyMgr->BodyData->m_DamageID.get(data->nP2) : nullptr;
}

void JobTreatHim::OnLeaveJob(KStateQUnit*) {
  auto& works = *Worker->JobEngine;
  // A healer who may still treat others keeps his medicine for the next patient; he lays it down
  // only when this work is disabled or banned for him.
  if (!works.CheckBehaviourEnable(Work::Treat) || works.CheckBehaviourBan(Work::Treat)) layDownMedicine(Worker);
}

// Drops only medicine that nobody has a claim on: no task flag, not equipped, and the whole stack
// free. A stack of 5 with 4 free stays. The loop runs over a copy because dropping changes the
// bag's list.
void JobTreatHim::layDownMedicine(Npc* healer) {
  if (!healer->AtG || !healer->get_IsPlayerThing() || healer->get_IsVistor()) return;
  // What the player has packed stays with its bearer.
  for (auto& item : healer->Bag->m_lisItems.copy())
    if (item->def->Item->Drug && item->TaskFlag == 0 && item->get_FreeCount() == item->Count &&
        !healer->Equip->m_mapEquips.Values().Contains(item))
      healer->Bag->DropItem(item);
}

JobBase::Toils JobTreatHim::GetToilList() {
  GException::G_Assert(Drug, "there is no medicine");
  Toils toils{new ToilLockThing(Drug, 1)};
  // Medicine that isn't lying on the ground needs no walk.
  if (Drug->AtG) toils.Add(ToilGoto::GotoThing(Drug));
  toils.Add(new ToilLockThing(Drug, 1, true));
  toils.Add(new ToilPickUp(Drug, 1, Drug->AtG));
  auto call = [&](bool idle) { return new ToilFaceIdle(npc->ID, Worker->ID, 9999, TFMgr::Get("接受治疗"), idle); };
  // The first call goes out before the healer walks to the patient, the second once he has
  // arrived. Whoever treats himself needs neither.
  if (npc != Worker) toils.Add(call(true));
  toils.Add(ToilGoto::GotoThing(npc, Mode_::Touch, 0, true)->SetMinDis(0.5f));
  if (npc != Worker) toils.Add(call(false));
  toils.Add(new ToilTreat(Damage));
  toils.Add(new ToilMoveItemToBag);
  return toils;
}

// An idle patient waits from the start. A busy one, who may have begun his work after the helper set out, only turns to
// him in the end, unless he sits in a building.
void JobTreatHim::OnToilBegin(ToilBase* toil) {
  auto call = as<ToilFaceIdle>(toil);
  if (!call || !npc) return;
  JobBase* job = npc->JobEngine->get_CurJob();
  auto waiting = as<JobFaceIdle>(job);
  const bool idle = npc->get_CanDoAction() && (!job || npc->JobEngine->IsInJob("JobFree"));
  // A patient who already waits because of this very job isn't called again: if the first call
  // reached him, FromJob equals ID and the second is dropped.
  const bool busy = !npc->InBuilding && !(waiting && waiting->FromJob == ID);
  // Clearing WhoID leaves the toil in the list but takes away the person it would call.
  if (!(call->only ? idle : busy)) call->WhoID = 0;
}

}  // namespace Tolvaran

#include "work/jobs/rest_jobs.inc"
