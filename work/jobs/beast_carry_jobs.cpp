/*
 * Lets a worker move somebody through the air to a bed or a place, without walking along. takeOff
 * fixes start and end, the toil _TargetGotoBed switches flying on, and OnStepJob moves the load at
 * each step while short waits keep the job going. On arrival flying goes off, the waits stop and
 * the next toils set the load down. The derived jobs choose the destination and what follows the
 * landing; OnLeaveJob brings the load down if the flight was broken off.
 */
#include "work/jobs/beast_carry_jobs.h"

#include "defs/enums/npc_specail_flag.h"
#include "map/grid_mgr.h"
#include "map/things_data.h"
#include "things/buildings/building_thing.h"
#include "work/job_npc_engine.h"
#include "work/jobs/beast_job_tools.h"
#include "work/jobs/care_jobs.h"
#include "work/jobs/job_mgr.h"
#include "work/jobs/new_job.h"

namespace Tolvaran {

using namespace BeastJobs;

constexpr auto Carried = g_emNpcSpecailFlag::FLAG_BEPICK;

// --- The flight ---

void JobMoveNpcY::SetLocalY(Npc* npc, float y) {
  if (!npc->view) return;
  Vec3 offset = npc->view->GetModelOffset();
  offset.y = y;
  npc->view->SetModelOffset(offset);
}

float JobMoveNpcY::GetLocalMoveY(float maxdistance, float distance, float maxy) {
  // A path without length has no arc, and would divide by zero below.
  if (maxdistance <= 0) return 0;
  // A parabola: 0 at both ends and maxy halfway. With maxdistance 10, a distance of 2.5 gives
  // fromTop -0.5 and so 0.75 of maxy; 5 gives all of it.
  float fromTop = distance / (maxdistance / 2) - 1;
  return (1 - fromTop * fromTop) * maxy;
}

void JobMoveNpcY::takeOff(Vec3 to) {
  Thing* load = thingOf<Thing>(targetid);
  opos = load ? load->Pos : to;
  destpos = to;
  lineid = Line4Job::Show(Worker->ID, targetid);
}
// The line has to be shown anew after loading, and gets a new id.
void JobMoveNpcY::OnAfterLoad(SL_Job*) { lineid = Line4Job::Show(WorkerId, targetid); }

ToilBase* JobMoveNpcY::waitInFlight() {
  return pose(0.1f, "ShiFaLoop", TFMgr::Get("施法搬运中"))->SetFlag("WaitMoveBed");
}
void JobMoveNpcY::OnToilFinish(ToilBase* toil, g_emJobToilState how) {
  // While the load flies, each wait of 0.1 seconds is followed by another: a flight of one second
  // takes about ten. This holds back the toils that set the load down.
  if (flying && succeeded(toil, how, "WaitMoveBed")) AddToil(waitInFlight());
}

bool JobMoveNpcY::onAct(const Str& act, ToilDo*, bool did) {
  const bool up = act == "_PickUpTarget", down = act == "_PutDownTarget", off = act == "_TargetGotoBed";
  // Only a completed pick-up sets the mark, but putting down clears it even if that was broken
  // off.
  if (Npc* load = thingOf<Npc>(targetid); load && (down || (up && did)))
    load->SetSpecialFlag(Carried, up ? Worker->ID : 0);
  if (off && did) flying = 1;
  return up || down || off;
}

void JobMoveNpcY::OnStepJob(float dt, KStateQUnit*) {
  Thing* load = flying ? thingOf<Thing>(targetid) : nullptr;
  // A load that has vanished ends the flight, and with it the waiting.
  flying = load != nullptr;
  if (!load) return;
  const float stride = Worker->GetSpeed() * dt, whole = distance(opos, destpos);
  // The last step goes right to the end instead of past it: with speed 4 and dt 0.1 the stride is
  // 0.4, and a load 0.3 away lands. A distance of 0 also lands, so no zero vector is normalized.
  flying = distance(load->Pos, destpos) > stride;
  load->SetPostion(flying ? load->Pos + (destpos - load->Pos).normalized() * stride : destpos);
  // The height follows from the distance covered. Its top is about a third of the path, up to 5: a
  // path of 10 rises to 3.3, while one of 20 would reach 6.6 and is held at 5.
  if (auto npc = as<Npc>(load))
    SetLocalY(npc, GetLocalMoveY(whole, distance(opos, npc->Pos), std::min(0.33f * whole, 5.f)));
}

void JobMoveNpcY::OnLeaveJob(KStateQUnit*) {
  Line4Job::Hide(lineid);
  // If flying is still set here, the load hangs in the air.
  const bool dropped = std::exchange(flying, 0);
  Npc* load = thingOf<Npc>(targetid);
  if (!load) return;
  // The mark of another carrier is left alone.
  if (load->CheckSpecialFlag(Carried) == Worker->ID) load->SetSpecialFlag(Carried, 0);
  if (!dropped) return;
  // The cell below may not be walkable, so the load returns to the last one that was, and its
  // height to 0.
  load->SetPostion(load->LastWalkable, true);
  SetLocalY(load, 0);
}

// --- To a bed ---

BuildingThing* JobLsCarryToBed::bed() const { return CMD ? CMD->get(Param::Bed) : nullptr; }

void JobLsCarryToBed::OnInit(const List<Value>&) { targetid = owner() ? owner()->ID : 0; }

JobBase::Toils JobLsCarryToBed::GetToilList() {
  Npc* patient = thingOf<Npc>(targetid);
  // Somebody already in this bed needs no flight. The toil gets no parameters, so onAct leaves out
  // the jump.
  if (patient && patient->InBuilding == bed()) return {new ToilDo("_OnToilDo")};
  if (!patient || !bed()) throw std::runtime_error("no bed to carry anybody to");
  int place = bed()->CheckWorkSpace();
  // The place is locked before the flight, so that it isn't taken meanwhile. The last toil hands
  // it to onAct as P1, and the bed's ID as P2.
  return {new ToilLockWorkSpace(bed(), place),
          new ToilDo("_PickUpTarget"),
          new ToilDo("_TargetGotoBed"),
          waitInFlight(),
          new ToilLockWorkSpace(bed(), place, true),
          new ToilDo("_PutDownTarget"),
          (new ToilDo("_OnToilDo"))->with(place, bed()->ID)};
}

void JobLsCarryToBed::OnEnterJob(KStateQUnit*) {
  if (bed()) takeOff(bed()->Pos);
}

bool JobLsCarryToBed::onAct(const Str& act, ToilDo* toil, bool did) {
  if (act != "_OnToilDo") return JobMoveNpcY::onAct(act, toil, did);
  Npc* patient = did ? thingOf<Npc>(targetid) : nullptr;
  if (!patient || patient->IsCorpse) return true;  // he may have died on the way
  if (auto into = toil->P2 ? thingOf<BuildingThing>(int(toil->P2->Get().toWhole())) : nullptr)
    patient->JumpInBuilding(into, int(toil->P1->Get().toWhole()));
  // Lying down is a job of the patient's own, begun once he is inside.
  patient->JobEngine->BeginJob(newJob<JobMoveToBed>());
  return true;
}

void JobLsCarryToBed::OnLeaveJob(KStateQUnit* unit) {
  // After a landing flying is 0, so the base class doesn't move the patient out of the bed.
  JobMoveNpcY::OnLeaveJob(unit);
  // A carry that was broken off leaves the order open.
  if (Did && CMD) CMD->FinishCommand();
}

// --- To a place ---

void JobLsCarryToDest::given(GivenThing whom, GivenThing to) {
  targetid = whom.id;
  destid = to.id;
}

JobBase::Toils JobLsCarryToDest::GetToilList() {
  GException::G_Assert(thingOf<Thing>(destid), "nowhere to carry anybody");
  return {new ToilDo("_PickUpTarget"), new ToilDo("_TargetGotoBed"), waitInFlight(), new ToilDo("_PutDownTarget")};
}

void JobLsCarryToDest::OnEnterJob(KStateQUnit*) {
  Thing* dest = thingOf<Thing>(destid);
  if (!dest) return;
  Map* map = Worker->get_map();
  // The first walkable cell around the target with nobody on it is taken, and the false ends the
  // search. If none is free, the target's own cell remains.
  int destkey = dest->Key;
  GridMgr::Inst->DoAroundKey(dest->Key, 5, [&](int, int key) {
    if (!map->CheckGridWalkAble(key) || !map->Things->GetNpcByKey(key).empty()) return true;
    destkey = key;
    return false;
  });
  takeOff(GridMgr::Inst->Grid2Pos(destkey));
}

void JobLsCarryToDest::OnLeaveJob(KStateQUnit* unit) {
  JobMoveNpcY::OnLeaveJob(unit);
  Npc* load = thingOf<Npc>(targetid);
  // The added 1 keeps the result above 0: a landing on the very cell gives 1, one two cells away
  // gives 5.
  if (Thing* dest = thingOf<Thing>(destid); Did && load && dest)
    load->sqrLastCarryToDest = GridMgr::Inst->sqrDistance(load->Key, dest->Key) + 1;
}

}  // namespace Tolvaran

#include "work/jobs/beast_carry_jobs.inc"
