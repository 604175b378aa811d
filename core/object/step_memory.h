#pragma once
#include <cstddef>
#include <cstdint>

namespace Tolvaran {

// A script can change whatever the game is in the middle of, such as a vector that it goes through. So memory that was
// there before a script ran, and is given up from then on, becomes nothing but zeros, and isn't used again before the
// end of the step: whoever still looks there finds nothing, and never what a script has put in its place.
class StepMemory {
 public:
  static void scriptBegins() {
    ++turn_;
    toKeep_ = Most;
  }
  static void noteNew(void* place) noexcept {
    if (toKeep_ > 0) recentAt(place) = {place, turn_};
  }
  // Whether it is kept, and not to be freed. Without a size, it is asked for.
  static bool keeps(void* place, size_t size = 0) noexcept { return toKeep_ > 0 && place && keep(place, size); }
  static void freeKept();                                      // at the end of a step
  static inline thread_local constinit bool keepsAll = false;  // while a script runs

 private:
  // What is given up in the turn in which it was made is the game's own, and no script has run in between.
  struct Recent {
    void* place;
    uint32_t turn;
  };
  static Recent& recentAt(void* place) {
    const auto at = reinterpret_cast<uintptr_t>(place);
    return recent_[(at >> 4 ^ at >> 12) % std::size(recent_)];
  }
  static bool keep(void* place, size_t size) noexcept;

  static constexpr int64_t Most = 4 << 20;                   // bytes, after a script has ended
  static inline thread_local constinit int64_t toKeep_ = 0;  // above 0 only where scripts run
  static inline constinit uint32_t turn_ = 0;
  static inline constinit Recent recent_[256] = {};
};

}  // namespace Tolvaran
