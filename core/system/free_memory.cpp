#include "core/system/free_memory.h"

extern "C" void MallocExtension_ReleaseFreeMemory() __attribute__((weak));  // of the allocator, where there is one

namespace Tolvaran {

void giveFreeMemoryBack() {
  if (MallocExtension_ReleaseFreeMemory) MallocExtension_ReleaseFreeMemory();
}

}  // namespace Tolvaran
