#include "view/map/ling_mist.h"

#include "engine/draw/shader.h"
#include "map/ling_map_data.h"
#include "map/map.h"

namespace Tolvaran {

using namespace Engine;

constexpr float Full = 300;                    // ling
constexpr Color Glow{0.45f, 0.95f, 1, 0.24f};  // of a cell that has it all

void LingMist::show(Map& map) {
  if (!glow_ || glow_->width() != map.Size) glow_ = make<Texture>(map.Size, map.Size);
  for (int key : map.Ling->GetAllLing()) {
    const float share = map.IsInLight(key) ? std::clamp(map.GetLing(key) / Full, 0.f, 1.f) : 0;
    glow_->setPixel(key % map.Size, key / map.Size, Glow.withAlpha(Glow.a * share));
  }
  glow_->apply();
}

void LingMist::draw(DrawQueue& queue) const {
  if (!glow_) return;
  auto side = float(glow_->width());
  queue.add(Paint{Shader::find("Sprite"), glow_}, Rect{0, 0, side, side}, {SortingLayer::PlantLow, -9});
}

}  // namespace Tolvaran
