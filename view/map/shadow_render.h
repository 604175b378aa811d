#pragma once
// The shadows of walls, rocks and rooms, which turn with the sun. Other things have theirs in their pictures.
#include "engine/tiles/tile_layer.h"

namespace Tolvaran {

class ShadowRender : public Object {
 public:
  explicit ShadowRender(int size);

  // A cell shows the shadow of the highest of its casters.
  void AddGridShadow(int key, int id, float h);
  void RemoveGridShadow(int key, int id);
  void setSun(float hour, float strength);  // strength: 0 to 1
  Engine::TileLayer* tiles() const { return tiles_; }

 private:
  void UpdateShadow(int key);

  Ref<Engine::TileLayer> tiles_;
  std::unordered_map<int, std::vector<std::pair<int, float>>> m_ShadowDatas;
};

}  // namespace Tolvaran
