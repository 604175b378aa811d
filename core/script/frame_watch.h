#pragma once
#include <cstdint>
#include <functional>

namespace Tolvaran {

// The last resort. Scripts can leave the game more work than it does in hours, in places that nobody has thought of,
// and each part of it may be short. A frame that computes for a minute is left wherever it is, and the player keeps a
// game that can be saved.
class FrameWatch {
 public:
  static inline double mostSeconds = 60;
  // Whoever ends a map has to come to the next one. He sets this, and the frame isn't left any more, however late it
  // is.
  static inline bool mustFinish = false;

  static void run(const std::function<void()>& frame);  // throws if the frame was left

  // From a signal, for each twentieth of a second that the program computes; the second only where no script runs
  static void tick() { ticks_ = ticks_ + 1; }
  static void leaveLate(void* context);
  static bool isOfFrame(const struct WayBack* way) { return way == wayBack_; }
  // Scripts have limits of their own, and can't be left. But there may always be one more of them.
  static void beforeScript() {
    if (isLate()) leave(uintptr_t(__builtin_return_address(0)));
  }

 private:
  static int mostTicks() { return int(mostSeconds * 20); }
  static bool isLate() { return wayBack_ && ticks_ >= mostTicks(); }
  static void leave(uintptr_t place);
  static inline WayBack* wayBack_ = nullptr;  // of the frame
  static inline volatile int ticks_ = 0;
  static inline int ofLongFrames_ = 0;
};

}  // namespace Tolvaran
