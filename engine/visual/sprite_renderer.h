#pragma once
#include "engine/visual/drawable.h"

namespace Tolvaran::Engine {

class SpriteRenderer : public Drawable {
  GAME_CLASS(SpriteRenderer)
 public:
  HIDDEN Ref<Sprite> sprite;
  Color32 color{255, 255, 255, 255};  // reaches the shader byte for byte: the game packs its own data into it
  HIDDEN Color32 extra{0, 0, 0, 0};
  bool flipX = false, flipY = false;

  HIDDEN void draw(DrawQueue& queue) override;
};

}  // namespace Tolvaran::Engine
