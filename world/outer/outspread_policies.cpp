// A region follows one policy. It costs something each day and raises events, which the player settles in a way of
// their choice. The more regions follow the same policy, the rarer its events.
#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/random/weight_random.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "defs/time_between.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/game_time.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "save/records/sl_outspread.h"
#include "story/messages/message_mgr.h"
#include "world/outer/outspread_ids.h"
#include "world/outer/outspread_mgr.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

namespace {

using Way = Region::SolveWay;
// Seconds the player gets to choose in an event started by TriggerPolicy4Teach; drawn events take
// WaitSec from their entry instead.
constexpr float TaughtEventSeconds = 20;

// A policy that has no terms for the special focus runs there as anywhere.
OutspreadFocus* focusOf(Region* region, OutspreadPolicyDef* def) {
  return region->SpecialFocus && def ? def->Focus.get() : nullptr;
}

// Runs the policy's IntervalDay as Lua with k set to the number of regions that follow it, and
// turns the resulting days into seconds. A script that throws is logged and counts as one day, so
// a faulty definition can't stop the step.
float intervalOf(const OutspreadPolicyDef& def, int regions) {
  try {
    auto days =
        float(LuaMgr::Instance->NpcDoLuaWithResult(nullptr, def.IntervalDay, {{"k", Value(regions)}}).toDouble());
    if (!def.LevelStories.empty()) mendTimeBetween(days, 1.f, "IntervalDay", def, "Outspread/Policy");
    return days * DaySeconds;
  } catch (const std::exception& e) {
    KLog::Err("Settings/Outspread/Policy: IntervalDay of \"{0}\": {1}", def.Name, e.what());
    return DaySeconds;
  }
}

// Tells the player that something happens; null if nothing can at the region's level.
OutspreadLevelPolicyStory* announceEvent(Region& region, OutspreadPolicyDef* def) {
  // Levels start at 1 and the list at 0. A region above the last entry keeps using it: with 3
  // entries, level 2 takes index 1 and level 5 takes min(5, 3) - 1 = 2.
  if (!def || def->LevelStories.empty() || region.Level < 1) return nullptr;
  region.post(MessageId::RegionEvent,
              formatText(TFMgr::Get("{0}发生事件:{1}"), region.get_def()->DisplayName, def->DisplayName));
  return def->LevelStories[std::min(region.Level, def->LevelStories.Count()) - 1];
}

}  // namespace

// --- Choosing ---

bool OutspreadMgr::IsPolicyUnlock(Region* region, OutspreadPolicyDef* def) const {
  // The presence of the key is enough, because addToCount drops an entry whose count comes to 0.
  return def && (def->Base > 0 || slData->GlobalPolicyUnlock.ContainsKey(def->Name) ||
                 region->UnlockPolicy.ContainsKey(def->Name));
}

bool OutspreadMgr::CheckPolicyCondition(Region* region, OutspreadPolicyDef* def) {
  return !def || def->NoSupervise < 1 || !region->IsSupervise;
}

// A null region changes the global count. Unlocks are counted, so several sources can grant the
// same policy: from 2, a change of -1 leaves 1 and nothing else happens. Only at 0 do the regions
// that follow it lose it, and then only where neither Base nor the other table still unlocks it.
void OutspreadMgr::AddPolicyUnlockFlag(Region* region, const Str& name, int change) {
  if (addToCount(region ? region->UnlockPolicy : slData->GlobalPolicyUnlock, name, change) != 0) return;
  for (auto& [key, each] : slData->Regions)
    if (each->get_Policy() == name && !IsPolicyUnlock(each, GetPolicyDef(name))) SetPolicy(each, {});
}

// "None" goes in after the filter, so it is the first choice whatever the conditions removed.
void OutspreadMgr::GetUnlockPolicy(Region* region, List<Str>& list) {
  GetSIDictKey(list, slData->GlobalPolicyUnlock, region->UnlockPolicy, get_basePolicies());
  list.RemoveAll([&](const Str& name) { return !CheckPolicyCondition(region, GetPolicyDef(name)); });
  list.Insert(0, "None");
}

void OutspreadMgr::SetPolicy(Region* region, const Str& name, const Str& reason) {
  // Leaving early matters here: Region::SetPolicy restarts the wait for the next event, which
  // choosing the same policy again must not do.
  if (name.sv() == region->get_Policy().sv()) return;
  // An empty name skips this check, so a policy can be cancelled even when its definition or
  // unlock has gone.
  if (!name.empty() && !IsPolicyUnlock(region, GetPolicyDef(name))) return;
  region->SetPolicy(name.empty() ? Str() : name);
  // The number of followers has changed, and intervals depend on it. The recount waits until
  // GetPolicyInterval next needs one, so several changes in a row cost a single refresh.
  updatePolicy = true;
  Str place = region->get_def() ? region->get_def()->DisplayName : Str();
  if (!name.empty())
    MessageMgr::Instance->RemoveMessageByOther2(MessageId::NoPolicy, region->RegionName);
  else if (reason.empty())
    region->post(MessageId::NoPolicy, formatText(TFMgr::Get("{0}需要选择政策"), place));
  else
    region->post(MessageId::NoPolicy,
                 formatText(TFMgr::Get("由于{0},{1}的政策被取消了，请重新选择政策"), reason, place));
  region->changed();
}

