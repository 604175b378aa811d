#pragma once
#include "core/math/color.h"
#include "engine/draw/affine.h"

namespace Tolvaran::Engine {

// What a camera sees of the map plane: x to the right, y up.
struct CameraView {
  Vec2 center;
  float size = 10;  // half of the height that is seen
  int width = 1280, height = 720;
  Color background{0, 0, 0, 1};
  bool clears = true;  // otherwise it is drawn over what is there

  float pixelsPerUnit() const { return float(height) / (2 * size); }
  // Pixels count from the top left.
  Affine toPixels() const {
    float scale = pixelsPerUnit();
    return {{scale, 0}, {0, -scale}, {float(width) / 2 - center.x * scale, float(height) / 2 + center.y * scale}};
  }
  Rect seen() const {
    float halfWidth = size * float(width) / float(height);
    return {center.x - halfWidth, center.y - size, 2 * halfWidth, 2 * size};
  }
};

}  // namespace Tolvaran::Engine
