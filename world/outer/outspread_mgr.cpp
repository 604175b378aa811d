/*
 * Runs the clock of the regions and carries them through saves. OnStep moves travellers, looks for
 * disasters and notices a new day, then stepRegion takes each region through products, waiting
 * builds, policy, disaster, supervision and faith. What lasts is kept in slData; the sums over the
 * regions are derived, so AfterLoad has to follow Load before they can be relied on. Story and
 * influence calls from the rest of the manager also pass through here.
 */
#include "world/outer/outspread_mgr.h"

#include "core/log/log.h"
#include "core/text/format.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "save/records/sl_game.h"
#include "save/records/sl_outspread.h"
#include "story/events/map_story_mgr.h"
#include "things/steps/day_check.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

namespace {

constexpr float DisasterCheckSeconds = 200;

template <class T>
void mend(T& table) {
  // Makes only what is absent, so a table that came with the save keeps its entries.
  if (!table) table = T::make();
}

// Accepts null and then starts empty, which is how the constructor gets its first data.
Ref<SL_Outspread> whole(Ref<SL_Outspread> data) {
  if (!data) data = new SL_Outspread;
  mend(data->Regions);
  mend(data->Moving);
  mend(data->GlobalBuildUnlock);
  mend(data->GlobalPolicyUnlock);
  mend(data->LastSolveWay);
  if (!data->DisasterDC) data->DisasterDC = new DayCheck;
  return data;
}

}  // namespace

OutspreadMgr::OutspreadMgr() : slData(whole(nullptr)) {}

void OutspreadMgr::Init() {
  LoopManager::Init();
  EventMgr::Instance->RegisterEvent(g_emEvent::OutsRegionOwnerChange,
                                    method(this, &OutspreadMgr::CheckRegionAchievement));
}

void OutspreadMgr::Destroy() {
  // The event manager may be gone by now, hence the test. What is removed has to match what Init
  // registered.
  if (auto events = EventMgr::Instance.get())
    events->RemoveEvent(g_emEvent::OutsRegionOwnerChange, method(this, &OutspreadMgr::CheckRegionAchievement));
  LoopManager::Destroy();
}

// --- Every second ---

void OutspreadMgr::OnStep(float dt) {
  // The flag is cleared before the call, so a request raised during the refresh is kept for the
  // next step.
  if (std::exchange(updatePolicy, false)) RefreshPolicyInterval();
  MovingUpdate(dt);
  if (untilDisasters_ <= 0) {
    // Adds to the remainder instead of setting it, so an overshoot isn't lost: at -0.5 the next
    // wait is 199.5 seconds.
    untilDisasters_ += DisasterCheckSeconds;
    triggerDisasters();
  }
  untilDisasters_ -= dt;
  bool newDay = World::Instance->DayCount > slData->LastUpdateDay;
  if (newDay) {
    // Marked before the regions are stepped. Several days passed at once count as one new day, and
    // a region that fails doesn't get its day again.
    slData->LastUpdateDay = World::Instance->DayCount;
    spreadAttraction();
  }
  // The copy lets a step change the table of regions. Each region has its own try, so an error in
  // one is logged and the others still run.
  for (auto& [name, region] : slData->Regions.copy()) try {
      stepRegion(region, dt, newDay);
    } catch (const std::exception& e) { KLog::Err("region {0}: {1}", name, e.what()); }
  if (newDay) ClearNpcFaithPerDayCache();
}

void OutspreadMgr::stepRegion(Region* region, float dt, bool newDay) {
  if (!region->get_def()) return sendAgentHome(region);  // it came with a mod, and waits for its return
  sendAgentAgain(region);
  double now = World::Instance->TolSecondD;
  int day = World::Instance->DayCount;
  if (newDay) passDay(region);
  RegionProductUpdate(region, day);
  WaitingBuildUpdate(region, now);
  RegionPolicyCostStep(region, day);
  RegionPolicyStep(region, now);
  stepDisaster(region, now);
  stepSupervision(region, now);
  feedGod(region, dt);
  // The test for more than 0 comes first, so a scale set without a duration isn't wiped.
  if (region->IncreaseDur > 0 && (region->IncreaseDur -= dt) <= 0) region->IncreateScale = 0;
}

