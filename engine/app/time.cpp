#include "engine/app/time.h"

namespace Tolvaran::Engine {

void Time::beginFrame(double realSeconds) {
  realSeconds = std::clamp(realSeconds, 0.0, LongestFrame);
  constexpr float Fastest = 1000;  // scripts can ask for any speed, and the frame would never end
  double gameSeconds = realSeconds * (scale_ < Fastest ? scale_ : Fastest);
  realDelta_ = realSeconds;
  delta_ = gameSeconds;
  real_ += realSeconds;
  game_ += gameSeconds;
  owed_ += gameSeconds;
  inFixedStep_ = false;  // the last frame may have been left in one
  ++frame_;
}

bool Time::beginFixedStep() {
  // Step lengths are rounded to float: without the tolerance a second of 15 steps would be one short.
  constexpr double Rounding = 1e-5;
  if (!(owed_ >= fixedStep_ - Rounding)) return false;  // nor if one isn't a number
  owed_ -= fixedStep_;
  inFixedStep_ = true;
  return true;
}

void Time::reset() {
  scale_ = 1, fixedStep_ = 1 / 15.f, delta_ = realDelta_ = 0;
  real_ = game_ = sceneLoad_ = owed_ = 0;
  frame_ = 0;
  inFixedStep_ = false;
}

}  // namespace Tolvaran::Engine
