#pragma once
#include "engine/app/time.h"

namespace Tolvaran {

// Calls for something at a pace of real time.
struct Cadence {
  float seconds;
  double next = 0;
  bool due() {
    if (Engine::Time::real() < next) return false;
    next = Engine::Time::real() + seconds;
    return true;
  }
  void hurry() { next = 0; }
};

}  // namespace Tolvaran
