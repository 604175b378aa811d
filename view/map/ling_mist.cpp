#include "view/map/ling_mist.h"

#include "engine/draw/shader.h"
#include "map/ling_map_data.h"
#include "map/map.h"

namespace Tolvaran {

using namespace Engine;

constexpr float Rich = 1.5f, Richest = 6;  // times what there is elsewhere on the map
constexpr Color Glow{0.45f, 0.95f, 1, 0.24f};

void LingMist::show(Map& map) {
  if (!glow_ || glow_->width() != map.Size) glow_ = make<Texture>(map.Size, map.Size);
  const List<int> cells = map.Ling->GetAllLing();
  double sum = 0;
  for (int key : cells) sum += map.GetLing(key);
  const float usual = std::max(float(sum / std::max(cells.Count(), 1)), 1.f);
  for (int key : cells) {
    float ling = map.IsInLight(key) ? map.GetLing(key) / usual : 0;
    float share = std::clamp((ling - Rich) / (Richest - Rich), 0.f, 1.f);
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
