#pragma once
#include "core/state/raised.h"

namespace Tolvaran {

// Lives while the simulation makes a step. Only what is asked in a step may be kept for the rest of it: if windows
// filled such a store between two steps, the game would depend on who looks at it.
class Stepping : Raised {
 public:
  Stepping() : Raised(now_) {}
  static bool now() { return now_; }

 private:
  static inline bool now_ = false;
};

}  // namespace Tolvaran
