#pragma once

namespace Tolvaran {

// Lives while the simulation makes a step. Only what is asked in a step may be kept for the rest of it: if windows
// filled such a store between two steps, the game would depend on who looks at it.
class Stepping {
 public:
  Stepping() { ++depth_; }
  ~Stepping() { --depth_; }
  Stepping(const Stepping&) = delete;
  Stepping& operator=(const Stepping&) = delete;
  static bool now() { return depth_ > 0; }
  static void over() { depth_ = 0; }  // also for whoever has failed as a whole

 private:
  static inline int depth_ = 0;
};

}  // namespace Tolvaran
