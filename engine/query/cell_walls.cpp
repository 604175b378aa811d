#include "engine/query/cell_walls.h"

namespace Tolvaran::Engine {

// Walks from cell border to cell border.
std::optional<CellWalls::Hit> CellWalls::ray(Vec2 from, Vec2 direction, float length) const {
  direction = direction.normalized();
  if (direction == Vec2{}) return {};
  struct Axis {
    int cell, step;
    float next, width;  // distance along the ray to the next border, and between borders
  };
  auto axis = [](float start, float slope) -> Axis {
    int cell = int(std::floor(start));
    if (slope == 0) return {cell, 0, HUGE_VALF, HUGE_VALF};
    float border = slope > 0 ? cell + 1 : cell;
    return {cell, slope > 0 ? 1 : -1, (border - start) / slope, std::abs(1 / slope)};
  };
  Axis x = axis(from.x, direction.x), y = axis(from.y, direction.y);
  for (;;) {
    Axis& nearer = x.next < y.next ? x : y;
    float way = nearer.next;
    if (way > length) return {};
    nearer.cell += nearer.step;
    nearer.next += nearer.width;
    if (blocked(x.cell, y.cell)) return Hit{from + direction * way, way, x.cell, y.cell};
  }
}

}  // namespace Tolvaran::Engine
