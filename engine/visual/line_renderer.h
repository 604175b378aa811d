#pragma once
#include "engine/visual/drawable.h"

namespace Tolvaran::Engine {

// A line through points of the world: paths, targets, links.
class LineRenderer : public Drawable {
  GAME_CLASS(LineRenderer)
 public:
  HIDDEN std::vector<Vec3> points;
  float startWidth = 0.1f, endWidth = 0.1f;
  Color startColor{1, 1, 1, 1}, endColor{1, 1, 1, 1};

  HIDDEN void draw(DrawQueue& queue) override;
};

}  // namespace Tolvaran::Engine
