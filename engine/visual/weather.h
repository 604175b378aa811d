#pragma once
#include "engine/visual/drawable.h"

namespace Tolvaran::Engine {

// What falls over the picture. Each kind goes from 0, nothing, to 1, dense.
class Weather : public Drawable {
  GAME_CLASS(Weather)
 public:
  float rain = 0, snow = 0, hail = 0, sand = 0, petals = 0, fire = 0, miasma = 0;
  float wind = 0;                              // cells in a second, to the right
  HIDDEN std::function<bool(Vec2)> sheltered;  // nothing falls there

  HIDDEN void draw(DrawQueue& queue) override;

 protected:
  void onAnimate() override;

 private:
  struct Kind;
  void draw(DrawQueue& queue, const Kind& kind, float amount) const;
  float time_ = 0, drift_ = 0;
};

}  // namespace Tolvaran::Engine
