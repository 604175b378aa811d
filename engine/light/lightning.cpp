/*
 * Builds a jagged line by halving its pieces over and over and pushing each new middle aside by an
 * amount scattered from the seed.
 */
#include "engine/light/lightning.h"

namespace Tolvaran::Engine {
namespace {

// From 0 to 1, always the same for the same numbers.
float scattered(uint32_t i, uint32_t salt) {
  uint32_t h = (i + 1) * 2654435761u ^ salt * 2246822519u;
  h = (h ^ (h >> 15)) * 2246822519u;
  return float((h ^ (h >> 13)) & 0xffffff) / float(0x1000000);
}

}  // namespace

std::vector<Vec2> boltFrom(Vec2 start, Vec2 end, float chaos, uint32_t seed) {
  std::vector<Vec2> points{start, end};
  // Points grow from 2 over 3, 5, 9 and 17 to 33, in five rounds. With distance 10 and chaos 0.2
  // the first middle moves at most 1 aside, the next ones 0.5.
  for (float stray = distance(start, end) * chaos; points.size() < 33; stray /= 2) {
    std::vector<Vec2> finer;
    for (size_t i = 0; i + 1 < points.size(); i++) {
      Vec2 along = (points[i + 1] - points[i]).normalized();
      float aside = (scattered(uint32_t(points.size() * 64 + i), seed) - 0.5f) * stray;
      finer.push_back(points[i]);
      finer.push_back(lerp(points[i], points[i + 1], 0.5f) + Vec2{-along.y, along.x} * aside);
    }
    finer.push_back(end);
    points = std::move(finer);
  }
  return points;
}

}  // namespace Tolvaran::Engine
