#pragma once

#include "game/game_time.h"

namespace Tolvaran {

// What somebody gains in a day, as it has been of late. The longer ago it was, the less it counts.
class RecentGain {
 public:
  void add(float value, float now) {
    if (begun_ < 0 || now < latest_) {
      begun_ = now;
      sum_ = 0;
    }
    sum_ = sum_ * leftAfter(now - latest_) + value;
    latest_ = now;
  }

  // 0: too little was seen of it
  float daily(float now) const {
    if (begun_ < 0 || now - begun_ < DaySeconds) return 0;
    return sum_ * leftAfter(now - latest_) / (1 - leftAfter(now - begun_)) * DaySeconds / Memory;
  }

 private:
  static constexpr float Memory = 3 * DaySeconds;
  static float leftAfter(float seconds) { return std::exp(-seconds / Memory); }

  float begun_ = -1, latest_ = 0;
  float sum_ = 0;
};

}  // namespace Tolvaran
