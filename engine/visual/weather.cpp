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
};

void Weather::onAnimate() {
  time_ += Time::delta();
  drift_ += wind * Time::delta();
}

void Weather::draw(DrawQueue& queue) {
  draw(queue, {"effect/rain", 500, 22, 0, 1, 1}, rain);
  draw(queue, {"effect/snow", 350, 2.5f, 0.5f, 1, 0.6f}, snow);
  draw(queue, {"effect/hail", 250, 26, 0, 0.5f, 0.6f}, hail);
  draw(queue, {"effect/sand", 300, 0.8f, 0.3f, 3, 1}, sand);
}

// Each piece belongs to a place on the map, repeated often enough to fill the view, and so stays behind when the camera
// moves on.
void Weather::draw(DrawQueue& queue, const Kind& kind, float amount) const {
  Sprite* sprite = amount > 0 ? Pictures::find(kind.picture) : nullptr;
  if (!sprite) return;
  Rect seen = queue.view().seen();
  float width = seen.width + 2, height = seen.height + 2;
  auto within = [](float value, float length) { return value - std::floor(value / length) * length; };
  float tilt = std::atan2(drift_ == 0 ? 0 : wind * kind.windShare, kind.speed);
  Affine shape = Affine::turn(tilt) * Affine::scale(kind.size, kind.size);
  SpriteDraw piece{.sprite = sprite, .order = drawOrder(), .color = {255, 255, 255, 160}};
  int count = int(kind.count * std::min(amount, 1.f) * std::min(width * height / 800, 1.f));  // near, it is no denser
  for (int i = 0; i < count; ++i) {
    float a = within(i * 0.618034f, 1), b = within(i * 0.754878f, 1);
    float pace = 0.8f + 0.4f * within(i * 0.569840f, 1);
    float x = a * width + drift_ * kind.windShare + kind.sway * std::sin(time_ * pace + i);
    float y = b * height - time_ * kind.speed * pace;
    shape.origin = {seen.x - 1 + within(x - seen.x, width), seen.y - 1 + within(y - seen.y, height)};
    if (sheltered && sheltered(shape.origin)) continue;
    piece.place = shape;
    queue.add(piece);
  }
}

}  // namespace Tolvaran::Engine
#include "engine/visual/weather.inc"
