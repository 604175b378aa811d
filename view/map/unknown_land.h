#pragma once
#include "engine/draw/draw_queue.h"

namespace Tolvaran {

// Scrolls of cloud over land that nobody has seen yet, so that it can be told from the end of the map.
class UnknownLand {
 public:
  void cover(const std::vector<uint8_t>& fog, int size);  // all cells; empty: everything is known
  void draw(Engine::DrawQueue& queue) const;

 private:
  std::vector<Vec2> clouds_;
};

}  // namespace Tolvaran
