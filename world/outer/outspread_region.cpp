/*
 * Keeps the state of one region consistent: its policy record, the builds standing or waiting in
 * its slots, its storage and the values derived from them. Definitions are looked up by name
 * through OutspreadMgr, so a lookup can come back null after a load, and AfterLoad recalculates
 * what depends on them. Builds are read through the two Foreach methods, on which the lists and
 * the product sums rest. Changes reach the windows through changed() and the player through
 * post().
 */
#include "world/outer/outspread_region.h"

#include "assets/tf_mgr.h"
#include "core/script/lua_ref.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/game_time.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "npc/npc.h"
#include "story/messages/message_mgr.h"
#include "world/outer/outspread_ids.h"
#include "world/outer/outspread_mgr.h"

namespace Tolvaran {

OutspreadBuildDef* Region::WaitingBuild::get_def() const { return OutspreadMgr::GetBuildDef(Build); }

// With a Duration of 100 and 30 seconds left, this is 1 - 30 / 100 = 0.7. A Duration of 0 counts
// as done, which also avoids the division.
float Region::WaitingBuild::GetProgress() const {
  return Duration > 0 ? std::clamp(float(1 - (FinishTime - World::Instance->TolSecondD) / Duration), 0.f, 1.f) : 1;
}

// Needs a def, which FindDef leaves null when the disaster is no longer defined; GetStability
// tests for that before it asks for the override.
double Region::DisasterData::get_StoryInterval() const { return def->IntervalDay * DaySeconds; }
int Region::DisasterData::get_OverrideStabilty() const { return def->OverrideStabilty; }

void Region::DisasterData::FindDef() {
  def = OutspreadMgr::GetDisasterDef(Disaster);
  // Null means not yet determined, while "" means that there is none. Storing "" keeps a later
  // call from picking up a policy that the definition has gained since.
  if (policy.isNull()) policy = def ? def->SymbioticPolicy.str() : "";  // it begins now, or the save is an older one
  DisasterEndTime = def ? DisasterStartTime + def->DurationDay * double(DaySeconds) : 0;
}

OutspreadRegionDef* Region::get_def() const { return OutspreadMgr::GetRegionDef(RegionName); }

Str Region::get_DisplayName() const {
  if (DisplayPrefix.empty() || DisplaySuffix.empty()) return {};
  return DisplayPrefix + TFMgr::Instance->get_SpaceConnectStr() + DisplaySuffix;
}

void Region::changed() const {
  EventMgr::Instance->EventTrigger(g_emEvent::OutsRegionChange, nullptr, {Value(RegionName)});
}

// RegionName is also the key by which RemoveMessageByOther2 withdraws the message later.
void Region::post(int message, const Str& text) const {
  MessageMgr::Instance->AddMessage(message, {}, text, -1, 0, 0, RegionName);
}

// Doesn't check whether the policy is unlocked; OutspreadMgr::SetPolicy does. lastCostDay is set
// only with a new record, so the first cost falls on the next day and a switch doesn't make the
// region pay twice in one day.
void Region::SetPolicy(const Str& policy) {
  if (!RegionPolicy) {
    RegionPolicy = new PolicyData;
    RegionPolicy->lastCostDay = World::Instance->DayCount;
  }
  RegionPolicy->prevPolicy = std::exchange(RegionPolicy->Policy, policy);
  RegionPolicy->lastPolicyTime = World::Instance->TolSecondD;
}

Region::SchoolUnion* Region::GetOrAddUnion() {
  if (!UnionData) UnionData = new SchoolUnion;
  return UnionData;
}

// The definitions may have changed since the save.
void Region::AfterLoad() {
  findSites();
  if (Disaster) Disaster->FindDef();
  // The union's sums aren't saved, so they are built up again from the members.
  if (UnionData)
    for (auto& member : UnionData->members) UnionData->AddMember(member, true);
  int believers = 0;
  for (auto& [school, religion] : SchoolReligion) {
    religion->Attractive = std::max(religion->Attractive, 0);
    believers += religion->Population = std::max(religion->Population, 0);
  }
  // The believers are part of the people: with 80 people saved but 50 and 60 believers, the
  // population becomes 110.
  Population = std::max(Population, believers);
  int points = 0;
  MaxFaith = 0;
  for (auto& build : GetEnumer_Build())
    if (auto def = OutspreadMgr::GetBuildDef(build)) {
      MaxFaith += def->MaxFaith;
      points += def->UnlockPointBuild;
    }
  // UnlockCount adds, so only the difference is passed: if the builds grant 5 points and 3 are
  // available, 2 are added. A negative difference takes points away.
  if (int missing = points - GetAvailableBuildCount(OutsBuildType::Point)) UnlockCount(OutsBuildType::Point, missing);
}

// --- Builds ---

// An upgrade of what stands in a slot needs no slot of its own.
int Region::GetUsedBuildCount(OutsBuildType type) const {
  int used = GetBuildCount(type);
  // With 3 builds standing, one waiting in an occupied slot and one in an empty slot, 4 are used.
  for (auto& [slot, waiting] : WaitingBuilds.get(int(type))) used += GetBuild(slot, type).empty();
  return used;
}

void Region::SetBuild(int idx, OutsBuildType type, const Str& name) {
  if (name.empty())
    Builds.get(int(type)).Remove(idx);
  else
    Builds[int(type)][idx] = name;
}

Region::WaitingBuild* Region::SetWaitBuild(int idx, OutsBuildType type, const Str& name) {
  if (name.empty()) {
    WaitingBuilds.get(int(type)).Remove(idx);
    return nullptr;
  }
  // Replaces what was waiting in the slot. The times are still 0, so GetProgress gives 1 until the
  // caller sets them.
  auto& waiting = WaitingBuilds[int(type)][idx] = new WaitingBuild;
  waiting->Build = name;
  return waiting;
}

void Region::ForeachBuild(const Action<OutsBuildType, int, Str>& action) const {
  // Both loops walk copies, so an action that sets or clears a slot doesn't alter the table being
  // walked.
  for (auto& [type, slots] : Builds.copy())
    for (auto& [idx, name] : slots.copy()) action(OutsBuildType(type), idx, name);
}

void Region::ForeachWaitBuild(const Action<OutsBuildType, int, WaitingBuild*>& action) const {
  for (auto& [type, slots] : WaitingBuilds.copy())
    for (auto& [idx, waiting] : slots.copy()) action(OutsBuildType(type), idx, waiting.get());
}

// One entry per slot, so a name can occur several times; AfterLoad needs that for its sums.
List<Str> Region::GetEnumer_Build() const {
  auto all = List<Str>::make();
  ForeachBuild([&](OutsBuildType, int, Str name) { all.Add(name); });
  return all;
}

List<Ref<Region::WaitingBuild>> Region::GetEnumer_WaitBuild() const {
  auto all = List<Ref<WaitingBuild>>::make();
  ForeachWaitBuild([&](OutsBuildType, int, WaitingBuild* waiting) { all.Add(waiting); });
  return all;
}

// --- Storage ---

int Region::get_CanStorageSize() const {
  // Can be negative if the limit is below what is already stored.
  int left = MaxStorageSize;
  for (auto& [product, count] : ProductStorage) left -= count;
  return left;
}

void Region::AddIntoStorage(const Str& product, int count) {
  // With room for 10, adding 15 stores 10 and the rest is lost; with 5 in store, taking 8 takes 5.
  // A count of 0 must not reach the clamp as a negative, so it goes the other way and stays 0.
  int fits = count > 0 ? std::clamp(get_CanStorageSize(), 0, count) : std::max(count, -ProductStorage.get(product));
  OutspreadMgr::Instance->Add2RegionStorage(this, product, fits);
  changed();
  warnIfFull();
}

void Region::warnIfFull() const {
  if (get_CanStorageSize() <= 0) post(MessageId::StorageFull, get_def()->DisplayName);
}

Value Region::GetProductInfo(bool advance) {
  Dict<Str, int> sums;
  // The same product from several builds becomes one entry: 3 and 2 give a Count of 5. A product
  // whose sum comes to 0 is left out.
  ForeachBuild([&](OutsBuildType type, int idx, Str build) {
    OutspreadMgr::TraverRegionProduct(this, type, idx, build, Level, advance,
                                      [&](Region*, Str product, int count) { addToCount(sums, product, count); });
  });
  LuaEnv& scripts = *LuaMgr::Instance->get_Env();
  Ref<LuaTable> all = scripts.NewTable();
  for (auto& [product, count] : sums) {
    Ref<LuaTable> entry = scripts.NewTable();
    entry->Set(Str("Product"), product);
    entry->Set(Str("Count"), count);
    entry->Set(Str("def"), OutspreadMgr::GetProductDef(product));
    // Lua lists start at 1, so the next free index is the length plus 1.
    all->Set(all->Length() + 1, entry);
  }
  return all;
}

}  // namespace Tolvaran

#include "world/outer/outspread_region.inc"
