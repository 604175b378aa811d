// What may be built where in a region, and a build's way from the order to its end.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "game/game_time.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "save/globle_data_mgr.h"
#include "save/records/sl_outspread.h"
#include "story/progress/achievement_mgr.h"
#include "world/enums/outs_build_type.h"
#include "world/outer/outspread_ids.h"
#include "world/outer/outspread_mgr.h"

namespace Tolvaran {

namespace {

// The branches narrow down step by step: wonders first, then points and region slots other than
// the hall's, so the last two deal with the hall alone. upgraded says whether something stood
// there before.
void announce(Region& region, int idx, OutsBuildType kind, const OutspreadBuildDef& def, bool upgraded) {
  Str seat = region.get_DisplayName();
  if (kind == OutsBuildType::Wonder) {
    region.post(MessageId::WonderBuilt, def.DisplayName);
    Stage::Get().ShowWindow("Wnd_OutspreadBuild", {Value(def.Name)});
  } else if (kind == OutsBuildType::Point || idx != OutspreadMgr::HallSlot) {
    region.post(MessageId::BuiltInRegion, formatText(TFMgr::Get("{0}的{1}"), seat, def.DisplayName));
  } else if (upgraded) {
    region.post(MessageId::HallUpgraded, seat);
  } else {
    region.post(MessageId::HallBuilt, seat);
    // A new hall has no policy yet. ResetRegion removes this message by the region's name.
    region.post(MessageId::NoPolicy, formatText(TFMgr::Get("{0}需要选择政策"), region.get_def()->DisplayName));
  }
}

}  // namespace

// --- May it stand there? ---

bool OutspreadMgr::IsBuildUnlock(Region* region, OutspreadBuildDef* def) const {
  // A build is known from the start, through the global list or through this region's own; one of
  // the three is enough. An unknown definition counts as locked.
  return def && (def->Base > 0 || slData->GlobalBuildUnlock.ContainsKey(def->Name) ||
                 region->UnlockBuild.ContainsKey(def->Name));
}

bool OutspreadMgr::CheckRegionBuildLandform(Region* region, OutspreadBuildCondition* condition) {
  return !condition || condition->Landform.empty() || region->get_def()->Landforms.Contains(condition->Landform);
}

bool OutspreadMgr::CheckRegionBuildCondition(Region* region, OutspreadBuildCondition* condition) {
  // The number asked for is compared with the believers of the player's own sect, not with all the
  // people.
  return !condition ||
         (region->get_SelfReligionPopulation() >= condition->Population && CheckRegionBuildLandform(region, condition));
}

bool OutspreadMgr::CheckPointBuildCondition(Region* region, int idx, OutspreadBuildCondition* condition) {
  if (!condition || condition->Symbols.empty()) return true;
  auto& points = region->get_def()->Points;
  OutspreadPointDef* point = idx >= 0 && idx < points.Count() ? GetPointDef(points[idx]->Point) : nullptr;
  // A point that cannot be found fails only a build that asks for symbols; the line above has let
  // the others pass.
  if (!point) return false;
  for (auto& symbol : condition->Symbols)
    if (!point->BuildSymbols.Contains(symbol)) return false;
  return true;
}

bool OutspreadMgr::CheckBuildCountLimit(Region* region, const Str& build, OutspreadBuildTypeDef* type) const {
  // Orders count along with what stands. With a limit of 1, a single waiting build already makes 0
  // + 1 < 1 false, so a second order is refused before the first is finished.
  return region->BuildCount.get(build) + region->WaitBuildCount.get(build) < type->RegionLimit &&
         GlobalBuildCount.get(build) + GlobalWaitBuildCount.get(build) < type->GlobalLimit;
}

// The checks run in a fixed order and the first that fails gives the code, so a build that is both
// locked and too dear is reported as locked.
int OutspreadMgr::CanAdd_WithErrorCode(Region* region, int idx, const Str& build, OutsBuildType kind, bool replace,
                                       bool free) {
  // An empty name means clearing the slot, which needs no permission here; SetBuild itself guards
  // immortal builds.
  if (build.empty()) return Allowed;
  OutspreadBuildDef* def = GetBuildDef(build);
  if (!def) return NoSuchBuild;
  if (!IsBuildUnlock(region, def)) return Locked;
  OutspreadBuildTypeDef* type = GetBuildTypeDef(def->BuildType);
  if (!type || type->Type != kind) return WrongSlot;
  if (!CheckRegionBuildCondition(region, def->BuildCondition)) return RegionUnfit;
  if (kind == OutsBuildType::Point && !CheckPointBuildCondition(region, idx, def->BuildCondition)) return PointUnfit;
  if (!CheckBuildCountLimit(region, build, type)) return TooMany;
  // A replacement needs no slot of its own: with 3 of 3 used, 3 + 1 > 3 refuses a new build, while
  // 3 + 0 > 3 lets a replacement pass.
  if (region->GetUsedBuildCount(kind) + !replace > region->GetAvailableBuildCount(kind)) return NoFreeSlot;
  return free || CanCostMats(region, def->Cost, get_BuildCostScale()) ? Allowed : TooDear;
}

bool OutspreadMgr::CanAdd(Region* region, int idx, const Str& build, OutsBuildType kind, bool replace, bool free) {
  return CanAdd_WithErrorCode(region, idx, build, kind, replace, free) == Allowed;
}

Str OutspreadMgr::CanAddErrorCodeDesc(int code) {
  // The texts are picked by code - NoSuchBuild, so their order has to follow the codes from
  // NoSuchBuild to Locked. Codes outside that range, such as Allowed, give an empty text.
  constexpr const char* Reasons[] = {
      "建筑名非法",         "建筑类型非法", "不满足建筑条件", "不能建在这个位置", "该区域此类建筑已达上限",
      "建筑数量已超过上限", "材料不足",     "建筑未解锁"};
  return code >= NoSuchBuild && code <= Locked ? TFMgr::Get(Reasons[code - NoSuchBuild]) : Str();
}

void OutspreadMgr::GetUnlockBuild(Region* region, List<Str>& list) {
  GetSIDictKey(list, slData->GlobalBuildUnlock, region->UnlockBuild, get_baseBuilds());
}

void OutspreadMgr::GetUnlockBuild(Region* region, List<Str>& list, OutsBuildType type, int index) {
  // The statue's slot offers nothing but the statue, and only once enough slots are available to
  // reach its index.
  if (type == OutsBuildType::Region && index == StatueSlot) {
    list = List<Str>::make();
    if (IsBuildUnlock(region, GetBuildDef(Statue)) && region->GetAvailableBuildCount(type) > StatueSlot)
      list.Add(Statue);
    return;
  }
  GetUnlockBuild(region, list);
  // Only the landform and the symbols of the point are sifted here. Believers, limits and price
  // are not, so CanAdd can still refuse a build from this list. Names without a definition stay
  // in.
  list.RemoveAll([&](const Str& name) {
    OutspreadBuildDef* def = GetBuildDef(name);
    return def && (!CheckRegionBuildLandform(region, def->BuildCondition) ||
                   (type == OutsBuildType::Point && !CheckPointBuildCondition(region, index, def->BuildCondition)));
  });
}

// --- Orders ---

// The new build is judged and paid while the old one stands, so that a refusal changes nothing.
bool OutspreadMgr::SetBuild(Region* region, int idx, OutsBuildType kind, const Str& build) {
  if (Ref waiting = region->GetWaitingBuild(idx, kind)) {
    const bool isLost = !waiting->get_def() && !build.empty();  // it waits for its mod, until something else is wanted
    OutspreadBuildDef* under = GetBuildDef(region->GetBuild(idx, kind));
    const bool mustStay = under && under->Immortal > 0;
    // An order whose definition is known blocks the slot until it is cancelled. A lost one gives
    // way only if the new build would be allowed and nothing immortal stands beneath.
    if (!isLost || mustStay || !CanAdd(region, idx, build, kind, {.replace = true})) return false;
    CancelWaitBuild(region, idx, kind);
  }
  Str standing = region->GetBuild(idx, kind);
  // Clearing a slot that is already empty counts as done.
  if (standing.empty()) return build.empty() || AddBuild(region, idx, build, kind, false);
  if (standing == build) return true;
  OutspreadBuildDef *old = GetBuildDef(standing), *def = GetBuildDef(build);
  // A standing build whose definition is gone cannot be immortal, so it may be replaced.
  if ((old && old->Immortal > 0) || !CanAdd(region, idx, build, kind, {.replace = true})) return false;
  if (def) CostMaterial(region, def->Cost, get_BuildCostScale());
  // The old build goes at once, even if the new one takes days; the slot then holds only the
  // order. UpgradeBuild differs and lets the old one stand until the end.
  _Remove(region, idx, standing, kind);
  if (def) begin(region, idx, def, kind);
  return true;
}

bool OutspreadMgr::AddBuild(Region* region, int idx, const Str& build, OutsBuildType kind, bool free) {
  OutspreadBuildDef* def = GetBuildDef(build);
  if (!def || !CanAdd(region, idx, build, kind, false, free)) return false;
  // Paid after CanAdd has agreed, so a refusal costs nothing.
  if (!free) CostMaterial(region, def->Cost, get_BuildCostScale());
  begin(region, idx, def, kind);
  return true;
}

void OutspreadMgr::UpgradeBuild(Region* region, int idx, OutsBuildType kind) {
  OutspreadBuildDef* standing = GetBuildDef(region->GetBuild(idx, kind));
  OutspreadBuildDef* def = standing ? GetBuildDef(standing->Upgrade) : nullptr;
  Ref waiting = region->GetWaitingBuild(idx, kind);
  // An order with a known definition stops the upgrade, so a second click neither pays twice nor
  // starts the time anew.
  if (!def || (waiting && waiting->get_def()) || !CanAdd(region, idx, def->Name, kind, {.replace = true})) return;
  CancelWaitBuild(region, idx, kind);  // an upgrade whose mod is off
  CostMaterial(region, def->Cost, get_BuildCostScale());
  // The old build keeps standing and working until FinishWait swaps it, unless the upgrade takes
  // less than a day and is put up at once.
  begin(region, idx, def, kind);
}

void OutspreadMgr::CancelWaitBuild(Region* region, int idx, OutsBuildType kind) {
  // The Ref keeps the order readable after dropWait has cleared it from the slot.
  Ref waiting = region->GetWaitingBuild(idx, kind);
  if (!waiting) return;
  dropWait(region, idx, kind);
  OutspreadBuildDef* def = waiting->get_def();
  // Without a definition the price saved in the order is used, so a build whose mod is off can
  // still be refunded.
  GiveBackMaterial(region, def ? def->Cost : waiting->price, get_BuildCostScale());
}

// --- Construction ---

void OutspreadMgr::begin(Region* region, int idx, OutspreadBuildDef* def, OutsBuildType kind) {
  // A build of less than one day skips the waiting list and, as only FinishWait announces, stands
  // without a message.
  if (def->BuildDay < 1)
    replace(region, idx, def->Name, kind);
  else
    _AddWait(region, idx, def, kind);
}

void OutspreadMgr::_AddWait(Region* region, int idx, OutspreadBuildDef* def, OutsBuildType kind) {
  double now = World::Instance->TolSecondD;
  Region::WaitingBuild* waiting = region->SetWaitBuild(idx, kind, def->Name);
  waiting->Duration = def->BuildDay * double(DaySeconds);
  // Kept in the order for CancelWaitBuild, in case the definition cannot be found later.
  waiting->price = def->Cost;
  waiting->FinishTime = now + waiting->Duration;
  // Despite its name this holds the time when the next curb is due; the first comes one full
  // interval after the order.
  if (def->Curb) waiting->LastCurbTime = now + def->Curb->IntervalSec;
  addToCount(region->WaitBuildCount, def->Name, 1);
  addToCount(GlobalWaitBuildCount, def->Name, 1);
  region->changed();
}

// Tells what was being built there.
Str OutspreadMgr::dropWait(Region* region, int idx, OutsBuildType kind) {
  Ref waiting = region->GetWaitingBuild(idx, kind);
  if (!waiting) return {};
  region->SetWaitBuild(idx, kind, {});
  // Both counts were raised in _AddWait and have to fall together, or CheckBuildCountLimit would
  // go on counting a dropped order.
  addToCount(region->WaitBuildCount, waiting->Build, -1);
  addToCount(GlobalWaitBuildCount, waiting->Build, -1);
  return waiting->Build;
}

void OutspreadMgr::WaitingBuildUpdate(Region* region, double now) {
  // Finished orders are gathered first, because FinishWait removes them from the very list being
  // walked.
  std::vector<std::pair<int, OutsBuildType>> finished;
  region->ForeachWaitBuild([&](OutsBuildType kind, int idx, Region::WaitingBuild* waiting) {
    OutspreadBuildDef* def = waiting->get_def();
    if (def && def->Curb && now >= waiting->LastCurbTime) {
      // Reckoned from now and not from the missed moment, so a long jump in time brings one story
      // and not one for each interval.
      waiting->LastCurbTime = now + def->Curb->IntervalSec;
      TriggerStory(region, drawStory(def->Curb->Stories), waiting);
    }
    // Put in at the front, so the orders are finished in the reverse of the order they were
    // visited. One without a definition goes on waiting.
    if (def && now >= waiting->FinishTime) finished.emplace(finished.begin(), idx, kind);
  });
  for (auto [idx, kind] : finished) FinishWait(region, idx, kind);
}

void OutspreadMgr::FinishWait(Region* region, int idx, OutsBuildType kind) {
  OutspreadBuildDef* def = GetBuildDef(dropWait(region, idx, kind));
  if (!def) return;
  // Has to be read before replace, after which the slot is filled in either case.
  bool upgraded = !region->GetBuild(idx, kind).empty();
  replace(region, idx, def->Name, kind);
  announce(*region, idx, kind, *def, upgraded);
}

// --- Standing ---

void OutspreadMgr::replace(Region* region, int idx, const Str& build, OutsBuildType kind) {
  // The new build's policies are held through the swap, so that one given by both the old and the
  // new build does not lapse when the old one is removed. The name must have a definition, as it
  // is dereferenced unchecked.
  holdPolicies(region, *GetBuildDef(build), 1);
  if (Str old = region->GetBuild(idx, kind); !old.empty()) _Remove(region, idx, old, kind);
  _Add(region, idx, build, kind);
  holdPolicies(region, *GetBuildDef(build), -1);
}

// The mirror of _Remove: slot, both counts and effects change together. It neither checks nor
// charges; that is done by the callers of begin.
void OutspreadMgr::_Add(Region* region, int idx, const Str& build, OutsBuildType kind) {
  region->SetBuild(idx, kind, build);
  addToCount(region->BuildCount, build, 1);
  addToCount(GlobalBuildCount, build, 1);
  ActiveBuild(region, build);
  if (kind == OutsBuildType::Wonder) {
    AchievementMgr::unlock(AchievementId::FirstWonder);
    if (GlobleDataMgr::Instance->AddStringS("WonderBuild", build).Count() >= WonderBuildCount)
      AchievementMgr::unlock(AchievementId::AllWonders);
  }
  region->changed();
}

void OutspreadMgr::_Remove(Region* region, int idx, const Str& build, OutsBuildType kind) {
  region->SetBuild(idx, kind, {});
  addToCount(region->BuildCount, build, -1);
  addToCount(GlobalBuildCount, build, -1);
  DeactiveBuild(region, build);
  // The NPC worshipped there loses its place along with the statue.
  if (build == Statue) SetFaithNpc(region, nullptr);
  region->changed();
}

}  // namespace Tolvaran
