// Taking a region up and giving it up; who goes there and who comes back.
#include "assets/tf_mgr.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/difficulty_mgr.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/npc_rank.h"
#include "npc/population/npc_mgr.h"
#include "save/records/sl_outspread.h"
#include "story/events/game_event_mgr.h"
#include "story/messages/message_mgr.h"
#include "story/progress/achievement_mgr.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_func.h"
#include "work/jobs/new_job.h"
#include "work/jobs/outspread_jobs.h"
#include "work/jobs/visitor_jobs.h"
#include "world/enums/outs_build_type.h"
#include "world/outer/outspread_ids.h"
#include "world/outer/outspread_mgr.h"
#include "world/outer/places_mgr.h"
#include "world/outer/travel_speed.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace {

using Flag = g_emNpcSpecailFlag;
// GetCost divides by this, so a way takes 1 / 0.8 = 1.25 times as long as distance over
// travelSpeed alone would give.
constexpr float PaceOnFoot = 0.8f;

// Hides an NPC at the edge of the map while it is on its way from a region.
void hideAtEdge(Npc* npc) {
  npc->SetSpecialFlag(Flag::FLAG_INVISIBLE_THING, 1);
  Map& map = *World::Instance->map;
  if (!npc->AtG) npc->SetPostion(map.RandomBronGrid(), true);  // the way out is sought from the sect's home
  int edge = JobFunc::FindWalkableEdge(npc);
  // Without a walkable edge the NPC stays where it stands, already invisible.
  if (edge > 0) npc->SetPostion(edge, true);
  // Callers begin the homeward job after this function returns; begun earlier, it would be cleared
  // here too.
  npc->JobEngine->ClearJob();
}

}  // namespace

// --- Opening ---

OutspreadCost* OutspreadMgr::GetOpenUpCost(const Str& name) {
  // A region has no price of its own: opening it costs what its first hall costs. Null means that
  // the region or the hall is unknown, or that the hall has no cost.
  OutspreadRegionDef* def = GetRegionDef(name);
  OutspreadBuildDef* hall = def ? GetBuildDef(def->FirstHall) : nullptr;
  return hall ? hall->Cost.get() : nullptr;
}

void OutspreadMgr::PreOpenRegion(const Str& name) {
  if (!GetRegionDef(name)) return;
  // A region already held under this name is taken down first, so that its builds and stores leave
  // the global counts before its entry is overwritten.
  ResetRegion(name);
  Ref region = slData->Regions[name] = new Region;
  region->RegionName = name;
  region->GetOrAddUnion();
  // Remembered because ResetRegion refunds by it, capped at 1: a region opened at scale 0.8 gives
  // back 0.8 of the price, one opened at 1.3 gives back 1.0.
  region->OpenCostScale = get_BuildCostScale();
  CostMaterial(region, GetOpenUpCost(name), region->OpenCostScale);
  region->changed();
}

void OutspreadMgr::SetWaitPM(Region* region, Npc* npc) {
  if (!region) return;
  // A null NPC clears the entry, as 0 stands for nobody on the way.
  region->GetOrAddUnion()->WaitPMId = npc ? npc->ID : 0;
  region->changed();
}

void OutspreadMgr::SetNpcToOpenRegion(Npc* npc, const Str& name, int ResourceLevel) {
  npc->JobEngine->ClearJob();
  Ref job = as<JobGoOutspread>(newJob<JobGoOutspread>());
  job->GotoName = name;
  job->ResourcesLevel = ResourceLevel;
  npc->JobEngine->BeginJob(job);
}

void OutspreadMgr::SetRegionDisplayName(Region* region, const Str& prefix, const Str& suffix) {
  region->DisplayPrefix = prefix;
  region->DisplaySuffix = suffix;
  region->changed();
}

