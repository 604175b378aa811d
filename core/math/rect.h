/*
 * A rectangle kept as a corner and a size, with tests against points and other rectangles.
 */
#pragma once
#include "core/math/vec.h"

namespace Tolvaran {

struct Rect {
  float x = 0, y = 0, width = 0, height = 0;

  bool operator==(const Rect&) const = default;
  float right() const { return x + width; }
  float bottom() const { return y + height; }
  Vec2 center() const { return {x + width / 2, y + height / 2}; }
  // The right and bottom edges don't belong to it, so neighbours never share a point.
  bool contains(Vec2 p) const { return p.x >= x && p.x < right() && p.y >= y && p.y < bottom(); }
  bool overlaps(const Rect& o) const { return o.x < right() && x < o.right() && o.y < bottom() && y < o.bottom(); }
};

}  // namespace Tolvaran
