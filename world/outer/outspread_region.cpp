#include "world/outer/outspread_region.h"

#include "assets/tf_mgr.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "world/outer/outspread_mgr.h"

namespace Tolvaran {

namespace {
constexpr float LeadingShare = 0.4f;
}

OutspreadRegionDef* Region::get_def() const { return OutspreadMgr::GetRegionDef(RegionName); }

Str Region::get_DisplayName() const {
  if (DisplayPrefix.empty() || DisplaySuffix.empty()) return {};
  return DisplayPrefix + TFMgr::Instance->get_SpaceConnectStr() + DisplaySuffix;
}

void Region::changed() const {
  EventMgr::Instance->EventTrigger(g_emEvent::OutsRegionChange, nullptr, {Value(RegionName)});
}

// An upgrade of what stands in a slot needs no slot of its own.
int Region::GetUsedBuildCount(OutsBuildType type) const {
  int used = GetBuildCount(type);
  for (auto& [slot, waiting] : WaitingBuilds.get(int(type))) used += GetBuild(slot, type).empty();
  return used;
}

int Region::get_CanStorageSize() const {
  int left = MaxStorageSize;
  for (auto& [product, count] : ProductStorage) left -= count;
  return left;
}

Region::Religion* Region::GetOrAddReligion(int school) {
  auto& religion = SchoolReligion[school];
  if (!religion) religion = new Religion;
  return religion;
}

int Region::get_UnbelieverCount() const {
  int left = Population;
  for (auto& [school, religion] : SchoolReligion) left -= religion->Population;
  return left;
}

int Region::GetRegionSchool() const {
  int leader = 0;
  int most = INT_MIN;
  for (auto& [school, religion] : SchoolReligion) {
    if (float(religion->Population) < LeadingShare * float(Population) || religion->Population <= most) continue;
    most = religion->Population;
    leader = school;
  }
  return leader;
}

int Region::disasterStability() const { return Disaster->def->OverrideStabilty; }

int Region::AddStability(int add) {
  Stability = std::clamp(Stability + add, OutspreadMgr::MinStability, OutspreadMgr::MaxStability);
  changed();
  return Stability;
}

void Region::SetSchoolRAttractive(int school, int value) {
  GetOrAddReligion(school)->Attractive = std::max(value, 0);
  changed();
}
void Region::AddSchoolRAttractive(int school, int add) {
  SetSchoolRAttractive(school, GetOrAddReligion(school)->Attractive + add);
}

void Region::AddSchoolRPopulation(int school, int add) {
  int leader = GetRegionSchool();
  Religion* religion = GetOrAddReligion(school);
  religion->Population = std::max(religion->Population + add, 0);
  changed();
  if (GetRegionSchool() != leader)
    EventMgr::Instance->EventTrigger(g_emEvent::OutsRegionOwnerChange, nullptr, {Value(RegionName)});
}

}  // namespace Tolvaran

#include "world/outer/outspread_region.inc"
