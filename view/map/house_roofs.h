#pragma once
#include "engine/tiles/tile_layer.h"

namespace Tolvaran {

// Whole roofs over the houses, as they are seen from afar. Near the ground houses are open, and so is at any height the
// one under the pointer. The strips of roof on top of the walls are tiles of the map; these pictures lie over them.
class HouseRoofs {
 public:
  void Init(int size);
  // `walls`: the layer with the roofs of the walls. `open`: the room under the pointer, or 0
  void draw(Engine::DrawQueue& queue, const Engine::TileLayer& walls, int open);
  float over(Vec2 at) const;  // how much a roof hides what glows there: from 0 to 1

 private:
  void lay(const Engine::TileLayer& walls, int open);

  Ref<Engine::TileLayer> tiles_;
  float whole_ = 0;          // 0: none is shown
  int wait_ = 0, open_ = 0;  // frames until they are laid anew; the room that is left open
};

}  // namespace Tolvaran
