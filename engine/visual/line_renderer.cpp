/*
 * Draws the points as one flat line, sorted by the first one's z; fewer than two draw nothing.
 */
#include "engine/visual/line_renderer.h"

namespace Tolvaran::Engine {

void LineRenderer::draw(DrawQueue& queue) {
  if (points.size() < 2) return;
  std::vector<Vec2> flat;
  for (Vec3 point : points) flat.push_back(point.xy());
  queue.line(flat, startWidth, endWidth, startColor, endColor, {sortingLayer, order, points[0].z});
}

}  // namespace Tolvaran::Engine
#include "engine/visual/line_renderer.inc"
