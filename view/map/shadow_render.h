#pragma once
// The shadows of walls, rocks and rooms, which turn with the sun. Other things have theirs in their pictures.
#include "engine/tiles/tile_layer.h"

namespace Tolvaran {

class ShadowRender : public Object {
  GAME_CLASS(ShadowRender)
 public:
  static constexpr int Rooms = 0;  // as a caster
  HIDDEN explicit ShadowRender(int size);

  // A cell shows one shadow, as wide as the widest of its casters and as dark as the highest. Solid ones fill the cell,
  // others only darken its middle.
  void AddGridShadow(int key, int id, float w, float h, bool solid = true);
  void RemoveGridShadow(int key, int id);
  void UpdateShadow(int key);
  HIDDEN void setSun(float hour, float strength);  // strength: 0 to 1
  HIDDEN Engine::TileLayer* tiles() const { return tiles_; }

 private:
  Ref<Engine::TileLayer> tiles_;
  struct Caster {
    int id;
    float width, height;
    bool solid;
  };
  std::unordered_map<int, std::vector<Caster>> m_ShadowDatas;
};

}  // namespace Tolvaran
