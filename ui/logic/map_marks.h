#pragma once
// Pictures on cells that show what the player is about to do there.
#include "view/map/map_sprites.h"

namespace Tolvaran {

class MapMarks {
 public:
  void add(int key, const Str& picture);  // fills most of the cell
  void addPicture(Vec2 place, const Str& picture, float scale, Vec2 offset, bool flip);
  void clear() { marks_.clear(); }

 private:
  std::vector<Ref<MapSprite>> marks_;
};

}  // namespace Tolvaran
