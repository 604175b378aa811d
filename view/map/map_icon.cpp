/*
 * Builds a marker from two sprites that share layer, offset and place, the sign one order above
 * its plate. Both are fitted to a width in cells when made, and later moves go to both.
 */
#include "view/map/map_icon.h"

#include "engine/draw/pictures.h"
#include "engine/tween/tween.h"

namespace Tolvaran {

using namespace Engine;

constexpr float PlateWidth = 0.72f, SignWidth = 0.6f, PopsIn = 0.3f;

MapIcon::MapIcon(const Str& path, float scale, float height, bool pops) {
  plate_->sprite = Pictures::get("mark/plate");
  sign_->sprite = Pictures::get(path);
  sign_->order = 1;
  bool plain =
      path.sv().starts_with("icon/") && std::ranges::count(path.sv(), '/') == 1;  // drawn white, to be coloured
  if (plain) sign_->color = {74, 44, 36, 255};
  for (auto [part, width] : {std::pair{plate_, PlateWidth}, {sign_, SignWidth}}) {
    part->layer = SortingLayer::Marker;
    part->offset = {0, height};
    Vec2 size = part->sprite->size();
    // The longer side decides: a sign of 1.2 by 0.8 at scale 1 gets 0.6 / 1.2 = 0.5. The 0.01
    // keeps an empty picture from dividing by zero.
    float fitting = width * scale / std::max({size.x, size.y, 0.01f});
    part->scale = Vec2{fitting, fitting} / (pops ? 2 : 1);
    if (pops)
      Tween::value<float>(fitting / 2, fitting, PopsIn, [shown = part](float now) { shown->scale = {now, now}; });
  }
}

void MapIcon::moveTo(Vec2 place) {
  plate_->moveTo(place);
  sign_->moveTo(place);
}

}  // namespace Tolvaran
