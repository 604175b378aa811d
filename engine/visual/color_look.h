#pragma once
#include "engine/visual/drawable.h"

namespace Tolvaran::Engine {

// A mood of colour over the whole map, under marks and windows.
class ColorLook : public Drawable {
  GAME_CLASS(ColorLook)
 public:
  Color tint{1, 1, 1, 1};  // multiplies the picture; parts up to 2 brighten it
  Color haze{0, 0, 0, 0};  // lies over it

  HIDDEN void draw(DrawQueue& queue) override;

 private:
  Ref<Texture> factor_;
};

}  // namespace Tolvaran::Engine
