// What a build brings while it stands, and the skills that the player may use on it.
#include "assets/tf_mgr.h"
#include "core/json/json.h"
#include "core/log/log.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "defs/most_made.h"
#include "game/game_time.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "map/map.h"
#include "npc/npc.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/gods/god_practice.h"
#include "practice/npc_practice.h"
#include "save/records/sl_outspread.h"
#include "story/events/map_story_mgr.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "work/jobs/free_jobs.h"
#include "work/jobs/job_base.h"
#include "work/jobs/new_job.h"
#include "world/enums/outs_build_type.h"
#include "world/outer/outspread_mgr.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/schools/school_mgr.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

namespace {

// Gives a region the effects of a build when it rises, takes them back when it goes, and lets the
// player use the skills it unlocks. ActiveBuild and DeactiveBuild go through give and takeBack,
// which must mirror each other, with the plain sums shared in addEffects. Since definitions can
// change between saves, noteBuildDefs stores those in force and renewGifts swaps old effects for
// new ones after a load. A skill is checked with CanUseBuildSkill and then paid for and run by
// UseBuildSkill.
constexpr float PuppetWakesSeconds = 20;

float share(float percent) { return percent / 100; }

}  // namespace

// Adds what a building does for its region, or takes it back when the building goes.
void OutspreadMgr::addEffects(Region* region, OutspreadBuildDef& def, int sign) {
  // With a sign of 1 or -1 each line here is a plain sum, so the same definition taken back
  // cancels what it gave. Effects that compound or need separate calls to undo belong in give and
  // takeBack.
  region->MaxFaith += sign * def.MaxFaith;
  region->MaxStorageSize += sign * def.MaxStorageSize;
  region->UnlockCount(OutsBuildType::Point, sign * def.UnlockPointBuild);
  region->UnlockCount(OutsBuildType::Wonder, sign * def.UnlockWonder);
  region->UnlockCount(OutsBuildType::Region, sign * def.UnlockRegionBuild);
  region->FaithCollectLevel += sign * std::max(def.FaithCollectLevel, 0);
  for (auto& build : def.UnlockBuild) AddBuildUnlockFlag(region, build, sign);
  for (auto& build : def.UnlockBuildGlobal) AddBuildUnlockFlag(nullptr, build, sign);
  for (auto& disaster : def.BanDisaster) addToCount(region->BanDisaster, disaster, sign);
  // The test keeps builds without members from creating a union.
  if (def.MaxMemberCount != 0) region->GetOrAddUnion()->MaxMember += sign * def.MaxMemberCount;
  for (auto& policy : def.UnlockPolicy) AddPolicyUnlockFlag(region, policy, sign);
  for (auto& policy : def.UnlockPolicyGlobal) AddPolicyUnlockFlag(nullptr, policy, sign);
  for (auto& skill : def.UnlockSkill) AddBuildSkillUnlockFlag(region, skill, sign);
  for (auto& story : def.Stories) addToCount(region->Stories, story, sign);
  region->FaithCollectSpeedAddp += float(sign) * share(def.FaithSpeed);
  region->AttractiveScale += float(sign) * share(def.AttractiveAdd);
  slData->PopulationAddp += float(sign) * share(def.HumanAdd);
  if (def.FriendPoint != 0) TradeMgr::Instance->AddGlobalFriendPoint(sign * def.FriendPoint);
  slData->GodCityAdd += sign * std::max(def.GodCityArea, 0);
  slData->KnowLike += sign * std::max(def.KnowLike, 0);
  // The cached sums rest on GetAddFaithPerDay, which reads the collect level and speed changed
  // above.
  ClearNpcFaithPerDayCache();
}

void OutspreadMgr::give(Region* region, OutspreadBuildDef& def) {
  addEffects(region, def, 1);
  if (def.BuyPriceReduce != 0) TradeMgr::Instance->SetBuyPriceReduce(share(def.BuyPriceReduce));
  // Reductions multiply on the cost that is left: 20% and then 10% give 1 - 0.8 * 0.9 = 0.28, not
  // 0.3.
  if (def.BuildCostReduce != 0)
    slData->BuildCostReductp = 1 - (1 - slData->BuildCostReductp) * (1 - share(def.BuildCostReduce));
  if (def.ZhenStability != 0) ZhenMgr::Instance->AddZhenStabilityAddp(share(def.ZhenStability));
  if (!def.World.empty()) RPGMapMgr::Instance->UnlockWorld(def.World);
}

