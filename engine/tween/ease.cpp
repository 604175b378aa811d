/*
 * Turns a part of the time into a part of the way. The Out kinds mirror a way in, or the reverse
 * for bouncing, and the InOut kinds join two halves, so a change to one curve also changes those
 * built on it.
 */
#include "engine/tween/ease.h"

#include <numbers>

namespace Tolvaran::Engine {

// Four parabolas that meet at 1: the second has its lowest point, 0.75, at 1.5 / 2.75 and is back
// at 1 at 2 / 2.75.
static float bounce(float t) {
  constexpr float Strength = 7.5625f, Width = 2.75f;
  struct Hop {
    float end, middle, floor;
  };
  for (auto [end, middle, floor] : {Hop{1, 0, 0}, Hop{2, 1.5f, 0.75f}, Hop{2.5f, 2.25f, 0.9375f}})
    if (t < end / Width) return Strength * (t - middle / Width) * (t - middle / Width) + floor;
  t -= 2.625f / Width;
  return Strength * t * t + 0.984375f;
}

// Mirrors the way in: slow, fast, slow.
static float inOut(Ease in, float t) { return t < 0.5f ? eased(in, t * 2) / 2 : 1 - eased(in, (1 - t) * 2) / 2; }

float eased(Ease ease, float t) {
  constexpr float Overshoot = 1.70158f;
  switch (ease) {
    case Ease::Linear: return t;
    case Ease::InQuad: return t * t;
    case Ease::OutQuad: return 1 - eased(Ease::InQuad, 1 - t);
    case Ease::InOutQuad: return inOut(Ease::InQuad, t);
    case Ease::InCubic: return t * t * t;
    case Ease::OutCubic: return 1 - eased(Ease::InCubic, 1 - t);
    case Ease::InOutCubic: return inOut(Ease::InCubic, t);
    case Ease::InBack: return t * t * ((Overshoot + 1) * t - Overshoot);
    case Ease::OutBack: return 1 - eased(Ease::InBack, 1 - t);
    case Ease::InBounce: return 1 - bounce(1 - t);
    case Ease::OutBounce: return bounce(t);
    case Ease::OutElastic:
      // Keeps the end exact: the formula would give about 1.0005 at 1.
      if (t <= 0 || t >= 1) return t;
      return std::pow(2.f, -10 * t) * std::sin((t - 0.075f) * 2 * std::numbers::pi_v<float> / 0.3f) + 1;
  }
  return t;
}

}  // namespace Tolvaran::Engine
