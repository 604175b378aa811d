#pragma once
// The shadows of walls, rocks and rooms, which turn with the sun. Other things have theirs in their pictures.
#include "engine/tiles/tile_layer.h"

namespace Tolvaran {

class ShadowRender : public Object {
 public:
  explicit ShadowRender(int size);

  // A cell shows the shadow of the highest of its casters. Solid ones fill it, others only darken its middle.
  void AddGridShadow(int key, int id, float h, bool solid = true);
  void RemoveGridShadow(int key, int id);
  void setSun(float hour, float strength);  // strength: 0 to 1
  Engine::TileLayer* tiles() const { return tiles_; }

 private:
  void UpdateShadow(int key);

  Ref<Engine::TileLayer> tiles_;
  struct Caster {
    int id;
    float height;
    bool solid;
  };
  std::unordered_map<int, std::vector<Caster>> m_ShadowDatas;
};

}  // namespace Tolvaran
