#pragma once

#include "game/game_time.h"

namespace Tolvaran {

// What somebody gains in a day, as it has been of late. The longer ago it was, the less it counts; after a long pause
// it tells nothing of the days to come, and is forgotten.
class RecentGain {
 public:
  void add(float value, float now) {
    if (!isFresh(now)) {
      begun_ = now;
      sum_ = 0;
    }
    sum_ = sum_ * leftAfter(now - latest_) + value;
    latest_ = now;
  }

  // 0: too little was seen of it
  float daily(float now) const {
    if (!isFresh(now) || now - begun_ < DaySeconds) return 0;
    return sum_ * leftAfter(now - latest_) / (1 - leftAfter(now - begun_)) * DaySeconds / Memory;
  }

 private:
  static constexpr float Memory = 3 * DaySeconds;
  static float leftAfter(float seconds) { return std::exp(-seconds / Memory); }
  bool isFresh(float now) const { return now >= latest_ && now - latest_ < Memory; }

  float begun_ = 0, latest_ = -Memory;
  float sum_ = 0;
};

}  // namespace Tolvaran