void OutspreadMgr::OpenupRegion(const Str& name) {
  OutspreadRegionDef* def = GetRegionDef(name);
  if (!def) return;
  Ref region = GetRegion(name);
  // A region prepared by PreOpenRegion is kept with its union and cost scale; only an opening
  // without that step makes an empty one here.
  if (!region) region = slData->Regions[name] = new Region;
  // An available region slot shows that the region is already open. Going on would reset its
  // people and its religions.
  if (region->GetAvailableBuildCount(OutsBuildType::Region) > 0) return;
  region->RegionName = name;
  // The slot has to exist before AddBuild below. With one slot and none used, 0 + 1 > 1 is false
  // and CanAdd lets the hall through; with no slot it would answer NoFreeSlot.
  region->UnlockCount(OutsBuildType::Region, 1);
  region->Population = def->Population;
  region->Stability = def->Stability;
  region->SchoolReligion = Dict<int, Ref<Region::Religion>>::make();
  region->LastAutoProductDay = World::Instance->DayCount;
  for (auto& start : def->Religions) {
    // Only ids above 0 cost relations. A sect that has submitted to the player is left out
    // altogether: it loses no relation and gets no believers here.
    if (start->School > 0) {
      if (SchoolGlobleMgr::Instance->IsSubmissionToPlayer(start->School)) continue;
      SchoolMgr::Instance->AddSchoolRelation(start->School, -RuntimeVar::get_Var()->OpenupRegionSubSchoolRelation);
    }
    Region::Religion* religion = region->GetOrAddReligion(start->School);
    // Both fields are written directly, so that no change of owner is announced while the
    // religions are still being filled in.
    religion->Attractive = start->Attractive;
    religion->Population = start->get_Population();
  }
  // The hall is free here because PreOpenRegion has charged for it.
  AddBuild(region, HallSlot, def->FirstHall, OutsBuildType::Region, true);
  AchievementMgr::unlock(AchievementId::FirstRegion);
  if (GetOpenRegionCount() >= CanUseRegionDefCount) AchievementMgr::unlock(AchievementId::AllRegions);
  region->changed();
}

// Takes a region's share out of all that is tallied across regions (focus, disaster, builds,
// stores, messages) around dropping its entry, then refunds the opening price.
void OutspreadMgr::ResetRegion(const Str& name) {
  // The Ref keeps the region alive past Regions.Remove, since its cost scale is still read for the
  // refund.
  Ref region = GetRegion(name);
  if (!region) return;
  if (region->SpecialFocus) SetSpecialFocus(nullptr);
  region->RegionPolicy = nullptr;
  updatePolicy = true;
  forgetDisaster(region);
  // dropWait gives nothing back, unlike CancelWaitBuild, so orders under way are lost with the
  // region.
  region->ForeachWaitBuild([&](OutsBuildType kind, int idx, Region::WaitingBuild*) { dropWait(region, idx, kind); });
  // _Remove is called directly, so the Immortal check in SetBuild does not hold a build back here.
  region->ForeachBuild([&](OutsBuildType kind, int idx, Str build) { _Remove(region, idx, build, kind); });
  for (auto& [item, stored] : region->ProductStorage) addToCount(GlobalStorage, item, -stored);
  slData->Regions.Remove(name);
  ClearNpcFaithPerDayCache();
  for (int id : {MessageId::NoPolicy, MessageId::StorageFull, MessageId::FaithFull})
    MessageMgr::Instance->RemoveMessageByOther2(id, name);
  GiveBackMaterial(nullptr, GetOpenUpCost(name), std::min(region->OpenCostScale, 1.f));  // a surcharge is lost
  region->changed();
}

void OutspreadMgr::CheckMinRegionLv() {
  // No minimum is set until enough regions are open. After that the lowest one decides: levels 3,
  // 5 and 2 give 2.
  if (GetOpenRegionCount() < CanUseRegionDefCount) return;
  int lowest = INT_MAX;
  for (auto& [name, region] : slData->Regions) lowest = std::min(lowest, region->Level);
  DifficultyMgr::Instance->SetOutsMinLevel(lowest);
}

// --- Agents ---

void OutspreadMgr::SetRegionPM(Region* region, Npc* npc) {
  // The NPC must not be null, as its ID is read at once. The new agent takes office before the
  // former one is sent home.
  auto& branch = *region->GetOrAddUnion();
  Npc* former = Npc::byId(std::exchange(branch.PMId, npc->ID));
  branch.WaitPMId = 0;
  // Naming the agent who already holds the office must not send him away from it.
  if (former && former != npc) SendNpcBack(former, region->RegionName);
  region->changed();
}

void OutspreadMgr::ChangeRegionPM(Npc* npc, const Str& name) {
  Region* region = GetRegion(name);
  if (!region) return;
  SetNpcToOpenRegion(npc, name, -1);
  // Only the wait is noted. PMId keeps the present agent until SetRegionPM swaps the two.
  region->GetOrAddUnion()->WaitPMId = npc->ID;
}

