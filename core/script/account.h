#pragma once
#include <algorithm>

#include "core/script/held_memory.h"

namespace Tolvaran {

// What the scripts of one mod have taken of the player's time, whoever calls them: things, events, windows, saves. Many
// small delays add up here. A mod that is beyond ten times what the game itself computes, and these seconds, rests
// until the game has caught up: none of its scripts is called, and those of others are as before. Likewise it rests as
// long as it holds more than so much memory, wherever that is kept; of a machine that is full, more than a small part.
class ScriptAccount {
 public:
  static inline double mostSeconds = 30;
  static inline size_t mostBytes = size_t(2) << 30;

  ScriptAccount() = default;
  ScriptAccount(const ScriptAccount&) = delete;
  ~ScriptAccount() { HeldMemory::forget(this); }

  void add(double seconds) { held_ = held() + seconds, seen_ = forgiven_; }
  size_t hold(const void* place, size_t size) {  // gives how much it is in all
    HeldMemory::add(this, place, size);
    const size_t bytes = HeldMemory::bytesOf(this);
    if (bytes > mostNow()) isFull_ = anyRests_ = true;
    return bytes;
  }
  bool rests() {
    isResting_ = held() > (isResting_ ? Rested : 1) * mostSeconds;
    anyRests_ = anyRests_ || isResting_;
    return isResting_ || isFull();
  }
  bool isFull() {
    isFull_ = isFull_ && double(HeldMemory::bytesOf(this)) > Rested * double(mostNow());
    return isFull_;
  }
  void wake() { held_ = std::min(held(), Rested * mostSeconds), seen_ = forgiven_; }

  static void forgive(double seconds) { forgiven_ = forgiven_ + seconds; }  // all of them
  static bool mayAnyRest() { return anyRests_; }

 private:
  static constexpr double Rested = 0.9;  // with all of its seconds, each of its calls would go beyond once more
  static size_t mostNow();
  double held() const { return std::max(0., held_ - (forgiven_ - seen_)); }
  static inline volatile double forgiven_ = 0;
  static inline bool anyRests_ = false;  // since the program began
  double held_ = 0, seen_ = forgiven_;
  bool isResting_ = false, isFull_ = false;
};

}  // namespace Tolvaran
