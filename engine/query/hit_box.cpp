/*
 * Finds objects by the rectangles in which they can be hit. A HitBox enters the shared list boxes_
 * when it begins to run and leaves it when it stops, so queries see running boxes only. Each shape
 * brings its own test, while find() filters by layer and sorts.
 */
#include "engine/query/hit_box.h"

#include "engine/scene/scene_object.h"

namespace Tolvaran::Engine {

void HitBox::onEnable() { HitQuery::boxes_.push_back(this); }
void HitBox::onDisable() { std::erase(HitQuery::boxes_, this); }

Rect HitBox::bounds() const {
  Vec3 scale = object()->scale();
  // A negative scale mirrors the offset but must not turn the size negative: at place 10 with
  // scale -2, center 1 and size 1 the box reaches from 7 to 9.
  float width = std::abs(size.x * scale.x), height = std::abs(size.y * scale.y);
  Vec3 place = object()->position();
  return {place.x + center.x * scale.x - width / 2, place.y + center.y * scale.y - height / 2, width, height};
}

template <class F>
std::vector<HitBox*> HitQuery::find(int mask, float middle, F&& isHit) {
  std::vector<HitBox*> hits;
  for (auto box : boxes_)
    if (mask & (1 << box->object()->layer) && isHit(box->bounds())) hits.push_back(box);
  // Smaller z comes first. Full ties keep the order in which the boxes were enabled.
  std::ranges::stable_sort(hits, {}, [middle](HitBox* box) {
    return std::pair(box->object()->position().z, std::abs(box->bounds().center().x - middle));
  });
  return hits;
}

// With radius 0 a box is hit if it contains the point, its border included.
std::vector<HitBox*> HitQuery::atPoint(Vec2 point, int mask) { return inCircle(point, 0, mask); }

std::vector<HitBox*> HitQuery::inBox(Vec2 center, Vec2 size, int mask) {
  return betweenCorners(center - size / 2, center + size / 2, mask);
}

std::vector<HitBox*> HitQuery::betweenCorners(Vec2 a, Vec2 b, int mask) {
  Vec2 low{std::min(a.x, b.x), std::min(a.y, b.y)}, high{std::max(a.x, b.x), std::max(a.y, b.y)};
  return find(mask, (a.x + b.x) / 2, [&](const Rect& r) {
    return r.x <= high.x && r.right() >= low.x && r.y <= high.y && r.bottom() >= low.y;
  });
}

std::vector<HitBox*> HitQuery::inCircle(Vec2 center, float radius, int mask) {
  return find(mask, center.x, [&](const Rect& r) {
    Vec2 nearest{std::clamp(center.x, r.x, r.right()), std::clamp(center.y, r.y, r.bottom())};
    return distance(center, nearest) <= radius;
  });
}

}  // namespace Tolvaran::Engine
#include "engine/query/hit_box.inc"
