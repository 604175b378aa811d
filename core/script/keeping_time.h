#pragma once
#include <chrono>

#include "core/script/limits.h"
#include "core/state/puts_back.h"

namespace Tolvaran {

// Scripts are asked what a save is to keep for them, and get it back from there, and the player waits meanwhile. Once
// they have taken as long as a few that never end, the others' turn is over: the save holds what they gave before, and
// goes on holding what they haven't got back. The game's own scripts always have their turn: they are quick, and a save
// with what they gave before would be of two times. One of these lives while a script has its turn.
class KeepingTime : PutsBack {
 public:
  // Not in a save that the game makes because it is stuck: any mod's script may be the reason.
  static inline bool asksScripts = true;

  static constexpr int Saving = 2, Loading = 6;  // so many that never end
  // With each save and load, and at its end, as scripts are also asked for people who set out before the next one.
  static void begin(int endless) { taken_ = 0, endless_ = endless; }
  static bool isOver() { return !asksScripts || taken_ >= most(); }

  KeepingTime() : before_(taken_), began_(now()) { stand(); }
  ~KeepingTime() override { taken_ = before_ + now() - began_; }
  // For whoever asks several: whether it is over by now
  auto clock() const {
    return [end = began_ + most() - before_] { return !asksScripts || now() >= end; };
  }

 private:
  static double most() { return endless_ * ScriptLimits::mostSeconds; }
  // What others compute on a busy machine hardly counts. But a script can also wait for something, and compute nothing.
  static double now() {
    const std::chrono::duration<double> clock = std::chrono::steady_clock::now().time_since_epoch();
    return ScriptLimits::secondsComputed() + clock.count() / 10;
  }
  static inline double taken_ = 0;
  static inline int endless_ = Saving;
  const double before_, began_;
};

}  // namespace Tolvaran
