#pragma once
#include "view/map/map_sprites.h"

namespace Tolvaran {

class Thing;

// A coloured disc that grows over the cells that the element of a thing reaches. It is seen as long as it is held.
class ElementAreaShow : public Object {
  GAME_CLASS(ElementAreaShow)
 public:
  void Show(Thing* t);
  void Show(float r, Color c);
  void MoveTo(Vec3 pos);

 private:
  Ref<MapSprite> spr = make<MapSprite>();
};

}  // namespace Tolvaran
