#pragma once
#include <cstddef>

namespace Tolvaran {

// A number that scripts or files have set can make the game itself ask for memory without end, until the machine has
// none left. So whatever a frame is doing when it has taken two gigabytes ends with an error, and gives them back. What
// goes on between frames, such as loading, has limits of its own.
class FrameMemory {
 public:
  FrameMemory() { isInFrame_ = true; }
  ~FrameMemory();
  FrameMemory(const FrameMemory&) = delete;
  static void tick(size_t bytesUsed) {  // from a signal, for each twentieth of a second that the program computes
    now_ = bytesUsed;
    if (isInFrame_ && !before_) before_ = bytesUsed;
  }
  static void check(size_t size);  // the game asks for memory: throws if it has had too much

 private:
  static inline volatile size_t before_ = 0, now_ = 0;
  static inline bool isInFrame_ = false, wasExceeded_ = false;
};

}  // namespace Tolvaran
