#pragma once
#include "engine/draw/texture.h"

namespace Tolvaran::Engine {

// Paints on a texture whose pixels are readable. Places count in pixels from the lowest left corner.
struct Brush {
  Color32 color{0, 0, 0, 255};
  float radius = 4;

  void stroke(Texture& texture, Vec2 from, Vec2 to) const;  // with round ends and a soft edge
};

}  // namespace Tolvaran::Engine