void OutspreadMgr::SendNpcBack(Npc* npc, const Str& from, const Str& desc) {
  hideAtEdge(npc);
  npc->JobEngine->BeginJob(JobLeaveOutspread::Leave(from, 1, desc));
  npc->SetCamp(g_emFightCamp::Player);
  SchoolMgr::Instance->UpdateCount();
}

// No window leads to a region that nobody knows. Its office is only vacant: as a region that never had an agent it
// would be founded anew once it is known again.
void OutspreadMgr::sendAgentHome(Region* region) {
  constexpr int Nobody = std::numeric_limits<int>::max();
  Npc* agent = region->UnionData ? region->UnionData->get_Agent() : nullptr;
  if (!agent) return;
  region->UnionData->PMId = Nobody;
  // Kept so that sendAgentAgain can bring back the same NPC.
  region->UnionData->LeftPMId = agent->ID;
  SendNpcBack(agent, region->RegionName);
}

void OutspreadMgr::sendAgentAgain(Region* region) {
  Npc* agent = region->UnionData ? Npc::byId(region->UnionData->LeftPMId) : nullptr;
  // LeftPMId stays set on this return, so a later call can try again once the agent is back.
  if (!agent || agent->get_IsOutsTypeNpc()) return;  // the way home comes first
  // The note is used up here even if the agent turns out not to be free or the office is taken;
  // later calls then do nothing.
  region->UnionData->LeftPMId = 0;
  const bool isVacant = !region->UnionData->get_Agent() && region->UnionData->WaitPMId == 0;
  const bool isFree = agent->AtG && agent->get_IsPlayerThing() && agent->get_CanDoAction();
  if (isVacant && isFree && agent->Rank == g_emNpcRank::Worker) ChangeRegionPM(agent, region->RegionName);
}

void OutspreadMgr::CancelWaitPM(Region* region) {
  // The id is cleared before the job is touched. CancelPMJob returns on null, which covers an id
  // that leads to no NPC.
  if (region && region->UnionData) CancelPMJob(Npc::byId(std::exchange(region->UnionData->WaitPMId, 0)));
}

void OutspreadMgr::CancelPMJob(Npc* npc) {
  auto job = npc ? as<JobGoOutspread>(npc->JobEngine->get_CurJob()) : nullptr;
  if (!job) return;
  // Below AgentOnTheWay there is no journey to undo, so dropping the job is enough.
  if (npc->OutsType < OutsTravel::AgentOnTheWay) return npc->JobEngine->ClearJob();
  // Past the travelling step nothing is cancelled any more.
  if (!as<ToilGotoOutspread>(job->GetCurToil())) return;
  // Built before ClearJob, because it needs the target and the progress of the job that is about
  // to end. SendNpcBack passes 1 where this passes the progress made so far.
  Ref wayHome = JobLeaveOutspread::Leave(job->GotoName, job->get_Percent(), {});
  // Set before ClearJob, so that the job already bears the mark when it ends.
  job->TurnsBack = true;
  npc->JobEngine->ClearJob();
  npc->JobEngine->BeginJob(wayHome);
}

void OutspreadMgr::DebugOpenUp(Npc* npc, const Str& name) {
  PreOpenRegion(name);
  // The region must exist by now, as SetWaitPM does nothing for a null region.
  SetWaitPM(GetRegion(name), npc);
  SetNpcToOpenRegion(npc, name, 2);
}

void OutspreadMgr::DebugSendbackPM(const Str& name) {
  Region* region = GetRegion(name);
  if (!region || !region->UnionData) return;
  // Unlike sendAgentHome this writes no LeftPMId, so sendAgentAgain has no note of this agent.
  if (Npc* agent = Npc::byId(std::exchange(region->UnionData->PMId, 0))) SendNpcBack(agent, name);
}

// --- Members ---

bool OutspreadMgr::AddMember(Region* region, Npc* npc) {
  if (!region || !region->get_def() || !region->UnionData || !region->UnionData->CanAddMember()) return false;
  region->UnionData->AddMember(Region::Member::of(*npc));
  return true;
}

void OutspreadMgr::RemoveMember(Region* region, Region::Member* member) {
  if (region && region->UnionData) region->UnionData->RemoveMember(member);
}

void OutspreadMgr::SendMember(Npc* npc, const Str& name) {
  npc->JobEngine->ClearJob();
  npc->JobEngine->BeginJob(newJob<JobGoOutsMember>(name));
}