void OutspreadMgr::SetSpecialFocus(Region* region) {
  List<Value> concerned;
  if (!slData->SpecialFocus.empty()) concerned.Add(slData->SpecialFocus);
  // The former region loses its flag before the new one gets it; the other way round, choosing the
  // same region again would leave it without focus. A null region just clears the focus.
  if (Region* former = GetRegion(slData->SpecialFocus)) former->SpecialFocus = false;
  slData->SpecialFocus = region ? region->RegionName : Str();
  if (region) {
    region->SpecialFocus = true;
    // The interval may differ under the focus, so the wait starts afresh from now.
    if (region->RegionPolicy) region->RegionPolicy->lastPolicyTime = World::Instance->TolSecondD;
    concerned.Add(region->RegionName);
  }
  updatePolicy = true;
  if (concerned) EventMgr::Instance->EventTrigger(g_emEvent::OutsRegionChange, nullptr, concerned);
}

// --- Intervals and costs ---

void OutspreadMgr::RefreshPolicyInterval() {
  // Regions that run on their policy's focus terms have an interval of their own and don't make
  // the policy's events rarer elsewhere.
  Dict<Str, int> PolicyCount;
  for (auto& [name, region] : slData->Regions)
    if (auto def = GetPolicyDef(region->get_Policy()); def && !focusOf(region, def)) ++PolicyCount[def->Name];
  // The script runs only when a count differs from the one last used. A policy that nobody follows
  // isn't visited and keeps its old count and interval, which still belong together: going from 2
  // regions to none and back to 2 needs no new calculation.
  for (auto& [policy, regions] : PolicyCount)
    if (std::exchange(prevPolicyCount[policy], regions) != regions)
      PolicyInterval[policy] = intervalOf(*GetPolicyDef(policy), regions);
}

float OutspreadMgr::GetPolicyInterval(Region* region) {
  if (std::exchange(updatePolicy, false)) RefreshPolicyInterval();
  OutspreadFocus* focus = focusOf(region, GetPolicyDef(region->get_Policy()));
  return (focus ? focus->IntervalDay * DaySeconds : PolicyInterval.get(region->get_Policy())) *
         get_Policy_Interval_Scale();
}

float OutspreadMgr::GetPolicyCostScale(Region* region, OutspreadPolicyDef* def) {
  OutspreadFocus* focus = focusOf(region, def);
  return (focus ? focus->CostScale : 1) * get_Policy_Cost_Scale();
}

void OutspreadMgr::RegionPolicyCostStep(Region* region, int day) {
  // One charge per call, however many days have passed: with lastCostDay 2 and day 5, the region
  // pays once and lastCostDay becomes 5. A region without a policy record has an empty policy, so
  // the record is read only where it exists.
  if (region->get_Policy().empty() || day <= region->RegionPolicy->lastCostDay) return;
  region->RegionPolicy->lastCostDay = day;
  OutspreadPolicyDef* def = GetPolicyDef(region->get_Policy());
  if (!def) return SetPolicy(region, {});  // it has gone with a mod
  float scale = GetPolicyCostScale(region, def);
  // The materials are checked before any are taken. If they don't suffice, the policy ends with
  // that reason and the day brings no effect.
  if (!CanCostMats(region, def->CostPerDay, scale)) return SetPolicy(region, {}, TFMgr::Get("物资不足"));
  CostMaterial(region, def->CostPerDay, scale);
  if (def->DEffect) RegionPolicyDailyEffect(region, def->DEffect);
}

void OutspreadMgr::RegionPolicyDailyEffect(Region* region, OutspreadPolicyDailyEffect* effect) {
  if (effect->DisasterAid != 0) AddDisasterAid(region, effect->DisasterAid, Region::OwnSect);
}

// --- Events ---

void OutspreadMgr::RegionPolicyStep(Region* region, double now) {
  Ref state = region->RegionPolicy;
  if (!state) return;
  // Without a story under way, the step waits for the interval to pass and triggers an event. With
  // one, it waits for the story's finish time and settles it, even if the policy was cancelled
  // meanwhile, as SetPolicy leaves the story alone.
  if (state->PolicyStory.empty()) {
    if (!GetPolicyDef(state->Policy) || now <= state->lastPolicyTime + GetPolicyInterval(region)) return;
    TriggerPolicy(region, state->Policy, now);
  } else {
    if (now < state->StoryFinishTime) return;
    // The player made no choice in time, so the way last used for this story is taken.
    if (state->Way == Way::None) state->Way = GetLastSolveWay(state->PolicyStory);
    FinishPolicyStory(region);
  }
  state->lastPolicyTime = now;
  if (state->Policy.empty()) return;
  float interval = GetPolicyInterval(region);
  // This moves the start of the wait into the future, and the check above adds the interval again.
  // With 10 days, lastPolicyTime lands 7 to 13 days ahead and the next event comes 17 to 23 days
  // from now.
  state->lastPolicyTime += interval * World::RandomRange(0.7f, 1.3f);
}

