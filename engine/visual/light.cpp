/*
 * At each draw, turns the enabled lights that reach into view into lamps and hands them to the
 * light map.
 */
#include "engine/visual/light.h"

#include "engine/app/time.h"

namespace Tolvaran::Engine {

void Light::onEnable() { all_.push_back(this); }
void Light::onDisable() { std::erase(all_, this); }

// In steps: the light is drawn anew at each.
static float unrest(Vec2 at) {
  // Cut to twelfths of a second: 1.30 becomes 1.25, and the value holds until the next step.
  double t = std::floor(Time::real() * 12) / 12;
  // Stays between 0 and 1, so a flicker of 0.4 leaves at least 0.6 of the strength.
  return float(0.5 + 0.3 * std::sin(t * 9.7 + at.x * 3) + 0.2 * std::sin(t * 23.3 + at.y * 5));
}

void LightRenderer::draw(DrawQueue& queue) {
  std::vector<Lamp> lamps;
  Rect seen = queue.view().seen();
  for (auto light : Light::all_) {
    Vec2 at = light->object()->position().xy();
    float r = light->radius;
    if (!showsLamps || at.x + r < seen.x || at.y + r < seen.y || at.x - r > seen.right() || at.y - r > seen.bottom())
      continue;
    float strength = light->strength * (light->flicker > 0 ? 1 - light->flicker * unrest(at) : 1);
    lamps.push_back({at, r, light->color, strength, light->indoors, light->adds});
  }
  map.setLamps(std::move(lamps));
  map.draw(queue);
}

}  // namespace Tolvaran::Engine
#include "engine/visual/light.inc"
