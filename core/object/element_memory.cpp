#include "core/object/element_memory.h"

#include "core/object/step_memory.h"

namespace Tolvaran {

void ElementMemory::giveUp(void* place, size_t size) noexcept { ::operator delete(place, size); }

void ElementMemory::freeKept() {
  isKept = false;  // a script that was left by a jump hasn't put it back
  StepMemory::freeKept();
}

}  // namespace Tolvaran
