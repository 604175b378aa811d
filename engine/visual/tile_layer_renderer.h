#pragma once
#include "engine/tiles/tile_layer.h"
#include "engine/visual/drawable.h"

namespace Tolvaran::Engine {

// Shows a layer of tiles with its lower left corner at the object's place.
class TileLayerRenderer : public Drawable {
  GAME_CLASS(TileLayerRenderer)
 public:
  HIDDEN Ref<TileLayer> tiles = make<TileLayer>();

  Vec2 toLocal(Vec3 world) const { return object()->place().inverse().point(world).xy(); }
  HIDDEN void draw(DrawQueue& queue) override {
    tiles->origin = object()->position().xy();
    tiles->draw(queue);
  }
};

}  // namespace Tolvaran::Engine
