/*
 * Builds the steps of the practice jobs and decides how long each may go on. Most lists have the
 * same shape: take a work place at a building or walk to some cell, then do the exercise that the
 * subclass supplies. While the job runs, its check compares the worker's present practice mode or
 * the school's time plan with what the job is for. Jobs derived from PracticeJob get the worker
 * out of the building when they end.
 */
#include "work/jobs/practice_jobs.h"

#include "defs/enums/npc_specail_flag.h"
#include "game/world.h"
#include "map/areas/area_room.h"
#include "map/enums/path_end_mode.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "practice/npc_practice.h"
#include "things/buildings/building_thing.h"
#include "things/has_tag.h"
#include "work/enums/time_planning.h"
#include "work/job_npc_engine.h"
#include "work/jobs/more_important.h"
#include "work/orders/place_commands.h"
#include "work/reach.h"
#include "work/toils/lock_toils.h"
#include "work/toils/practice_toils.h"
#include "work/toils/toil_goto.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;
using Kind_ = g_emPracticeBehaviourKind;

// The place number is asked for once and shared by all three toils, so that he locks, walks to and
// enters the same place.
static void seat(JobBase::Toils toils, BuildingThing* building) {
  int place = building->CheckWorkSpace();
  toils.Add(new ToilLockWorkSpace(building, place));
  toils.Add(ToilGoto::GotoThing(building, Mode_::Touch, place)->SetFogFind(true));
  toils.Add(new ToilJump2Building(building, place));
}

// A cell that is drawn, if it is near; else it stays where it is.
static void stroll(JobBase::Toils toils, Npc* npc, int sqrRange) {
  auto scope = npc->get_map()->GetActivityScope();
  // Key 0 stands for no cell, which is also the result when the activity scope is empty.
  int key = scope.empty() ? 0 : scope[World::RandomRange(0, scope.Count())];
  // Only one cell is drawn, without a second try. The range is squared: 400 allows 20 cells, 200
  // about 14. The path is checked last, only for a cell that passed the other tests.
  if (key && npc->CheckKeyStayOK(key) && GridMgr::Inst->sqrDistance(key, npc->Key) <= sqrRange &&
      npc->get_map()->CheckPath(npc, key) > 0)
    toils.Add(ToilGoto::GotoGrid(key));
}

// His own place comes first, if it has room and he can reach it, then one in his room, then the
// best free one on the map. Null if there is none.
BuildingThing* PracticeJob::findPlace() const {
  if (auto own = Worker->MyPractice.get(); own && own->CheckWorkSpace(true) > 0 && canTouch(Worker, own)) return own;
  if (auto room = Worker->get_MyRoom())
    if (auto found = room->FindBuilding(Worker, 9999, "Practice", 0, true, /*issort=*/true)) return found;
  return Worker->get_map()->Things->FindBuilding(Worker, 9999, "Practice", {.free = true, .best = true});
}

JobBase::Toils PracticeJob::GetToilList() {
  auto toils = Toils::make();
  if (auto place = findPlace())
    seat(toils, place);
  else
    stroll(toils, Worker, 400);
  // Added in either case, so that he practises even without a building or a walk.
  toils.Add(exercise());
  return toils;
}

// True means that the job may go on, whatever the name suggests. The overrides below keep to this
// and join their own conditions with "and".
bool PracticeJob::OnCheckFaildCondition() { return !isCalledAway(this, newjobT); }
void PracticeJob::OnEnterJob(KStateQUnit*) { Worker->RemoveSpecialFlag(g_emNpcSpecailFlag::FLAG_CANNOT_UNEQUPT); }
void PracticeJob::OnLeaveJob(KStateQUnit*) { Worker->JumpOutFromBuilding(false); }

// --- Kinds of practice ---

void JobPractice::given(bool rests) {
  newjobT = 0;
  isRest = rests;
}
bool JobPractice::OnCheckFaildCondition() {
  auto mode = Worker->get_Practice()->PracticeMode;
  // When he rests in place of sleep, the mode doesn't matter; otherwise a switch to another kind
  // of practice ends the job.
  return PracticeJob::OnCheckFaildCondition() && (isRest || mode == Kind_::None || mode == Kind_::Practice);
}
ToilBase* JobPractice::exercise() { return new ToilPractice; }

