#pragma once
#include "engine/draw/sprite.h"
#include "engine/draw/texture.h"
#include "engine/figures/figure.h"

namespace Tolvaran {

class Npc;

// Somebody from head to foot, as on the map, for a window.
class FigurePicture {
 public:
  Engine::Sprite* draw(Npc& npc);  // the same sprite each time, painted anew
  Engine::Sprite* draw(Engine::Figure figure, bool isPerson = true);
  void turn(float steps) { turned_ += steps > 0 ? 90 : -90; }  // as a mouse wheel tells; seen when it is drawn next

 private:
  Ref<Engine::Texture> texture_;
  Ref<Engine::Sprite> sprite_;
  float turned_ = 0;  // degrees
};

}  // namespace Tolvaran