void OutspreadMgr::takeBack(Region* region, OutspreadBuildDef& def) {
  addEffects(region, def, -1);
  if (def.BuyPriceReduce != 0) TradeMgr::Instance->ReducePriceReduce(share(def.BuyPriceReduce));
  // Divides the share out again: 0.28 without its 10% is 1 - 0.72 / 0.9 = 0.2. A share of 100%
  // would divide by zero, so the reduction is set to 0.
  if (float less = share(def.BuildCostReduce); less != 0)
    slData->BuildCostReductp = less == 1 ? 0 : 1 - (1 - slData->BuildCostReductp) / (1 - less);
  if (def.ZhenStability != 0) ZhenMgr::Instance->ReduceZhenStabilityAddp(share(def.ZhenStability));
  if (!def.World.empty()) RPGMapMgr::Instance->LockWorld(def.World);
}

// A policy that both the old and the new build allow goes on.
void OutspreadMgr::holdPolicies(Region* region, OutspreadBuildDef& def, int change) {
  for (auto& policy : def.UnlockPolicy) AddPolicyUnlockFlag(region, policy, change);
  for (auto& policy : def.UnlockPolicyGlobal) AddPolicyUnlockFlag(nullptr, policy, change);
}

void OutspreadMgr::noteBuildDefs() {
  // Collected in a new table, so builds that stand nowhere drop out, while the old one can still
  // supply builds whose definition is gone. Run renewGifts before this, or the former definitions
  // it compares with are overwritten.
  auto defs = Dict<Str, Ref<OutspreadBuildDef>>::make();
  for (auto& [name, region] : slData->Regions)
    for (auto& build : region->GetEnumer_Build()) {
      OutspreadBuildDef* def = GetBuildDef(build);
      if (Ref given = def ? def : slData->BuildDefs.get(build).get()) defs[build] = given;
    }
  slData->BuildDefs = defs;
}

// After a load a build may have another definition than when it rose: it gives what that says. If its mod is gone it
// goes on as it was, and what it gave is taken back when it goes.
void OutspreadMgr::renewGifts(Region* region) {
  for (auto& build : region->GetEnumer_Build()) {
    Ref<OutspreadBuildDef> former = slData->BuildDefs.get(build);
    OutspreadBuildDef* def = GetBuildDef(build);
    // Compared by content as JSON. Equal definitions, or a build with none noted, need no
    // exchange.
    if (!former || (def && toJson(def) == toJson(former))) continue;
    if (!def) {  // what each load counts anew, it counts without unknown ones
      // This changes the noted definition itself, so when DeactiveBuild later takes it back, these
      // effects are not subtracted a second time.
      former->MaxFaith = former->UnlockPointBuild = 0;
      former->BanDisaster = nullptr;
      continue;
    }
    // The extra count keeps a shared policy from reaching zero in between: from 1 it goes to 2,
    // takeBack makes it 1, give 2, and the last call 1 again.
    holdPolicies(region, *def, 1);
    takeBack(region, *former);
    give(region, *def);
    holdPolicies(region, *def, -1);
  }
}

void OutspreadMgr::ActiveBuild(Region* region, const Str& build) {
  OutspreadBuildDef& def = *GetBuildDef(build);
  if (def.MainLevel > 0) {
    region->Level = def.MainLevel;
    CheckMinRegionLv();
  }
  give(region, def);
  // What follows happens once, when the build rises. It stays out of give, since renewGifts would
  // hand it out again after a load.
  GiveFreePuppet(def.FreePuppet);
  if (def.GodCityArea > 0) AddGodCityCount(def.GodCityArea);
  if (def.Secret > 0) MapStoryMgr::Instance->AddSecret(def.Secret, true);
}

void OutspreadMgr::DeactiveBuild(Region* region, const Str& build) {
  OutspreadBuildDef* def = GetBuildDef(build);
  // Falls back on the noted definition when the build's own is gone; with neither, nothing is
  // taken back.
  if (Ref given = def ? def : slData->BuildDefs.get(build).get()) takeBack(region, *given);
}

