#pragma once
#include "engine/draw/draw_queue.h"

namespace Tolvaran {

// Tints of the land in coarse squares. Only scripts lay them.
class MapLight : public Object {
  GAME_CLASS(MapLight)
 public:
  static constexpr int LIGHT_TEX_WIDTH = 32;

  MapLight() = default;
  HIDDEN explicit MapLight(int mapSize) : size_(mapSize) {}
  int get_MapSize() const { return size_; }
  int get_UnitPerPixel() const { return size_ / LIGHT_TEX_WIDTH; }

  // Clear in its middle, of the full colour at its rim
  void AddLight(float x, float y, float r, Color color);
  void RemoveLight(float /*x*/, float /*y*/, float /*r*/, Color) {}  // what was added has mixed with the rest

  HIDDEN void draw(Engine::DrawQueue& queue) const;
  HIDDEN Ref<Engine::Texture> lighttex;  // from the first light on

 private:
  int size_ = 0;
};

}  // namespace Tolvaran