bool OutspreadMgr::isDue(double& next, double interval, float least, float most) {
  double now = World::Instance->TolSecondD;
  if (now < next) return false;
  // Counts from now and not from the old time, so a long gap brings one event, not a row of them.
  // At 1000, with an interval of 100 and bounds 0.7 and 1.3, next falls between 1070 and 1130.
  next = now + interval * World::RandomRange(least, most);
  return true;
}

// --- Saves ---

// The next interval counts from up to 1.3 intervals ahead. A mod may have made them longer, and be gone.
static void shortenWaits(OutspreadMgr& mgr, Region* region) {
  auto* state = region->RegionPolicy.get();
  OutspreadPolicyDef* policy = state ? OutspreadMgr::GetPolicyDef(state->Policy) : nullptr;
  if (!policy) return;
  const double now = World::Instance->TolSecondD;
  state->lastPolicyTime = std::min(state->lastPolicyTime, now + 1.3f * mgr.GetPolicyInterval(region));
  float longest = 0;
  // The same story may stand in several levels with different waits; the longest is the cap. If it
  // stands in none, the finish time is left as it is.
  for (auto& level : policy->LevelStories)
    for (auto& story : level->Stories)
      if (story->Story == state->PolicyStory) longest = std::max(longest, story->WaitSec);
  if (longest > 0) state->StoryFinishTime = std::min(state->StoryFinishTime, now + longest);
}

void OutspreadMgr::Save(SL_GAME* data) {
  noteBuildDefs();
  data->Outspread = slData;
  LoopManager::Save(data);
}

void OutspreadMgr::Load(SL_GAME* data) { slData = whole(data->Outspread); }

void OutspreadMgr::AfterLoad(SL_GAME* data) {
  LoopManager::AfterLoad(data);
  for (auto counts : {&GlobalStorage, &GlobalBuildCount, &GlobalWaitBuildCount, &DisasterTriggerCount})
    *counts = Dict<Str, int>::make();
  for (auto& [name, region] : slData->Regions) {
    region->SpecialFocus = name == slData->SpecialFocus;
    renewGifts(region);
    count(region);
    region->AfterLoad();
  }
  // A second pass, so that each region has been counted and loaded before the first interval is
  // asked for.
  for (auto& [name, region] : slData->Regions) shortenWaits(*this, region);
}

// The region's own tables are made anew, but the global ones are only added to. Run twice without
// emptying those, it would count the region double.
void OutspreadMgr::count(Region* region) {
  for (auto* table : {&region->BuildCount, &region->WaitBuildCount, &region->BanDisaster})
    *table = Dict<Str, int>::make();
  for (auto& build : region->GetEnumer_Build()) {
    ++GlobalBuildCount[build];
    ++region->BuildCount[build];
    // A build whose def is absent is still counted, but bans no disaster.
    if (auto def = GetBuildDef(build))
      for (auto& disaster : def->BanDisaster) ++region->BanDisaster[disaster];
  }
  for (auto& waiting : region->GetEnumer_WaitBuild()) {
    ++GlobalWaitBuildCount[waiting->Build];
    ++region->WaitBuildCount[waiting->Build];
  }
  if (region->Disaster) ++DisasterTriggerCount[region->Disaster->T];
  for (auto& [item, stored] : region->ProductStorage) GlobalStorage[item] += stored;
}

// --- What the sect has ---

Dict<Str, Ref<Region>> OutspreadMgr::get_Regions() const { return slData->Regions; }
List<Ref<MovingMember>> OutspreadMgr::get_Moving() const { return slData->Moving; }
Str OutspreadMgr::get_SpecialFocus() const { return slData->SpecialFocus; }
int OutspreadMgr::get_Influence() const { return slData->Influence; }
float OutspreadMgr::get_BuildCostReducep() const { return slData->BuildCostReductp; }
float OutspreadMgr::get_PopulationAddp() const { return slData->PopulationAddp; }
int OutspreadMgr::get_GodCityAdd() const { return slData->GodCityAdd; }
ThingStep::DayCheck* OutspreadMgr::get_TDisasterDCheck() const { return slData->DisasterDC; }
int OutspreadMgr::get_KnowLike() const { return slData->KnowLike; }
Dict<Str, int> OutspreadMgr::get_GlobalBuildUnlock() const { return slData->GlobalBuildUnlock; }
Dict<Str, int> OutspreadMgr::get_GlobalPolicyUnlock() const { return slData->GlobalPolicyUnlock; }
Dict<Str, int> OutspreadMgr::get_LastSolveWay() const { return slData->LastSolveWay; }
// Reductions that have come and gone leave a tiny rest, for which a price of 20 would be cut to 19.
float OutspreadMgr::get_BuildCostScale() const {
  // Keeps five decimals, so 0.9999999 becomes 1 again.
  constexpr float Steps = 1e5f;
  return std::round((1 - get_BuildCostReducep()) * get_Build_Mat_Need_Scale() * Steps) / Steps;
}
float OutspreadMgr::get_Build_Mat_Need_Scale() { return RuntimeVar::get_Var()->OutsBuildMatNeedScale; }
float OutspreadMgr::get_Policy_Cost_Scale() { return RuntimeVar::get_Var()->PolicyCostScale; }
float OutspreadMgr::get_Policy_Interval_Scale() { return RuntimeVar::get_Var()->OutsPolicyIntervalScale; }

