/*
 * Turns angles in degrees into quaternions and back, and inverts a placement.
 */
#include "engine/scene/placement.h"

#include <numbers>

namespace Tolvaran::Engine {

constexpr float Degree = std::numbers::pi_v<float> / 180;

Quat Quat::fromAngles(Vec3 degrees) {
  Vec3 half = degrees * (Degree / 2);
  Quat aboutX{std::sin(half.x), 0, 0, std::cos(half.x)};
  Quat aboutY{0, std::sin(half.y), 0, std::cos(half.y)};
  Quat aboutZ{0, 0, std::sin(half.z), std::cos(half.z)};
  return aboutY * aboutX * aboutZ;
}

Vec3 Quat::angles() const {
  float sinX = 2 * (w * x - y * z);
  // Near 90 degrees about x, the turns about y and z share one axis, so y takes both: {90, 30, 10}
  // comes back as {90, 20, 0}.
  if (std::abs(sinX) > 0.99999f) return {std::copysign(90.f, sinX), 2 * std::atan2(y, w) / Degree, 0};
  return {std::asin(sinX) / Degree, std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y)) / Degree,
          std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z)) / Degree};
}

Placement Placement::inverse() const {
  // Also 0 when the three axes lie in one plane.
  float volume = x.dot(y.cross(z));
  float f = volume == 0 ? 0 : 1 / volume;
  Vec3 rowX = y.cross(z) * f, rowY = z.cross(x) * f, rowZ = x.cross(y) * f;
  Placement result{{rowX.x, rowY.x, rowZ.x}, {rowX.y, rowY.y, rowZ.y}, {rowX.z, rowY.z, rowZ.z}, {}};
  // Needs the axes set above, so that point() takes the old origin to 0.
  result.origin = -result.direction(origin);
  return result;
}

}  // namespace Tolvaran::Engine