// Adds up two kinds of newcomers: NPCs whose current job is JobGoOutsMember, and the recruits
// noted in Moving. An empty name counts those for all regions.
int OutspreadMgr::GetComingMemberCount(const Str& name) const {
  int coming = 0;
  for (auto& npc : World::Instance->map->Things->GetActiveNpcs(g_emNpcRaceType::Wisdom, g_emFightCamp::Player)) {
    auto job = npc->get_IsOutsTypeNpc() ? as<JobGoOutsMember>(npc->JobEngine->get_CurJob()) : nullptr;
    coming += job && (name.empty() || job->to == name);
  }
  for (auto& recruit : slData->Moving) coming += name.empty() || recruit->To == name;
  return coming;
}

int OutspreadMgr::GetMemberRoom(Region* region) const {
  auto& branch = *region->GetOrAddUnion();
  // Newcomers hold their places in advance: of 10 places, 6 members and 3 on the way leave 1. The
  // result falls below 0 if the limit drops under what is taken.
  return branch.MaxMember - branch.members.Count() - GetComingMemberCount(region->RegionName);
}

void OutspreadMgr::MoveFindNpcTo(Npc* npc, const Str& from, const Str& to) {
  auto recruit = make<MovingMember>();
  recruit->NpcId = npc->ID;
  recruit->From = from;
  recruit->To = to;
  // The length of the way is fixed at the start; a later change of the NPC's speed does not alter
  // it.
  recruit->Need = GetCost(npc, from, to);
  slData->Moving.Add(recruit);
}

void OutspreadMgr::MovingUpdate(float dt) {
  // Runs backwards, so that RemoveAt does not shift entries still to be visited.
  for (int i = slData->Moving.Count() - 1; i >= 0; --i) {
    Ref recruit = slData->Moving[i];
    if ((recruit->Dur += dt) < recruit->Need) continue;
    // Removed before the NPC is looked up, so that a recruit whose NPC is gone does not stay in
    // the list.
    slData->Moving.RemoveAt(i);
    Npc* npc = Npc::byId(recruit->NpcId);
    if (!npc) continue;
    if (AddMember(GetRegion(recruit->To), npc))
      npc->DestoryNextStep();
    else
      SendZhaolanNpcBack(npc, recruit->To);
  }
}

void OutspreadMgr::SendZhaolanNpcBack(Npc* npc, const Str& from) {
  if (!npc->get_map()) NpcMgr::Instance->AddNpc(npc, 0, World::Instance->map);
  hideAtEdge(npc);
  npc->AddSpecialFlag(Flag::WaitHelping);
  npc->JobEngine->BeginJob(newJob<JobWaitHelp>(JobWaitHelp::Joiner, TFMgr::Get("招揽而来"), 0));
  // Runs as a child of the JobWaitHelp begun just above, which therefore has to come first.
  npc->JobEngine->BeginChildJob(JobLeaveOutspread::Leave(from, 1, TFMgr::Get("招揽弟子")));
  npc->ChangeRank(g_emNpcRank::Joiner);
  npc->SetCamp(g_emFightCamp::Friend);
}

// --- Ways ---

Vec2 OutspreadMgr::GetLocation(const Str& name) {
  OutspreadRegionDef* def = GetRegionDef(name);
  PlaceDef* place = def ? PlacesMgr::Instance->GetPlaceDef(def->ClickPlace) : nullptr;
  // Whatever cannot be located counts as lying at the sect's own place, which also gives ways to
  // and from home.
  if (!place || !place->Location) return World::Instance->OurPlace;
  return {float(place->Location->X), float(place->Location->Y)};
}

float OutspreadMgr::GetCost(Npc* npc, const Str& from, const Str& to) {
  Vec2 way = GetLocation(from) - GetLocation(to);
  // Places 30 and 40 apart on the two axes are 50 apart; at speed 2 that makes 50 / 2 / 0.8 =
  // 31.25.
  return std::sqrt(way.x * way.x + way.y * way.y) / travelSpeed(npc) / PaceOnFoot;
}
float OutspreadMgr::GetCost(Npc* npc, OutspreadRegionDef* from, OutspreadRegionDef* to) {
  // A null target becomes an empty name and so, with no region called that, the sect's own place.
  // The start must not be null.
  return GetCost(npc, from->Name, to ? to->Name : Str());
}

}  // namespace Tolvaran
