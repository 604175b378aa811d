/*
 * Carries npcs between the sect and the regions of the outer world. A traveller walks to the edge
 * of the map, is hidden there, and a timed toil stands for the road; on its success the region
 * takes the traveller in, or a child job leads home. OnToilFinish moves the journey on by the flag
 * or type of the finished toil. OutsType, and stp for members, record the stage, and OnLeaveJob
 * reads them to know what to undo, so they must change together with the hiding.
 */
#include "work/jobs/outspread_jobs.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/world.h"
#include "story/events/map_story_mgr.h"
#include "story/messages/message_mgr.h"
#include "work/enums/job_toil_state.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_func.h"
#include "work/jobs/new_job.h"
#include "work/toils/idle_toils.h"
#include "world/outer/outspread_ids.h"
#include "world/outer/outspread_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace {

using SpecialFlag = g_emNpcSpecailFlag;

Str seatName(const Str& name) {
  Region* region = OutspreadMgr::Instance->GetRegion(name);
  return region ? region->get_DisplayName() : Str();
}

// Reads the definition and not the region itself, so it can name a land for which GetRegion has
// nothing.
Str landName(const Str& name) {
  OutspreadRegionDef* def = OutspreadMgr::GetRegionDef(name);
  return def ? def->DisplayName : Str();
}

JobBase::Toils toTheEdge(Npc* npc, const char* flag) {
  JobBase::Toils toils = JobFunc::GetLeaveMapToilList(npc);
  // Only the last toil gets the flag, so OnToilFinish reacts when the whole way to the edge is
  // done.
  toils.last()->SetFlag(flag);
  return toils;
}

ToilBase* onTheRoad(float seconds, const Str& desc) {
  auto road = new ToilDoNothing;
  road->NeedTime = seconds;
  road->desc = desc;
  return road;
}

template <class Road>
float shareDone(const Road* road) {
  // A road without length counts as done, which also avoids a division by zero. With 30 of 120 run
  // the share is 0.25.
  return !road ? 0 : road->NeedTime > 0 ? road->RunTime / road->NeedTime : 1;
}

float timeLeft(const ToilDoNothing* road) { return road ? std::max(road->NeedTime - road->RunTime, 0.f) : 0; }

}  // namespace

void JobOutsBase::setOut() {
  Worker->OutsType = OutsTravel::ToTheEdge;
  // Each OnLeaveJob of the jobs that set out takes this flag back.
  Worker->AddSpecialFlag(SpecialFlag::FLAG_NONEED);
}

void JobOutsBase::setHidden(bool hidden) {
  Worker->SetSpecialFlag(SpecialFlag::FLAG_INVISIBLE_THING, hidden);
  Worker->SetSpecialFlag(SpecialFlag::FLAG_FIGHTHIDE, hidden);
}

void JobOutsBase::leaveTheSect() {
  Worker->SetBed(nullptr);
  Worker->DoDeath_Follow();
  Worker->SetCamp(g_emFightCamp::Friend);
  SchoolMgr::Instance->UpdateCount();
}

// A toil that runs a job would refuse one who is hidden. This job waits for its child, and then ends.
void JobOutsBase::turnHome(const Str& region) {
  // A toil of no duration, left for this job to finish once the child is done. For a member its
  // flag then moves stp to Back.
  AddToil(onTheRoad(0, {})->SetFlag("GoBack"));
  Worker->JobEngine->BeginChildJob(JobLeaveOutspread::Leave(region, 1, TFMgr::Get("回转门派")), this);
}

// --- The agent ---

void JobGoOutspread::OnInit(const List<Value>&) {
  CantInterruptJob = true;
  GotoName = {};
  ResourcesLevel = 0;
  TurnsBack = false;
}

JobBase::Toils JobGoOutspread::GetToilList() { return toTheEdge(Worker, "Leave"); }

void JobGoOutspread::OnToilFinish(ToilBase* toil, g_emJobToilState how) {
  if (how != g_emJobToilState::Succeeded) return;
  // Tested before the flag, since the end of the road is told by the type of the toil. Its "Goto"
  // flag isn't used here.
  if (auto road = as<ToilGotoOutspread>(toil)) return arrive(road->AddPerson);
  if (toil->Flag != "Leave") return;
  auto road = make<ToilGotoOutspread>();
  road->GotoName = GotoName;
  road->ResourcesLevel = ResourcesLevel;
  // The road is made only at the edge, so its cost is worked out then and not at the start.
  road->NeedTime = OutspreadMgr::GetCost(Worker, GotoName);
  AddToil(road->SetFlag("Goto"));
  setHidden(true);
  // Goes with the hiding above: OnLeaveJob unhides only a worker whose OutsType has this value.
  Worker->OutsType = OutsTravel::AgentOnTheWay;
  MessageMgr::Instance->CheckThingConditionRemove(Worker, true);
}