void JobPracticeSkill::OnEnterJob(KStateQUnit* unit) {
  PracticeJob::OnEnterJob(unit);
  // Remembers the mode he started with, against which each later check compares.
  kind = Worker->get_Practice()->PracticeMode;
}
bool JobPracticeSkill::OnCheckFaildCondition() {
  auto mode = Worker->get_Practice()->PracticeMode;
  // A change to ordinary practice is tolerated while TouchNeck is set. Without it, the same change
  // ends the job.
  bool atNeck = mode == Kind_::Practice && Worker->get_Practice()->TouchNeck;
  return PracticeJob::OnCheckFaildCondition() && (mode == Kind_::None || mode == kind || atNeck);
}
JobBase::Toils JobPracticeSkill::GetToilList() {
  auto toils = Toils::make();
  stroll(toils, Worker, 400);
  toils.Add(exercise());
  return toils;
}
ToilBase* JobPracticeSkill::exercise() { return new ToilPracticeSkill(World::RandomRange(1, 4)); }

ToilBase* JobBodyPractice::exercise() { return new ToilBodyPractice; }

ToilBase* JobBodyTuna::exercise() { return new ToilBodyPracticeTuna; }
JobBase::Toils JobBodyTuna::GetToilList() {
  auto order = as<CommandTuna>(CMD.get());
  auto toils = Toils::make();
  // With an order, only the order's building counts, and findPlace() isn't asked. Without a
  // building he goes to the order's cell, or to a drawn one if that is 0. Unlike stroll(), this
  // sets no limit to the distance.
  if (auto building = order ? order->building() : findPlace()) {
    seat(toils, building);
  } else {  // anywhere; where no way leads, he breathes where he stands
    auto scope = Worker->get_map()->GetActivityScope();
    int key = order ? order->targetkey : 0;
    if (!key && !scope.empty()) key = scope[World::RandomRange(0, scope.Count())];
    if (key && Worker->get_map()->CheckPath(Worker, key) > 0) toils.Add(ToilGoto::GotoGrid(key));
  }
  toils.Add(exercise());
  return toils;
}
void JobBodyTuna::OnLeaveJob(KStateQUnit* unit) {
  // The order is finished however the job ended, also when it was broken off.
  if (CMD) CMD->FinishCommand();
  PracticeJob::OnLeaveJob(unit);
}

bool JobGodPractice::OnCheckFaildCondition() {
  // Stricter than the other kinds: the mode must equal mode() exactly, so for the renunciation
  // even None ends the job.
  return PracticeJob::OnCheckFaildCondition() && Worker->get_Practice()->PracticeMode == mode();
}
ToilBase* JobGodPractice::exercise() { return new ToilGodPractice; }
ToilBase* JobGodPractice_Renunciation::exercise() { return new ToilGodPractice_Renunciation; }

// --- Exercise ---

void JobBasePractice::given(bool inFreeTime) {
  freepractice = inFreeTime;
  newjobT = 0;
}

bool JobBasePractice::isGround(BuildingThing* building) { return hasTag(building, "BasePractice"); }

JobBase::Toils JobBasePractice::GetToilList() {
  auto toils = Toils::make();
  // Whoever is already at a ground keeps his place and only locks it again, without a walk.
  if (isGround(Worker->InBuilding)) {
    toils.Add(new ToilLockWorkSpace(Worker->InBuilding, Worker->m_nWorkSpaceIndex));
  } else {
    // In his free time he looks only within 10 for a ground, else within 100.
    int range = freepractice ? 10 : 100;
    if (auto ground =
            Worker->get_map()->Things->FindBuilding(Worker, range, "BasePractice", {.free = true, .best = true}))
      seat(toils, ground);
    else
      stroll(toils, Worker, 200);
  }
  toils.Add(new ToilBasePractice(freepractice));
  return toils;
}

bool JobBasePractice::OnCheckFaildCondition() {
  // Free exercise yields to more important work. Planned exercise looks only at the time plan and
  // ends when that asks for something other than practice.
  if (freepractice) return !isCalledAway(this, newjobT);
  auto plan = SchoolMgr::Instance->GetTimePlanning();
  return plan == g_emTimePlanning::None || plan == g_emTimePlanning::Practice;
}

}  // namespace Tolvaran

#include "work/jobs/practice_jobs.inc"