// A region without a def is left out, though it stays in slData.
List<Str> OutspreadMgr::GetOpenRegions() const {
  List<Str> names;
  for (auto& [name, region] : slData->Regions)
    if (region->get_IsOpen() && region->get_def()) names.Add(name);
  return names;
}

void OutspreadMgr::AddInfluence(int add) {
  // There is no lower bound here; whoever spends has to ask first.
  slData->Influence += add;
  EventMgr::Instance->EventTrigger(g_emEvent::WarehouseItemChange, nullptr, {Value(Str("Res_Influence"))});
}

void OutspreadMgr::GetSIDictKey(List<Str>& list, const Dict<Str, int>& global, const Dict<Str, int>& local,
                                const List<Str>& base) {
  // Joins the names from both tables and the base list, each once and in that order. The unlock
  // counts aren't looked at, so a name with a count of 0 is listed too.
  list = List<Str>::make();
  for (auto& table : {global, local})
    for (auto& [name, unlocks] : table)
      if (!list.Contains(name)) list.Add(name);
  for (auto& name : base)
    if (!list.Contains(name)) list.Add(name);
}

// --- Stories ---

Str OutspreadMgr::drawStory(const List<Str>& stories) {
  // The upper end has to be excluded, since Count is one past the last index.
  return stories.empty() ? Str() : stories[World::RandomRange(0, stories.Count())];
}

void OutspreadMgr::TriggerStory(Region* region, const Str& story, Region::WaitingBuild* waitingBuild,
                                const List<int>& schools, Region::DisasterData* disaster) {
  if (story.empty()) return;
  auto info = make<OutsStoryInfo>();
  info->story = story;
  info->region = region;
  info->disaster = disaster ? disaster : region->Disaster.get();
  info->waitingBuild = waitingBuild;
  info->schools = schools;
  // Needs a region with a def. Without UnionData the name is put in as empty text.
  Dict<Str, Str> words{{"[PLACE]", region->get_def()->DisplayName},
                       {"[BUILD]", region->get_DisplayName()},
                       {"[NAME]", region->UnionData ? region->UnionData->GetPMName() : Str("")}};
  // The position in the list makes the word: the first school fills [SCHOOL0], the second
  // [SCHOOL1].
  for (int i = 0; i < schools.Count(); ++i)
    words[formatText("[SCHOOL{0}]", i)] = SchoolGlobleMgr::Instance->GetSchoolName(schools[i]);
  MapStoryMgr::Instance->TriggerStorySelection(story, nullptr, {}, nullptr, {}, info, words);
}

// --- For trying things out ---

void OutspreadMgr::TestSetBuild(OutsBuildType type, int index, const Str& build) {
  if (Region* region = GetRegion("zhongyuan")) SetBuild(region, index, type, build);
}

void OutspreadMgr::TestGetOuts() {
  Dict<Str, float> products;
  List<Ref<PolicyCostInfo>> costs;
  GetOutsInfo(products, costs);
  for (auto& [product, amount] : products) KLog::Dbg("yields {0} {1}", amount, product);
  for (auto& info : costs) {
    // Both numbers are raw: the scale is printed beside the price and not applied to it.
    KLog::Dbg("a policy costs {0} influence, at the scale {1}", info->Cost->Influence, info->Scale);
    for (auto& mat : info->Cost->Mats) KLog::Dbg("  and {0} {1}", mat->Count, mat->ItemName);
  }
}

}  // namespace Tolvaran

#include "world/outer/outspread_mgr.inc"
