#pragma once
#include "engine/draw/draw_queue.h"

namespace Tolvaran {

class Map;

// A faint glow on the ground where ling gathers, as far as the player sees.
class LingMist {
 public:
  void show(Map& map);
  void hide() { glow_ = nullptr; }
  void draw(Engine::DrawQueue& queue) const;

 private:
  Ref<Engine::Texture> glow_;  // a pixel for each cell
};

}  // namespace Tolvaran