void OutspreadMgr::AddBuildUnlockFlag(Region* region, const Str& name, int change) {
  // A null region means the count that holds for all regions.
  addToCount(region ? region->UnlockBuild : slData->GlobalBuildUnlock, name, change);
}

void OutspreadMgr::AddBuildSkillUnlockFlag(Region* region, const Str& name, int change) {
  addToCount(region->BuildSkill, name, change);
}

void OutspreadMgr::GiveFreePuppet(int count) {
  for (int i = 0; i < std::min(count, MostMade); ++i) {
    Npc* puppet = ThingMgr::Instance->AddPuppet(0, World::Instance->map->GetRandomWalkAbleKeyinLifeArea());
    puppet->SetSpecialFlag(g_emNpcSpecailFlag::FLAG_INFHP_PUPPET, 1);
    puppet->AddModifier("SysInfiPuppet");
    puppet->JobEngine->BeginJobImmediately(newJob<JobIdle>(PuppetWakesSeconds, "Bodybuilding", TFMgr::Get("激活中")));
    puppet->Author = TFMgr::Get("神秘人");
  }
  if (count > 0) SchoolMgr::Instance->UpdateCount();
}

void OutspreadMgr::AddGodCityCount(int amount) {
  // Walks a copy, so a change to the thing list on the way does not disturb the loop.
  for (auto& thing : ThingMgr::Instance->GetThingList(g_emThingType::Npc).copy()) {
    auto npc = as<Npc>(thing);
    if (!npc || !npc->IsValid || !npc->get_IsAlive() || npc->InTomb || !npc->get_IsPlayerThing() ||
        npc->get_RaceType() != g_emNpcRaceType::Wisdom || !npc->get_Practice())
      continue;
    GodPractice* god = npc->get_Practice()->GodPracticeData;
    for (int i = 0; god && god->GodCityArea > 0 && i < std::min(amount, MostMade); ++i) god->AddCellWill();
  }
}

// --- Skills ---

double OutspreadMgr::GetBuildSkillWait(Region* region, OutspreadBuildSkillDef* def, OutsBuildType type, int index) {
  // Waits are kept by build slot and skill name, so the same skill in two slots waits separately.
  // A time of 0 stands for not used yet. With a CD of 2 days, half a day after use the wait is 1.5
  // days, in seconds.
  double used = region->lastSkillTime.get(OutsBuildType2Key(type, index)).get(def->Name);
  return used == 0 ? 0 : std::max(used + def->CD * double(DaySeconds) - World::Instance->TolSecondD, 0.0);
}

bool OutspreadMgr::CheckBuildSkillCD(Region* region, OutspreadBuildSkillDef* def, OutsBuildType type, int index) {
  return def && GetBuildSkillWait(region, def, type, index) == 0;
}

bool OutspreadMgr::CanUseBuildSkill(Region* region, const Str& name, OutsBuildType type, int index) {
  OutspreadBuildSkillDef* def = GetBuildSkillDef(name);
  // A name without a definition already fails in CheckBuildSkillCD, before def->Cost is read.
  return region->BuildSkill && CheckBuildSkillCD(region, def, type, index) && CanCostMats(region, def->Cost, 1);
}

void OutspreadMgr::UseBuildSkill(Region* region, const Str& name, OutsBuildType type, int index) {
  OutspreadBuildSkillDef* def = GetBuildSkillDef(name);
  if (!def) return;
  // Neither the wait nor the stock is checked here, so ask CanUseBuildSkill first. Cost and time
  // are booked before the script runs: one that throws is logged, but has still been paid for and
  // must wait.
  CostMaterial(region, def->Cost, 1);
  region->lastSkillTime[OutsBuildType2Key(type, index)][name] = World::Instance->TolSecondD;
  try {
    LuaMgr::Instance->NpcDoLua(nullptr, def->Lua, {{"region", Value(region)}});
  } catch (const std::exception& e) { KLog::Err("Settings/Outspread/BuildSkill: \"{0}\": {1}", name, e.what()); }
}

}  // namespace Tolvaran
