#pragma once
// A curve from p0 to p3 with a handle at each end, each relative to its end.
#include "core/math/vec.h"
#include "core/object/marks.h"

namespace Tolvaran {

class Bezier : public Object {
  GAME_CLASS(Bezier)
 public:
  Bezier() = default;
  Bezier(Vec3 start, Vec3 startHandle, Vec3 endHandle, Vec3 end) : p0(start), p1(startHandle), p2(endHandle), p3(end) {}

  Vec3 GetPointAtTime(float t) const {
    Vec3 linear = p1 * 3;
    Vec3 square = (p3 + p2 - p0 - p1) * 3 - linear;
    Vec3 cubic = p3 - p0 - linear - square;
    return p0 + cubic * (t * t * t) + square * (t * t) + linear * t;
  }

  Vec3 p0, p1, p2, p3;
};

}  // namespace Tolvaran
