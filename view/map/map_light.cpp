/*
 * Mixes tints into one small texture, made with the first light, which is then stretched over the
 * whole map.
 */
#include "view/map/map_light.h"

#include "engine/draw/shader.h"

namespace Tolvaran {

using namespace Engine;

void MapLight::AddLight(float x, float y, float r, Color color) {
  constexpr int Last = LIGHT_TEX_WIDTH - 1;
  const int unit = get_UnitPerPixel();
  const float reach = 1.5f * r, middle = unit > 2 ? float(unit) / 2 : 0;
  // Maps narrower than 32 cells have no whole cell per pixel and get no light.
  if (unit < 1 || !(reach > 0)) return;
  if (!lighttex) {
    lighttex = make<Texture>(LIGHT_TEX_WIDTH, LIGHT_TEX_WIDTH, Color32{255, 255, 255, 0});
    lighttex->setFilter(Filter::Nearest);
  }
  // Clamped while still a float, since converting a float beyond the range of int is undefined.
  auto pixel = [unit](float at) { return int(std::fmax(std::fmin(std::floor(at / float(unit)), Last), 0)); };
  for (int k = pixel(y - reach); k <= pixel(y + reach); ++k)
    for (int i = pixel(x - reach); i <= pixel(x + reach); ++i) {
      const Vec2 away = Vec2{middle + float(unit * i), middle + float(unit * k)} - Vec2{x, y};
      // Squared distance, so with r = 4 the reach is 6, and a pixel 3 away gets 9 / 36 = a quarter
      // of the alpha.
      const float share = away.dot(away) / (reach * reach);
      if (!(share <= 1)) continue;
      const Color light = color.withAlpha(color.a * share), before = lighttex->pixel(i, k);
      // An untouched pixel takes the light as it is; blending would let the white of the blank
      // texture in.
      lighttex->setPixel(i, k,
                         before.a == 0 ? light : lerp(before, light, light.a).withAlpha(std::max(before.a, light.a)));
    }
  lighttex->apply();
}

void MapLight::draw(DrawQueue& queue) const {
  if (!lighttex) return;
  const auto side = float(size_);
  queue.add(Paint{Shader::find("Sprite"), lighttex}, Rect{0, 0, side, side}, {SortingLayer::Light, 0});
}

}  // namespace Tolvaran

#include "view/map/map_light.inc"
