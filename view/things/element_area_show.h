#pragma once
#include "view/map/map_sprites.h"

namespace Tolvaran {

class Thing;
class ThingDef;

// A coloured disc that grows over the cells that the element of a thing reaches. It is seen as long as it is held.
class ElementAreaShow : public Object {
  GAME_CLASS(ElementAreaShow)
 public:
  void Show(Thing* t);
  void Show(float r, Color c);
  void MoveTo(Vec3 pos);
  ~ElementAreaShow() override { spr->visible = false; }  // though it may still grow

  // Under a building that is only planned. It is made when it is first shown, if there is an element, and moves then.
  HIDDEN static void placeUnder(int key, const ThingDef& def, const ThingDef* material, Ref<ElementAreaShow>& area);

 private:
  Ref<MapSprite> spr = make<MapSprite>();
};

}  // namespace Tolvaran
