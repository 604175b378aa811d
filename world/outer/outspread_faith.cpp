// A region's day: people come and go, believe, and give faith to the sect or to a god among its disciples.
#include "game/define/game_define.h"
#include "game/game_time.h"
#include "game/world.h"
#include "npc/npc.h"
#include "practice/gods/god_practice.h"
#include "practice/npc_practice.h"
#include "save/records/sl_outspread.h"
#include "story/progress/achievement_mgr.h"
#include "world/outer/outspread_ids.h"
#include "world/outer/outspread_mgr.h"
#include "world/outer/places_mgr.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

namespace {

// By the level of stability
constexpr float FaithFactors[] = {1, -1, 0.5f, 1, 2};
// Multiplies the room for growth, so at the second level people leave and at the first and third
// their number stands still.
constexpr float GrowthFactors[] = {0, -40, 0, 20, 40};

constexpr float LostWithoutPolicy = 0.05f;
constexpr int LeastAid = 10, MostAid = 40;  // of another sect in a day
constexpr float GodFedSeconds = 100;

GodPractice* godOf(Npc* npc) {
  return npc && npc->get_Practice() ? npc->get_Practice()->GodPracticeData.get() : nullptr;
}

// Returns a list of its own, so Supervise can remove religions while walking it.
List<int> rivalsIn(const Region& region) {
  List<int> rivals;
  for (auto& [school, religion] : region.SchoolReligion)
    if (school > 0) rivals.Add(school);
  return rivals;
}

void setAttraction(Region& region, int value) {
  region.set_SelfReligionAttracitve(std::clamp(value, OutspreadMgr::MinAttractive, OutspreadMgr::MaxAttractive));
}

}  // namespace

// --- Each day ---

float OutspreadMgr::Stability2Faith(int stability) {
  return FaithFactors[GameDefine::GetValueByMap(GameDefine::OutsStabiltyLevel, stability)];
}

int OutspreadMgr::GetRegionPopulationAddPerday(Region* region) const {
  // At 300000 people the room is sqrt(40000 - 30000) - 1 = 99, and a factor of 20 adds 1980 a day
  // before the bonus. From 400000 on the room is -1, which turns the direction round: a factor of
  // 20 then loses 20. The max keeps the root from a negative number.
  float room = std::sqrt(float(std::max(40000 - region->Population / 10, 0))) - 1;
  int change = int(room * GrowthFactors[int(region->GetStabilityLevel())]);
  return int(std::floor((1 + get_PopulationAddp()) * float(change)));
}

float OutspreadMgr::GetAddFaithPerDay(Region* region, bool force) {
  // Faith of a region with a god does not go to the sect; force asks for the amount anyway, to
  // reckon the god's part. With 1000 believers, level 2, a stability factor of 1 and no bonuses it
  // is 1000 * 2 * 0.1 = 200.
  if (region->FaithNpcId != 0 && !force) return 0;
  return (GetAddFaithAdd() + 1) * float(region->get_SelfReligionPopulation() * region->FaithCollectLevel) *
         Stability2Faith(region->GetStability()) * (region->FaithCollectSpeedAddp + 1) * 0.1f;
}

// The sect's name is made in a few regions. It fades there, and is all that the others know of the sect.
void OutspreadMgr::spreadAttraction() {
  List<Ref<Region>> sources, others;
  for (auto& name : GetOpenRegions()) (GetRegionDef(name)->AttractiveSource ? sources : others).Add(GetRegion(name));
  // The sources fade first, so the others are reckoned from today's lowered values.
  for (auto& source : sources)
    setAttraction(*source, source->get_SelfReligionAttracitve() - source->get_def()->AttractiveSource->DaySub);
  for (auto& region : others) {
    float sum = 0;
    for (auto& source : sources) {
      auto& reach = *source->get_def()->AttractiveSource;
      float distance = PlacesMgr::Instance->GetDistance(source->get_def()->ClickPlace, region->get_def()->ClickPlace);
      // The lower bound also prevents a division by zero. A source of 60 at distance 3, with a
      // DistanceScale of 0.5 and no bonus, adds 0.5 * 60 / 3 = 10.
      if (distance > 0 && distance <= float(reach.MaxR))
        sum += reach.DistanceScale *
               ((source->AttractiveScale + 1) * float(source->get_SelfReligionAttracitve()) / distance);
    }
    // Replaces the old value instead of adding to it, so a region out of reach of each source
    // starts from 0 before the clamp.
    setAttraction(*region, int(std::floor(sum)));
  }
}

