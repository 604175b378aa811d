/*
 * Ends a frame with an error once its memory has grown by twice mostBytes, and gives free memory
 * back afterwards.
 */
#include "core/script/frame_memory.h"

#include <stdexcept>

#include "core/script/faults.h"
#include "core/script/limits.h"
#include "core/system/free_memory.h"

namespace Tolvaran {

void FrameMemory::check(size_t size) {
  // Before the first tick of a frame before_ is 0, and nothing is refused.
  if (!Faults::afterMods || !before_ || now_ + size < before_ + 2 * ScriptLimits::mostBytes) return;
  before_ = now_;  // what comes next may have as much
  wasExceeded_ = true;
  throw std::runtime_error("the game would take ever more memory");
}

FrameMemory::~FrameMemory() {
  isInFrame_ = false;
  before_ = 0;
  if (std::exchange(wasExceeded_, false)) giveFreeMemoryBack();
}

}  // namespace Tolvaran
