#pragma once
// Pictures and colours on cells that show what the player is about to do there. They go with their holder.
#include "engine/visual/tile_layer_renderer.h"
#include "view/map/map_sprites.h"

namespace Tolvaran {

enum class g_emTileMapType;

class MapMarks {
 public:
  static constexpr Color Good{0, 1, 0, 0.8f}, Bad{1, 0, 0, 1}, Workspace{1, 0.92f, 0.02f, 1};

  void add(int key, const Str& picture, Color color = {1, 1, 1, 1});  // fills most of the cell
  void addPicture(Vec2 place, const Str& picture, float scale, Vec2 offset, bool flip, Color color = {1, 1, 1, 1});
  void addIcon(int key, const Str& icon);
  void addTile(int key, g_emTileMapType like, int id, Color color);  // as that layer of the map would show it
  void tint(int key, Color color, bool workspace = false);
  void frame(int corner, int opposite);
  void clear();

 private:
  std::vector<Ref<MapSprite>> marks_;
  std::vector<int> tinted_, withIcon_;
  std::unordered_map<g_emTileMapType, Engine::Handle<Engine::TileLayerRenderer>> tiles_;
  bool framed_ = false;
};

}  // namespace Tolvaran