void OutspreadMgr::passDay(Region* region) {
  if (int change = GetRegionPopulationAddPerday(region)) region->AddPopulation(change, 0);
  region->ReligonAttracive2Population();
  // feedGod counts the seconds in which a god had the faith. If the god left after a quarter of
  // the day, the sect gets 0.75 of the day's faith; while a god is still set, the next line adds 0
  // anyway.
  float withoutGod = 1 - std::exchange(region->FaithAddToBuildSkipT, 0.f) / DaySeconds;
  region->AddFaith(int(GetAddFaithPerDay(region, false) * withoutGod));
  // Rounded up, so small numbers shrink too: 30 believers lose 2, and a last one leaves.
  if (region->get_Policy().empty())
    region->_AddSchoolRPopulation(Region::OwnSect,
                                  -int(std::ceil(LostWithoutPolicy * float(region->get_SelfReligionPopulation()))));
  // The disaster is looked up for each rival, as the aid of one may end it before the next gives.
  for (int school : rivalsIn(*region))
    if (region->Disaster) AddDisasterAid(region, World::RandomRange(LeastAid, MostAid + 1), school);
}

// --- Gods ---

List<Ref<Region>> OutspreadMgr::worshippersOf(Npc* npc) const {
  List<Ref<Region>> found;
  for (auto& [name, region] : slData->Regions)
    if (npc && region->FaithNpcId == npc->ID) found.Add(region);
  return found;
}

int OutspreadMgr::GetFaithNpcStatueMaxCount(Npc* npc) { return godOf(npc) ? godOf(npc)->StatueCount : 0; }

void OutspreadMgr::SetFaithNpc(Region* region, Npc* npc) {
  // Called before and after the change, since both the former and the new god have a cached sum
  // that is now wrong.
  NpcFaithPerDayCache.Remove(region->FaithNpcId);
  region->set_FaithNpc(npc);
  NpcFaithPerDayCache.Remove(region->FaithNpcId);
}

void OutspreadMgr::NpcFaithCountChange(Npc* npc, int count) {
  // Keeps the first count regions and frees the rest: with a count of 2, the third of three loses
  // its god.
  for (auto& region : worshippersOf(npc))
    if (count-- <= 0) SetFaithNpc(region, nullptr);
}

float OutspreadMgr::GetNpcFaithAddPerDay(Npc* npc) {
  if (NpcFaithPerDayCache.ContainsKey(npc->ID)) return NpcFaithPerDayCache.get(npc->ID);
  float sum = 0;
  for (auto& region : worshippersOf(npc)) sum += GetAddFaithPerDay(region, true);
  return NpcFaithPerDayCache[npc->ID] = sum;
}

float OutspreadMgr::GetFaithNpcTianJieAbout(Npc* npc) const {
  float sum = 0;
  for (auto& region : worshippersOf(npc)) {
    // Squared, so a region at half of MaxAttractive counts only a quarter of its believers.
    float zeal = float(region->get_SelfReligionAttracitve()) / MaxAttractive;
    sum += zeal * zeal * float(region->get_SelfReligionPopulation());
  }
  return sum;
}