void OutspreadMgr::TriggerPolicy(Region* region, const Str& name, double now) {
  OutspreadPolicyDef* def = GetPolicyDef(name);
  OutspreadLevelPolicyStory* level = announceEvent(*region, def);
  if (!level) return;
  // A level without stories needs no choice from the player: the policy's product, if it has one,
  // comes at once.
  if (level->Stories.empty()) {
    if (!def->Product.empty()) Product(region, def->Product, 1);
  } else {
    // beginPolicyStory relies on this filter: it dereferences the story's definition and picks
    // ReligionNeed other schools.
    auto hasItsRivals = [&](auto& entry) {
      OutspreadPolicyStoryDef* story = GetPolicyStoryDef(entry->Story);
      return story && story->ReligionNeed <= region->get_NotMeReligionCount();
    };
    // Weights below 1 count as 1, so an entry that passes the filter can always be drawn.
    auto drawn =
        WeightRander::Random(level->Stories, hasItsRivals, 0, [](auto& entry) { return std::max(entry->Weight, 1); });
    if (!drawn) return;
    beginPolicyStory(region, drawn->Story, drawn->WaitSec, now);
  }
  region->changed();
}

void OutspreadMgr::TriggerPolicy4Teach(Region* region, const Str& name, const Str& story) {
  OutspreadLevelPolicyStory* level = announceEvent(*region, GetPolicyDef(name));
  if (!level) return;
  if (GetPolicyStoryDef(story) && level->Stories.Find([&](auto& entry) { return entry->Story == story; }))
    beginPolicyStory(region, story, TaughtEventSeconds, World::Instance->TolSecondD);
  region->changed();
}

// The story must have a definition; both callers check that first. Way goes back to None, which
// makes AwaitsChoice true until ChooseSolveWay or the end of the time.
void OutspreadMgr::beginPolicyStory(Region* region, const Str& story, float seconds, double now) {
  // A taught event can come to a region that never had a policy, so the record may have to be made
  // here.
  if (!region->RegionPolicy) region->SetPolicy({});
  auto& state = *region->RegionPolicy;
  state.Way = Way::None;
  state.PolicyStory = story;
  state.StoryFinishTime = now + seconds;
  state.StoryWaitSec = seconds;
  state.Schools = {};
  OutspreadPolicyStoryDef& def = *GetPolicyStoryDef(story);
  std::string text = def.Desc.str();
  if (def.ReligionNeed > 0) {
    auto rivals = List<int>::make();
    for (auto& [school, religion] : region->SchoolReligion)
      if (school != Region::OwnSect) rivals.Add(school);
    // The order of the picked schools decides the names in the text: with Schools 4 and 7, "{0}"
    // becomes the name of school 4 and "{1}" that of school 7.
    MultiRandom::GetMulti(rivals, def.ReligionNeed, state.Schools);
    for (int i = 0; i < state.Schools.Count(); ++i)
      text = replaceAll(text, "{" + std::to_string(i) + "}",
                        SchoolGlobleMgr::Instance->GetSchoolName(state.Schools[i]).str());
  }
  text = replaceAll(text, "[NAME]", region->GetOrAddUnion()->GetPMName().str());
  // Only a text that differs from the definition's is kept; an empty Desc means nothing was filled
  // in.
  state.Desc = text == def.Desc.sv() ? Str() : Str(text);
}

// Only records the choice; RegionPolicyStep settles the story at its finish time. Once a way is
// set, later calls do nothing.
void OutspreadMgr::ChooseSolveWay(Region* region, Way way) {
  if (!region->RegionPolicy || !region->RegionPolicy->AwaitsChoice()) return;
  region->RegionPolicy->Way = way;
  MessageMgr::Instance->RemoveMessageByOther2(MessageId::RegionEvent, region->RegionName);
  region->changed();
}

void OutspreadMgr::FinishPolicyStory(Region* region) {
  Ref state = region->RegionPolicy;
  if (!state || state->PolicyStory.empty()) return;
  // PolicyStory is cleared only after this, as it is also the key under which the way is
  // remembered. If the definition has gone, no story runs but the region is still freed for its
  // next event.
  if (auto def = GetPolicyStoryDef(state->PolicyStory)) TriggerStory(region, def->Story, nullptr, state->Schools);
  slData->LastSolveWay[state->PolicyStory] = int(state->Way);
  state->PolicyStory = {};
  MessageMgr::Instance->RemoveMessageByOther2(MessageId::RegionEvent, region->RegionName);
  region->changed();
}

Way OutspreadMgr::GetLastSolveWay(const Str& story) const { return Way(slData->LastSolveWay.get(story)); }

}  // namespace Tolvaran
