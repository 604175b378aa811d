#include "engine/visual/light.h"

namespace Tolvaran::Engine {

void Light::onEnable() { all_.push_back(this); }
void Light::onDisable() { std::erase(all_, this); }

void LightRenderer::draw(DrawQueue& queue) {
  std::vector<Lamp> lamps;
  for (auto light : Light::all_)
    if (showsLamps) lamps.push_back({light->object()->position().xy(), light->radius, light->color, light->strength});
  map.setLamps(std::move(lamps));
  map.draw(queue);
}

}  // namespace Tolvaran::Engine
#include "engine/visual/light.inc"
