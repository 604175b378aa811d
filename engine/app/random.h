#pragma once
#include <random>

#include "core/math/vec.h"

namespace Tolvaran::Engine {

// Chance for what is only seen or heard. The game's own streams stand apart from it, so that a seed gives the same
// world.
class Random {
 public:
  static void seed(uint32_t seed) { source_.seed(seed); }
  static float value() { return source_() / 4294967808.f; }  // 0 to below 1
  static float range(float from, float to) { return from + (to - from) * value(); }
  static int range(int from, int end) {  // never gives the end
    if (end == from) return from;
    int64_t span = int64_t(end) - from;
    return from + int64_t(double(source_()) / 4294967296.0 * span);
  }
  static Vec2 inCircle();

 private:
  static inline std::mt19937 source_;
};

inline Vec2 Random::inCircle() {
  for (;;)
    if (Vec2 point{range(-1.f, 1.f), range(-1.f, 1.f)}; point.length() <= 1) return point;
}

}  // namespace Tolvaran::Engine