void JobGoOutspread::arrive(int followers) {
  auto& regions = *OutspreadMgr::Instance;
  bool opens = ResourcesLevel >= 0;
  // Opening has to come before GetRegion, whose result the rest works on.
  if (opens) regions.OpenupRegion(GotoName);
  Region* region = regions.GetRegion(GotoName);
  if (!region || !region->get_def()) return turnHome(GotoName);  // given up meanwhile, or its mod is gone
  // Taking over an open region adds half of the sect's present attractiveness, so 80 brings 40
  // more.
  if (auto ours = region->GetReligion(Region::OwnSect); ours && !opens)
    region->AddSchoolRAttractive(Region::OwnSect, ours->Attractive / 2);
  regions.SetRegionPM(region, Worker);
  if (opens) {
    // Followers count only when a region is opened. On a takeover meetStories starts no stories
    // that could win any.
    region->AddPopulation(followers, 0);
    region->AddSchoolRPopulation(Region::OwnSect, followers);
    MessageMgr::Instance->AddMessage(MessageId::AgentArrived, {Worker}, landName(GotoName));
  }
  Worker->PickUp();
  leaveTheSect();
  // Marks the journey as completed; OnLeaveJob then leaves the region and the hidden agent as they
  // are.
  Worker->OutsType = OutsTravel::InOffice;
}

// A journey that is broken off leaves neither a hidden agent nor a region that waits for one.
void JobGoOutspread::OnLeaveJob(KStateQUnit*) {
  // Stands before the returns because setOut added the flag on every journey, whatever its end.
  Worker->SubSpecialFlag(SpecialFlag::FLAG_NONEED);
  if (TurnsBack || Worker->OutsType == OutsTravel::InOffice) return;
  // The exchange resets the stage and yields the old one: who gave up on the way to the edge was
  // not hidden yet.
  if (std::exchange(Worker->OutsType, OutsTravel::AtHome) == OutsTravel::AgentOnTheWay) setHidden(false);
  Region* region = OutspreadMgr::Instance ? OutspreadMgr::Instance->GetRegion(GotoName) : nullptr;
  if (!region || !region->UnionData) return;
  // The mark is cleared only if it names this worker, so another agent who is awaited keeps it.
  if (region->UnionData->WaitPMId == Worker->ID) region->UnionData->WaitPMId = 0;
  const bool isBegun = region->get_HasAgent() || region->get_IsOpen();
  if (!isBegun && region->get_def()) OutspreadMgr::Instance->ResetRegion(GotoName);  // its price is known
}

float JobGoOutspread::get_Percent() const { return shareDone(as<ToilGotoOutspread>(GetCurToil())); }

float JobGoOutspread::get_LastTime() const {
  auto road = as<ToilGotoOutspread>(GetCurToil());
  // Waiting comes on top of the road: with 30 of 120 run and 15 to wait, 105 are left.
  return road ? std::max(road->NeedTime - road->RunTime + road->NeedWait, 0.f) : 0;
}

void ToilGotoOutspread::meetStories() {
  OutspreadGoDef* def = OutspreadMgr::GetGoDef("GoOutspread");
  if (!def) return;
  double now = World::Instance->TolSecondD;
  // 0 means that no date is set yet, so the first step only fixes one, a full interval ahead.
  if (NextStoryTime == 0) NextStoryTime = now + def->IntervalSec;
  if (ResourcesLevel < 0 || now < NextStoryTime) return;
  // The next date is set before a story is drawn, so an empty draw also costs an interval. With an
  // IntervalSec of 100 it lies 70 to 130 ahead.
  NextStoryTime = now + def->IntervalSec * World::RandomRange(0.7f, 1.3f);
  if (Str story = OutspreadMgr::drawStory(def->Stories); !story.empty())
    MapStoryMgr::Instance->TriggerStorySelection(story, npc, {}, nullptr, {}, this);
}

