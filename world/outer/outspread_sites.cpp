// Mods and updates give a region places and take some away. What the sect has built at one is found again.
#include "core/text/format.h"
#include "world/outer/outspread_mgr.h"

namespace Tolvaran {

namespace {

constexpr int Point = int(OutsBuildType::Point);

}  // namespace

List<int> Region::usedSites() const {
  auto used = List<int>::make();
  for (auto& [idx, name] : Builds.get(Point)) used.Add(idx);
  for (auto& [idx, waiting] : WaitingBuilds.get(Point))
    if (!used.Contains(idx)) used.Add(idx);
  return used;
}

// Each place of the region by its name on the map, or else its kind, and how many such are before it.
List<Str> Region::siteNames() const {
  auto names = List<Str>::make();
  Dict<Str, int> before;
  for (auto& point : get_def()->Points) {
    const Str& name = point->Place.empty() ? point->Point : point->Place;
    names.Add(formatText("{0} {1}", name, before[name]++));
  }
  return names;
}

Dict<int, Str> Region::get_Sites() const {
  if (!get_def()) return sites_;
  const auto names = siteNames();
  auto sites = Dict<int, Str>::make();
  for (int idx : usedSites()) sites[idx] = idx >= 0 && idx < names.Count() ? names[idx] : sites_.get(idx);
  return sites;
}

// What has lost its place takes a free one that suits it. Otherwise it works on beyond the last, until its own returns.
void Region::findSites() {
  if (!get_def() || sites_.empty()) return;
  const auto names = siteNames();
  const int count = names.Count();
  Dict<Str, int> places;
  for (int i = 0; i < count; ++i) places[names[i]] = i;
  Dict<int, int> now;  // by the number in the save
  Set<int> taken;
  const auto used = usedSites();
  for (int idx : used)
    if (const int place = places.get(sites_.get(idx), -1); place >= 0 && taken.Add(place)) now[idx] = place;
  for (int idx : used) {
    if (now.ContainsKey(idx)) continue;
    const Str build = GetBuild(idx, OutsBuildType::Point);
    OutspreadBuildDef* def =
        OutspreadMgr::GetBuildDef(build.empty() ? GetWaitingBuild(idx, OutsBuildType::Point)->Build : build);
    auto fits = [&](int place) {
      return !taken.Contains(place) && def && OutspreadMgr::CheckPointBuildCondition(this, place, def->BuildCondition);
    };
    int place = idx >= 0 && idx < count && fits(idx) ? idx : 0;  // perhaps its own, which only has another name
    while (place < count ? !fits(place) : taken.Contains(place)) ++place;
    taken.Add(place);
    now[idx] = place;
  }
  moveSites(now);
}

void Region::moveSites(const Dict<int, int>& now) {
  bool isAnyMoved = false;
  for (auto& [from, to] : now) isAnyMoved |= from != to;
  if (!isAnyMoved) return;
  auto moved = [&](const auto& before) {
    auto after = std::remove_cvref_t<decltype(before)>::make();
    for (auto& [idx, what] : before) after[now.get(idx)] = what;
    return after;
  };
  if (auto builds = Builds.get(Point)) Builds[Point] = moved(builds);
  if (auto waiting = WaitingBuilds.get(Point)) WaitingBuilds[Point] = moved(waiting);
  auto sites = Dict<int, Str>::make();
  for (auto& [from, to] : now) sites[to] = sites_.get(from);
  sites_ = sites;
  if (!lastSkillTime) return;
  auto skills = Dict<int, Dict<Str, double>>::make();
  for (auto& [key, times] : lastSkillTime) {
    const auto [type, place] = OutspreadMgr::ofKey(key);
    if (type != OutsBuildType::Point)
      skills[key] = times;
    else if (now.ContainsKey(place))
      skills[OutspreadMgr::OutsBuildType2Key(type, now.get(place))] = times;
  }
  lastSkillTime = skills;
}

}  // namespace Tolvaran
