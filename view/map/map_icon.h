#pragma once
#include "view/map/map_sprites.h"

namespace Tolvaran {

// The sign of an order on a pale plate, so that it is read on any ground. It pops up, and is seen while it is held.
class MapIcon : public Object {
 public:
  MapIcon(const Str& path, float scale, float height, bool pops = true);
  void moveTo(Vec2 place);
  void setAlpha(float v) { plate_->color.a = sign_->color.a = uint8_t(v * 255); }
  void setOutlined(bool v) { plate_->color = Color32{255, 255, uint8_t(v ? 96 : 255), plate_->color.a}; }
  void setVisible(bool v) { plate_->visible = sign_->visible = v; }

 private:
  Ref<MapSprite> plate_ = make<MapSprite>(), sign_ = make<MapSprite>();
};

}  // namespace Tolvaran
