#pragma once
#include "core/math/rect.h"

namespace Tolvaran::Engine {

// A placement on a plane: where the two axes and the origin go.
struct Affine {
  Vec2 x{1, 0}, y{0, 1}, origin;

  static Affine move(Vec2 to) { return {{1, 0}, {0, 1}, to}; }
  static Affine scale(float sx, float sy) { return {{sx, 0}, {0, sy}, {}}; }
  static Affine turn(float radians) {
    float c = std::cos(radians), s = std::sin(radians);
    return {{c, s}, {-s, c}, {}};
  }

  Vec2 direction(Vec2 v) const { return x * v.x + y * v.y; }
  Vec2 operator*(Vec2 p) const { return direction(p) + origin; }
  // The right side is applied first.
  Affine operator*(const Affine& o) const { return {direction(o.x), direction(o.y), *this * o.origin}; }
  Affine inverse() const {
    float d = x.x * y.y - x.y * y.x;
    if (d == 0) return {{0, 0}, {0, 0}, {}};
    Affine r{{y.y / d, -x.y / d}, {-y.x / d, x.x / d}, {}};
    r.origin = -r.direction(origin);
    return r;
  }
  // Neither turned nor sheared.
  bool upright() const { return x.y == 0 && y.x == 0; }
};

}  // namespace Tolvaran::Engine
