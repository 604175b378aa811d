#pragma once
#include <chrono>

#include "core/script/limits.h"
#include "core/state/puts_back.h"

namespace Tolvaran {

// Scripts are asked what a save is to keep for them, and the player waits meanwhile. Once they have taken as long as
// two that never end, the save holds what the others gave before. One of these lives while one of them is asked.
class KeepingTime : PutsBack {
 public:
  // Not in a save that the game makes because it is stuck: any script may be the reason.
  static inline bool asksScripts = true;

  static void begin() { taken_ = 0; }  // with each save
  static bool isOver() { return !asksScripts || taken_ >= most(); }

  KeepingTime() : before_(taken_), began_(now()) { stand(); }
  ~KeepingTime() override { taken_ = before_ + now() - began_; }
  // For whoever asks several: whether it is over by now
  auto clock() const {
    return [end = began_ + most() - before_] { return now() >= end; };
  }

 private:
  static double most() { return 2 * ScriptLimits::mostSeconds; }
  static double now() {  // a script can also wait for something, and compute nothing
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
  }
  static inline double taken_ = 0;
  const double before_, began_;
};

}  // namespace Tolvaran
