#include "engine/visual/weather.h"

#include "engine/app/time.h"
#include "engine/draw/pictures.h"

namespace Tolvaran::Engine {

struct Weather::Kind {
  const char* picture;
  int count;          // on a screen of the densest kind
  float speed, sway;  // cells in a second; cells to both sides
  float windShare;    // how much the wind carries it along
  float size;
  Color32 color{255, 255, 255, 160};
  bool tilts = true;  // with the wind
  uint8_t glow = 0;
};

void Weather::onAnimate() {
  time_ += Time::delta();
  drift_ += wind * Time::delta();
}

void Weather::draw(DrawQueue& queue) {
  draw(queue, {"effect/rain", 500, 22, 0, 1, 1}, rain);
  draw(queue, {"effect/snow", 350, 2.5f, 0.5f, 1, 0.6f}, snow);
  draw(queue, {"effect/hail", 250, 26, 0, 0.5f, 0.6f}, hail);
  draw(queue, {"effect/smoke2", 32, 0.1f, 1, 2, 7, {226, 176, 100, 165}, false}, sand);
  draw(queue, {"effect/sand", 300, 0.8f, 0.3f, 3, 1, {244, 214, 156, 190}, false}, sand);
  draw(queue, {"effect/petal", 330, 1.3f, 0.9f, 1, 0.3f, {255, 196, 214, 240}}, petals);
  draw(queue, {"effect/fire", 90, 9, 0.1f, 1, 0.5f, {255, 230, 200, 230}, true, 150}, fire);
  draw(queue, {"effect/smoke2", 30, 0.1f, 1.5f, 0.5f, 6, {140, 184, 70, 170}, false}, miasma);
}

// Each piece belongs to a place on the map, repeated often enough to fill the view, and so stays behind when the camera
// moves on.
void Weather::draw(DrawQueue& queue, const Kind& kind, float amount) const {
  Sprite* sprite = amount > 0 ? Pictures::find(kind.picture) : nullptr;
  if (!sprite) return;
  Rect seen = queue.view().seen();
  const float margin = std::max(kind.size * 0.7f, 1.f);
  float width = seen.width + 2 * margin, height = seen.height + 2 * margin;
  auto within = [](float value, float length) { return value - std::floor(value / length) * length; };
  float tilt = !kind.tilts ? 0 : std::atan2(drift_ == 0 ? 0 : wind * kind.windShare, kind.speed);
  Affine shape = Affine::turn(tilt) * Affine::scale(kind.size, kind.size);
  SpriteDraw piece{.sprite = sprite, .order = drawOrder(), .color = kind.color, .extra = {0, kind.glow, 0, 0}};
  int count = int(kind.count * std::min(amount, 1.f) * std::min(width * height / 800, 1.f));  // near, it is no denser
  for (int i = 0; i < count; ++i) {
    float a = within(i * 0.618034f, 1), b = within(i * 0.754878f, 1);

    const uint32_t lot = (uint32_t(i) ^ uint32_t(i) << 7) * 2246822519u;
    float pace = 0.7f + 0.6f * float((lot ^ lot >> 13) & 0xffff) / 0x10000;
    float x = a * width + drift_ * kind.windShare + kind.sway * std::sin(time_ * pace + i);
    float y = b * height - time_ * kind.speed * pace;
    shape.origin = {seen.x - margin + within(x - seen.x, width), seen.y - margin + within(y - seen.y, height)};
    if (sheltered && sheltered(shape.origin)) continue;
    piece.place = shape;
    queue.add(piece);
  }
}

}  // namespace Tolvaran::Engine
#include "engine/visual/weather.inc"
