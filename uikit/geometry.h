/*
 * Plain values for positions and rectangles, without a check that widths and heights are positive.
 */
#pragma once

namespace Tolvaran::UI {

// Units of the interface: 1,440 across the screen, origin at the top left, y downwards.
struct Point {
  float x = 0, y = 0;
  Point operator+(Point o) const { return {x + o.x, y + o.y}; }
  Point operator-(Point o) const { return {x - o.x, y - o.y}; }
  Point operator*(float f) const { return {x * f, y * f}; }
  bool operator==(const Point&) const = default;
};

struct Rect {
  float x = 0, y = 0, w = 0, h = 0;
  float right() const { return x + w; }
  float bottom() const { return y + h; }
  // The right and bottom edges lie outside, so a point on a shared edge belongs to one neighbour.
  bool contains(Point p) const { return p.x >= x && p.y >= y && p.x < right() && p.y < bottom(); }
  bool overlaps(const Rect& o) const { return x < o.right() && o.x < right() && y < o.bottom() && o.y < bottom(); }
  Rect inset(float d) const { return {x + d, y + d, w - 2 * d, h - 2 * d}; }
  // Without an overlap the size is 0, not negative: x 0, w 10 clipped to x 20, w 5 gives w 0.
  Rect clippedTo(const Rect& o) const {
    float l = std::max(x, o.x), t = std::max(y, o.y);
    return {l, t, std::max(0.f, std::min(right(), o.right()) - l), std::max(0.f, std::min(bottom(), o.bottom()) - t)};
  }
  bool operator==(const Rect&) const = default;
};

}  // namespace Tolvaran::UI
