/*
 * Draws a city of concentric rings from polygons and pictures, and turns a point on the screen
 * back into a cell. Lengths are counted in ring widths: project turns, slants and scales them, and
 * cellAt undoes the same steps, so a change to one has to be matched in the other. InitCity must
 * come first, because the layout depends on the god's record. Update moves a private clock that
 * times falling cells, growing buildings and drifting clouds.
 */
#include "ui/windows/gods/god_city_build_helper.h"

#include <numbers>

#include "engine/draw/canvas.h"
#include "engine/draw/pictures.h"
#include "practice/gods/god_guard_def.h"
#include "practice/practice_mgr.h"

namespace Tolvaran {

using Engine::Canvas;

namespace {

constexpr float FullTurn = 2 * std::numbers::pi_v<float>;
// In widths of a ring
constexpr float Slant = 0.56f, Terrace = 0.15f, Thickness = 0.26f, Lane = 0.035f, BuildingSide = 1.32f;
constexpr float RiseSeconds = 1.3f, DropSeconds = 0.9f;
constexpr float FootOfPicture = 0.8f;  // where a building's picture stands on the ground
const Color32 White(255, 255, 255), Gold(226, 190, 112);

// Neighbouring rings are kept two lanes apart: ring 0 ends at 0.9 - 0.035 = 0.865 and ring 1
// begins at 1 - 0.1 + 0.035 = 0.935.
float innerRadius(int ring) { return ring == 0 ? 0 : float(ring) - 0.1f + Lane; }
float outerRadius(int ring) { return float(ring) + 0.9f - Lane; }

// Where a cell begins and ends, in radians.
std::pair<float, float> anglesOf(int cell) {
  int index = 0;
  const int ring = GodPractice::GetRingAndIndex(cell, index);
  if (ring == 0) return {0, FullTurn};
  // Dividing by the ring's middle radius turns the lane's width into an angle, so gaps between
  // cells look alike on all rings. Ring 1 has 8 cells of 45 degrees, trimmed by 0.035 / 1.4 =
  // 0.025 radians at both ends.
  const float width = FullTurn / float(8 * ring), gap = Lane / (float(ring) + 0.4f);
  return {width * float(index) + gap, width * float(index + 1) - gap};
}

void picture(Canvas& canvas, const Str& name, const Rect& rect, Color32 tint = White) {
  if (Engine::Sprite* sprite = Engine::Pictures::find(name)) canvas.picture(*sprite, rect, tint);
}

// A building without pictures of its larger sizes keeps the first.
Str pictureOf(const GodCityBuildingDef& def, int level) {
  const Str larger = formatText("{0}_{1}", def.Mod, GodCityBuildHelper::viewLevel(level, def.Levels.Count()));
  return Engine::Pictures::find(larger) ? larger : def.Mod;
}

}  // namespace

void GodCityBuildHelper::InitCity(GodPractice* god, Vec2 size) {
  god_ = god;
  size_ = size;
  Update(0);
}

void GodCityBuildHelper::Update(float dt) {
  clock_ += dt;
  // Taking the count and leaving 0 makes each batch fall once. Cells run up to GodCityArea itself,
  // so with an area of 12 and 4 pending, cells 9 to 12 land 0.5, 0.75, 1 and 1.25 seconds from
  // now.
  const int pending = std::exchange(god_->WillAddCount, 0);
  for (int i = 0; i < pending; ++i)
    landsAt_[god_->GodCityArea - pending + 1 + i] = clock_ + 0.5f + float(i) / float(pending);
}

int GodCityBuildHelper::viewLevel(int level, int levels) {
  // The last picture is kept for the top level: of 5 levels, 0 and 1 give 0, 2 and 3 give 1, and 4
  // gives 2. A single level would divide by zero, hence the early 0.
  return levels <= 1 ? 0 : int(std::clamp(float(level) / float(levels - 1), 0.f, 1.f) * 2);
}

// --- Places ---

float GodCityBuildHelper::unit() const {
  // The city is fitted to a radius of 385, with a ring at most 112 wide before zooming: ring 2 as
  // the outermost is capped, while ring 3 gives 385 / 3.865, about 99.6. A field of view of 35
  // leaves that unchanged, and 20 enlarges it 1.75 times.
  return std::min(385 / outerRadius(GodPractice::GetRing(god_->GodCityArea)), 112.f) * 35 / fieldOfView_;
}

// The first cell lies in front.
Vec2 GodCityBuildHelper::project(float radius, float angle, int ring) const {
  angle += turn_ / 360 * FullTurn;
  // Screen y grows downwards, so an angle of 0 points at the viewer and each ring further out sits
  // a Terrace lower.
  const Vec2 flat{std::sin(angle) * radius, std::cos(angle) * radius * Slant + float(ring) * Terrace};
  return Vec2{size_.x / 2, size_.y * 0.44f} + flat * unit();
}

std::vector<Vec2> GodCityBuildHelper::arc(int cell, float radius) const {
  const auto [from, to] = anglesOf(cell);
  const int ring = GodPractice::GetRing(cell), steps = ring == 0 ? 40 : 6;
  std::vector<Vec2> points;
  // Both edges of a cell get the same number of points, which paintGround relies on to pair them
  // by index.
  for (int i = 0; i <= steps; ++i)
    points.push_back(project(radius, from + (to - from) * float(i) / float(steps), ring) + dropOf(cell));
  return points;
}

Vec2 GodCityBuildHelper::middleOf(int cell) const {
  const auto [from, to] = anglesOf(cell);
  const int ring = GodPractice::GetRing(cell);
  return project(ring == 0 ? 0 : float(ring) + 0.4f, (from + to) / 2, ring);
}

Vec2 GodCityBuildHelper::above(int cell) const { return middleOf(cell) - Vec2{0, unit() * 0.9f}; }

Vec2 GodCityBuildHelper::dropOf(int cell) const {
  const auto lands = landsAt_.find(cell);
  const float left = lands == landsAt_.end() ? 0 : std::clamp((lands->second - clock_) / DropSeconds, 0.f, 1.f);
  // The fall gathers speed: with half the time left the cell is still 0.5 * 1.5 = 0.75 of size_.y
  // up. Cells with no landing time, or one that has passed, get 0.
  return {0, -left * (2 - left) * size_.y};
}

std::vector<int> GodCityBuildHelper::cellsFromBehind() const {
  std::vector<int> cells;
  for (int cell = 0; cell <= god_->GodCityArea; ++cell) cells.push_back(cell);
  std::ranges::stable_sort(cells, {}, [this](int cell) { return middleOf(cell).y; });
  return cells;
}

GCityBuilding* GodCityBuildHelper::buildingOn(int cell) const {
  GCityCell* record = god_->CityCells.get(cell);
  return record ? god_->GetBuilding(record->BuildingID) : nullptr;
}

int GodCityBuildHelper::cellAt(Vec2 point) const {
  int found = -1;
  for (int cell : cellsFromBehind()) {
    const Vec2 from = (point - middleOf(cell)) / unit();
    // Cells run from back to front and later hits replace earlier ones, so where buildings overlap
    // the nearest wins. Buildings are tried before the ground because they rise over cells behind
    // them.
    if (buildingOn(cell) && std::abs(from.x) < 0.34f && from.y < 0.1f && from.y > -0.5f) found = cell;
  }
  for (int ring = 1; found < 0 && ring <= GodPractice::LastRing; ++ring) {
    const Vec2 from = (point - project(0, 0, ring)) / unit();
    const float radius = std::hypot(from.x, from.y / Slant);
    if (radius < innerRadius(ring) - Lane || radius > outerRadius(ring) + Lane) continue;
    const float turns = std::atan2(from.x, from.y / Slant) / FullTurn - turn_ / 360;
    // Removing the whole turns brings a negative angle into range: -0.25 becomes 0.75, which is
    // index 6 of ring 1's 8 cells. The remainder catches a fraction that rounds up to a full turn.
    const int cell = GodPractice::GetID(ring, int((turns - std::floor(turns)) * float(8 * ring)) % (8 * ring));
    if (cell <= god_->GodCityArea) found = cell;
  }
  return found;
}

// --- Drawing ---

void GodCityBuildHelper::paint(Canvas& canvas) const {
  picture(canvas, "res/sprs/godcity/sky", {0, 0, size_.x, size_.y});
  paintClouds(canvas, false);
  const std::vector<int> cells = cellsFromBehind();
  // From the outermost ring inwards, so the walls of the higher inner terraces cover the ground at
  // their feet. Buildings wait until all ground is down, or a nearer slab could hide one.
  for (int ring = GodPractice::GetRing(god_->GodCityArea); ring >= 0; --ring)
    for (int cell : cells)
      if (GodPractice::GetRing(cell) == ring) paintGround(canvas, cell);
  paintClouds(canvas, true);
  for (int cell : cells) paintBuilding(canvas, cell);
}

// Clouds circle below the city's rim.
void GodCityBuildHelper::paintClouds(Canvas& canvas, bool front) const {
  const int rings = GodPractice::GetRing(god_->GodCityArea), count = 10 + 5 * rings;
  for (int i = 0; i < count; ++i) {
    const float radius = outerRadius(rings) + (front ? 0.5f + 0.2f * float(i % 3) : -0.7f * float(i % 3));
    const Vec2 at = project(radius, FullTurn * float(i) / float(count) + clock_ * 0.02f, rings + 3);
    const float width = unit() * (front ? 1.5f : 2.3f) * (1 + 0.15f * float(i % 4));
    // Front clouds on the far half would float over the city, so they are drawn on the nearer half
    // alone.
    if (!front || at.y > project(0, 0, rings + 3).y)
      picture(canvas, "res/sprs/godcity/cloud", {at.x - width / 2, at.y - width / 4, width, width / 2},
              Color32(255, 255, 255, front ? 170 : 120));
  }
}

void GodCityBuildHelper::paintGround(Canvas& canvas, int cell) const {
  const int ring = GodPractice::GetRing(cell);
  const std::vector<Vec2> inner = arc(cell, innerRadius(ring)), outer = arc(cell, outerRadius(ring));
  std::vector<Vec2> rim = outer;
  if (ring > 0) rim.insert(rim.end(), inner.rbegin(), inner.rend());
  rim.push_back(rim.front());
  const Vec2 down{0, Thickness * unit()};
  for (size_t i = 1; i < rim.size(); ++i) {
    // Followed in this direction, edges that run to the right are the ones facing the viewer: the
    // outer edge in front of the centre and the inner edge behind it.
    const Vec2 along = rim[i] - rim[i - 1], wall[] = {rim[i - 1], rim[i], rim[i] + down, rim[i - 1] + down};
    if (along.x <= 0) continue;  // it faces away
    const float light = 0.8f + 0.2f * along.y / std::hypot(along.x, along.y);
    canvas.polygon(wall, Color(0.62f * light, 0.55f * light, 0.56f * light, 1));
  }
  const Color32 top = cell == marked                  ? Color32(140, 212, 150)
                      : cell == 0 || buildingOn(cell) ? Color32(232, 220, 194)
                      : cell % 2                      ? Color32(186, 208, 190)
                                                      : Color32(176, 200, 184);
  for (size_t i = 1; i < outer.size(); ++i) {
    const Vec2 slab[] = {inner[i - 1], outer[i - 1], outer[i], inner[i]};
    canvas.polygon(slab, top);
  }
  canvas.line(rim, 2, Gold);
}

void GodCityBuildHelper::paintBuilding(Canvas& canvas, int cell) const {
  const Vec2 foot = middleOf(cell) + dropOf(cell);
  auto standing = [&](float width, float height) {
    // A square picture 100 wide reaches 80 above the foot and 20 below. The part below depends on
    // width alone, so the taller tower stands the same way.
    return Rect{foot.x - width / 2, foot.y - height + width * (1 - FootOfPicture), width, height};
  };
  if (cell == 0)
    return picture(canvas, formatText("res/sprs/godcity/tower_{0}", GodPractice::GetRing(god_->GodCityArea)),
                   standing(unit() * 1.55f, unit() * 3.1f));
  const float side = unit() * BuildingSide;
  GCityBuilding* building = buildingOn(cell);
  if (!building && cell == selected && !preview.empty())
    picture(canvas, PracticeMgr::Instance->GetGodCityBuildingDef(preview)->Mod, standing(side, side),
            Color32(255, 255, 255, 160));
  if (!building || building->root != cell) return;
  const auto since = risingSince_.find(cell);
  const float risen = since == risingSince_.end() ? 1 : std::min((clock_ - since->second) / RiseSeconds, 1.f);
  // Growth is quick at first and then eases off, from 0.4 of full size through 0.85 at half time
  // to 1.
  const float grown = side * (0.4f + 0.6f * risen * (2 - risen));
  const bool open = building->close == GCityBuilding::Open;
  picture(canvas, pictureOf(*PracticeMgr::Instance->GetGodCityBuildingDef(building->name), building->level),
          standing(grown, grown), open ? White : Color32(120, 124, 140));
  const float mark = unit() * 0.44f;
  const Vec2 at = above(cell) + Vec2{0, std::sin(clock_ * 2 + float(cell)) * 3};
  if (GCityGuardData* guardian = god_->GetGuardData(building->nParam))
    picture(canvas, PracticeMgr::Instance->GetGodGuardDef(guardian->cname)->Icon,
            {at.x - mark / 2, at.y - mark * 0.8f, mark, mark});
  if (!open) picture(canvas, "icon/pause-button", {foot.x - mark / 2, foot.y - mark * 1.2f, mark, mark});
}

}  // namespace Tolvaran

#include "ui/windows/gods/god_city_build_helper.inc"
