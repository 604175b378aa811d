#pragma once
#include "core/math/vec.h"

namespace Tolvaran::Engine {

struct Quat {
  float x = 0, y = 0, z = 0, w = 1;

  bool operator==(const Quat&) const = default;
  Quat operator*(Quat o) const {
    return {w * o.x + x * o.w + y * o.z - z * o.y, w * o.y - x * o.z + y * o.w + z * o.x,
            w * o.z + x * o.y - y * o.x + z * o.w, w * o.w - x * o.x - y * o.y - z * o.z};
  }
  Vec3 operator*(Vec3 v) const {
    Vec3 axis{x, y, z}, t = axis.cross(v) * 2;
    return v + t * w + axis.cross(t);
  }
  Quat inverse() const { return {-x, -y, -z, w}; }

  // Degrees about each axis; the turn about z comes first, then x, then y.
  static Quat fromAngles(Vec3 degrees);
  Vec3 angles() const;
};

// Where the axes and the origin of an object's space lie in another one.
struct Placement {
  Vec3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, origin;

  static Placement from(Vec3 position, Quat rotation, Vec3 scale) {
    return {rotation * Vec3{scale.x, 0, 0}, rotation * Vec3{0, scale.y, 0}, rotation * Vec3{0, 0, scale.z}, position};
  }
  Vec3 direction(Vec3 v) const { return x * v.x + y * v.y + z * v.z; }
  Vec3 point(Vec3 p) const { return direction(p) + origin; }
  Placement operator*(const Placement& inner) const {
    return {direction(inner.x), direction(inner.y), direction(inner.z), point(inner.origin)};
  }
  Placement inverse() const;  // an axis without length maps everything to 0
};

}  // namespace Tolvaran::Engine
