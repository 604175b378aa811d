/*
 * Turns the ling of each cell into the opacity of one pixel and lays that texture over the ground
 * as a single square. show() takes a new reading of the map; until it has run, or after hide(),
 * draw() adds nothing.
 */
#include "view/map/ling_mist.h"

#include "engine/draw/shader.h"
#include "engine/light/light_map.h"
#include "map/ling_map_data.h"
#include "map/map.h"

namespace Tolvaran {

using namespace Engine;

constexpr float Full = 300;                    // ling
constexpr Color Glow{0.45f, 0.75f, 1, 0.16f};  // of a cell that has it all

void LingMist::show(Map& map) {
  if (!glow_ || glow_->width() != map.Size) glow_ = make<Texture>(map.Size, map.Size);
  for (int key : map.Ling->GetAllLing()) {
    // Cells out of the light get 0. In the light 150 ling is a share of 0.5, an opacity of 0.08;
    // from 300 on it grows no further.
    const float share = map.IsInLight(key) ? std::clamp(map.GetLing(key) / Full, 0.f, 1.f) : 0;
    glow_->setPixel(key % map.Size, key / map.Size, Glow.withAlpha(Glow.a * share));
  }
  glow_->apply();
}

void LingMist::draw(DrawQueue& queue) const {
  if (!glow_) return;
  constexpr auto beyond = float(LightMap::apron);  // the land goes on there: it glows like the map's border
  const auto side = float(glow_->width());
  // Corners beyond the map get texture coordinates below 0 or above 1, where the border pixels are
  // to go on.
  auto corner = [&](float x, float y) { return Vertex{{x, y}, {x / side, y / side}}; };
  const Vertex corners[] = {corner(-beyond, -beyond), corner(side + beyond, -beyond),
                            corner(side + beyond, side + beyond), corner(-beyond, side + beyond)};
  constexpr uint32_t Triangles[] = {0, 1, 2, 0, 2, 3};
  queue.add(Paint{Shader::find("Sprite"), glow_}, corners, Triangles, {SortingLayer::PlantLow, -9});
}

}  // namespace Tolvaran