void ToilGotoOutspread::OnStepToil(float dt, KStateQUnit* unit) {
  meetStories();
  // A step either shortens the wait or moves the traveller on, so RunTime stands still during a
  // wait. Stories can still come up meanwhile.
  if (NeedWait > 0)
    NeedWait -= dt;
  else if ((RunTime += dt) >= NeedTime)
    end(unit, true);
  SetProgress(shareDone(this));
}

Str ToilGotoOutspread::GetDesc() { return formatText(TFMgr::Get("正在前往{0}"), seatName(GotoName)); }

// --- A member ---

void JobGoOutsMember::given(const Str& place) {
  CantInterruptJob = true;
  to = place;
  stp = Started;
}

JobBase::Toils JobGoOutsMember::GetToilList() {
  Toils toils = toTheEdge(Worker, "MeetEdge");
  Str desc = formatText(TFMgr::Get("正在前往{0}"), landName(to));
  // Unlike the agent's, this road is in the list from the start, with its cost fixed before the
  // walk to the edge.
  toils.Add(onTheRoad(OutspreadMgr::GetCost(Worker, to), desc)->SetFlag("Arrive"));
  return toils;
}

void JobGoOutsMember::OnToilFinish(ToilBase* toil, g_emJobToilState how) {
  if (how != g_emJobToilState::Succeeded) return;
  if (toil->Flag == "MeetEdge") {
    setHidden(true);
    Worker->OutsType = OutsTravel::MemberOnTheWay;
    stp = PastTheEdge;
  } else if (toil->Flag == "Arrive") {
    // Set before the region answers, so OnLeaveJob no longer unhides the member. One taken in
    // stays hidden; one turned away is unhidden by the child job.
    stp = Arrived;
    if (auto& regions = *OutspreadMgr::Instance; regions.AddMember(regions.GetRegion(to), Worker)) {
      Worker->DestoryNextStep();
      SchoolMgr::Instance->UpdateNpcRemove(Worker);
      leaveTheSect();
    } else {
      Worker->OutsType = OutsTravel::TurnedAway;
      turnHome(to);
    }
  } else if (toil->Flag == "GoBack") {
    stp = Back;
  }
}

void JobGoOutsMember::OnLeaveJob(KStateQUnit*) {
  // True only if the journey broke off on the road; before the edge nothing was hidden.
  if (stp == PastTheEdge) setHidden(false);
  Worker->OutsType = OutsTravel::AtHome;
  Worker->SubSpecialFlag(SpecialFlag::FLAG_NONEED);
}

float JobGoOutsMember::get_Percent() const { return shareDone(as<ToilDoNothing>(GetCurToil())); }
float JobGoOutsMember::get_LastTime() const { return timeLeft(as<ToilDoNothing>(GetCurToil())); }

// --- The way home ---

Ref<JobBase> JobLeaveOutspread::Leave(const Str& from, float share, const Str& desc) {
  return newJob<JobLeaveOutspread>(from, share, desc);
}

void JobLeaveOutspread::given(const Str& place, float share, const Str& doing) {
  CantInterruptJob = true;
  From = place;
  p = share;
  desc = doing;
}

JobBase::Toils JobLeaveOutspread::GetToilList() {
  // Only the share p of the whole way is charged: at a cost of 200 and a p of 0.25 the way home
  // takes 50.
  return {onTheRoad(OutspreadMgr::GetCost(Worker, From) * p, formatText(TFMgr::Get("正在离开{0}"), seatName(From)))};
}

void JobLeaveOutspread::OnEnterJob(KStateQUnit*) {
  Worker->AddSpecialFlag(SpecialFlag::FLAG_NONEED);
  // Hidden from the first moment, as the way home begins beyond the edge. OnLeaveJob brings the
  // worker back into view, even if the job is broken off.
  setHidden(true);
}

void JobLeaveOutspread::OnLeaveJob(KStateQUnit*) {
  setHidden(false);
  Worker->SubSpecialFlag(SpecialFlag::FLAG_NONEED);
  Worker->OutsType = OutsTravel::AtHome;
}

float JobLeaveOutspread::get_Percent() const {
  auto road = as<ToilDoNothing>(GetCurToil());
  // Counted from the sect, so it falls on the way home: a p of 0.5 with half the road done gives
  // 0.25, and the end gives 0.
  return road ? p * (1 - shareDone(road)) : 0;
}
float JobLeaveOutspread::get_LastTime() const { return timeLeft(as<ToilDoNothing>(GetCurToil())); }

}  // namespace Tolvaran

#include "work/jobs/outspread_jobs.inc"
