#pragma once
// Makes the map of a new game: paints the ground on a layer of its own, writes it into the map, and puts rocks, plants
// and animals on it. The same seed makes the same map.
#include "core/tasks/task.h"

namespace Tolvaran {

class Map;
class World;

class MapMaker : public Object {
  GAME_CLASS(MapMaker)
 public:
  GAMES_OWN Task<> Make(Str biomename, int w, int h, Ref<World> world, Ref<Map> map);
  void Destroy() {}
};

}  // namespace Tolvaran
