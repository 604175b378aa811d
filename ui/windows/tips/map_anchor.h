#pragma once
#include "uikit/root.h"
#include "view/map/map_camera.h"
#include "view/map/places.h"

namespace Tolvaran {

class Thing;

// Of people their heads, also of those who fly.
Vec3 topOf(Thing* thing);

// Where a place of the map is seen, in whole units of the interface; nowhere without a camera.
inline std::optional<Vec2> onScreen(Vec3 place) {
  if (!MapCamera::Instance || !MapCamera::Instance->MainCamera) return {};
  Vec2 picture = toPicture(place);
  Vec2 at =
      UI::Root::instance()->fromScreen(MapCamera::Instance->MainCamera->worldToScreen({picture.x, picture.y, 0}).xy());
  return Vec2{std::round(at.x), std::round(at.y)};
}

// Of a cell of the map on the screen, in units of the interface
inline float cellHeight() { return UI::Root::instance()->get_height() / (2 * MapCamera::Instance->get_OSize()); }

}  // namespace Tolvaran
