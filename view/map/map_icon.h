#pragma once
#include "view/map/map_sprites.h"

namespace Tolvaran {

// The sign of an order on a pale plate, so that it is read on any ground. It pops up, and is seen while it is held.
class MapIcon : public Object {
 public:
  MapIcon(const Str& path, float scale, float height);
  void moveTo(Vec2 place);

 private:
  Ref<MapSprite> plate_ = make<MapSprite>(), sign_ = make<MapSprite>();
};

}  // namespace Tolvaran
