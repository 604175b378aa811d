#pragma once
#include "engine/visual/sprite_renderer.h"
#include "engine/visual/tile_layer_renderer.h"

namespace Tolvaran {

// Three bands of colour on a layer of tiles.
class meshmake : public Engine::Component {
  GAME_CLASS(meshmake)
 public:
  Engine::Handle<Engine::TileLayerRenderer> map;

 protected:
  void onFirstFrame() override;
};

// Keeps some tiles, the mask of a building and an item in one colour, which can be changed meanwhile.
class StuffColorTest : public Engine::Component {
  GAME_CLASS(StuffColorTest)
 public:
  bool AutoApply = true;
  Color color{0.4f, 0.7f, 1, 1};
  Engine::Handle<Engine::SpriteRenderer> building, item;
  Engine::Handle<Engine::TileLayerRenderer> map;
  HIDDEN std::vector<Engine::Handle<Engine::SpriteRenderer>> lisSpr;  // copies of the building

  void New();

 protected:
  void onFrame() override;
};

}  // namespace Tolvaran
