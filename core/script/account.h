#pragma once
#include <algorithm>

namespace Tolvaran {

// What the scripts of one mod have taken of the player's time, whoever calls them: things, events, windows, saves. Many
// small delays add up here. A mod that is beyond ten times what the game itself computes, and these seconds, rests
// until the game has caught up: none of its scripts is called, and those of others are as before.
class ScriptAccount {
 public:
  static inline double mostSeconds = 30;

  void add(double seconds) { held_ = held() + seconds, seen_ = forgiven_; }
  bool rests() {
    isResting_ = held() > (isResting_ ? Rested : 1) * mostSeconds;
    anyRests_ = anyRests_ || isResting_;
    return isResting_;
  }
  void wake() { held_ = std::min(held(), Rested * mostSeconds), seen_ = forgiven_; }

  static void forgive(double seconds) { forgiven_ = forgiven_ + seconds; }  // all of them
  static bool mayAnyRest() { return anyRests_; }

 private:
  static constexpr double Rested = 0.9;  // with all of its seconds, each of its calls would go beyond once more
  double held() const { return std::max(0., held_ - (forgiven_ - seen_)); }
  static inline volatile double forgiven_ = 0;
  static inline bool anyRests_ = false;  // since the program began
  double held_ = 0, seen_ = forgiven_;
  bool isResting_ = false;
};

}  // namespace Tolvaran