void OutspreadMgr::feedGod(Region* region, float dt) {
  if (region->FaithNpcId == 0) return;
  Npc* worshipped = region->get_FaithNpc();
  const bool isGone = !worshipped || worshipped->IsCorpse || worshipped->IsGod;
  if (isGone) return SetFaithNpc(region, nullptr);  // else nobody would have the region's faith
  region->FaithAddToBuildSkipT += dt;
  if ((region->FaithAddToNpcT += dt) <= GodFedSeconds) return;
  // The time is used up even if the god has no city to receive the faith.
  float seconds = std::exchange(region->FaithAddToNpcT, 0.f);
  if (GodPractice* god = godOf(worshipped); god && god->GodCityArea >= 1)
    god->AddLittlePopulation(GetAddFaithPerDay(region, true) * seconds * 0.5f);
}

// --- Supervision ---

bool OutspreadMgr::IsPopulationEnough(Region* region) {
  OutspreadRegionSuprvise* rule = region->get_def()->Suprivise;
  // NeedPercent is multiplied as it stands, so it is a fraction: 0.6 of 1000 people asks for 600
  // believers.
  return rule && region->GetReligion(Region::OwnSect) &&
         rule->NeedPercent * float(region->Population) <= float(region->get_SelfReligionPopulation());
}

bool OutspreadMgr::CanSupervise(Region* region) {
  // IsPopulationEnough comes before the cost because it is false for a region without a rule,
  // whose Cost could not be read.
  return !region->SupData && IsPopulationEnough(region) && CanCostMats(region, region->get_def()->Suprivise->Cost, 1);
}

void OutspreadMgr::StartSupervise(Region* region) {
  if (!CanSupervise(region)) return;
  auto& rule = *region->get_def()->Suprivise;
  CostMaterial(region, rule.Cost, 1);
  double now = World::Instance->TolSecondD;
  region->SupData = new Region::SupriviseData;
  region->SupData->StopTime = now + rule.NeedDay * DaySeconds;
  region->SupData->NextStoryTime = now + rule.IntervalDay * DaySeconds;
}

void OutspreadMgr::stepSupervision(Region* region, double now) {
  if (!region->SupData) return;
  // Checked on each step and before the stop time, so too few believers at the last moment still
  // fail. It also ensures that the rule read below exists.
  if (!IsPopulationEnough(region)) return SuperviseFail(region);
  if (now >= region->SupData->StopTime) return Supervise(region);
  auto& rule = *region->get_def()->Suprivise;
  if (isDue(region->SupData->NextStoryTime, rule.IntervalDay * DaySeconds, 0.7f, 1.2f))
    TriggerStory(region, drawStory(rule.Stories));
}

void OutspreadMgr::Supervise(Region* region) {
  region->SupData = nullptr;
  region->IsSupervise = true;
  for (int school : rivalsIn(*region)) region->RemoveReligion(school);
  // Checked last, because the policy's condition may no longer hold once the region is supervised
  // and the rivals are gone.
  if (!CheckPolicyCondition(region, GetPolicyDef(region->get_Policy()))) SetPolicy(region, {});
  region->changed();
}

// The cost paid in StartSupervise is not returned.
void OutspreadMgr::SuperviseFail(Region* region) { region->SupData = nullptr; }

void OutspreadMgr::SchoolSubmission(int schoolId) {
  for (auto& [name, region] : slData->Regions) region->RemoveReligion(schoolId);
  CheckRegionAndSubmissAchievement();  // our sect may lead now where that one did
}

void OutspreadMgr::CheckRegionAndSubmissAchievement() {
  int led = 0;
  for (auto& [name, region] : slData->Regions) led += region->GetRegionSchool() == Region::OwnSect;
  if (led >= 1) AchievementMgr::unlock(AchievementId::LeadsARegion);
  // At least one region is required, so a count of 0 usable definitions does not grant the next
  // achievement.
  if (led < std::max(CanUseRegionDefCount, 1)) return;
  AchievementMgr::unlock(AchievementId::LeadsAllRegions);
  for (int school : SchoolGlobleMgr::PureSchoolIds)
    if (!SchoolGlobleMgr::Instance->IsSubmissionToPlayer(school)) return;
  AchievementMgr::unlock(AchievementId::LeadsTheWorld);
}

}  // namespace Tolvaran
