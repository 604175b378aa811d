#include "core/object/step_memory.h"

#include <malloc.h>
#include <sys/mman.h>

#include <cstdlib>
#include <cstring>

#include "core/object/moving.h"

namespace Tolvaran {

static void** kept = nullptr;
static size_t count = 0, room = 0;

// What fills whole pages takes no memory then.
static void clear(void* place, size_t size) {
  constexpr size_t Page = 4096, Large = 1 << 18;
  auto begin = static_cast<char*>(place), end = begin + size;
  if (size >= Large) {
    char *first = begin + (-reinterpret_cast<uintptr_t>(begin) % Page),
         *last = end - reinterpret_cast<uintptr_t>(end) % Page;
    if (madvise(first, size_t(last - first), MADV_DONTNEED) == 0) {
      std::memset(begin, 0, size_t(first - begin));
      begin = last;
    }
  }
  std::memset(begin, 0, size_t(end - begin));
}

bool StepMemory::keep(void* place, size_t size) noexcept {
  const Recent& recent = recentAt(place);
  if (recent.place == place && recent.turn == turn_) return false;
  if (movesElements) return false;  // whoever looks for those who keep references wants them to fail
  if (!size) size = malloc_usable_size(place);
  if (!keepsAll && (toKeep_ -= int64_t(size)) <= 0) return false;
  clear(place, size);
  if (count == room) {
    const size_t more = room ? 2 * room : 1024;
    void* larger = std::realloc(kept, more * sizeof(void*));
    if (!larger) return true;  // nothing may be refused here: it stays for ever
    kept = static_cast<void**>(larger);
    room = more;
  }
  kept[count++] = place;
  return true;
}

void StepMemory::freeKept() {
  keepsAll = false;  // a script that was left by a jump hasn't put it back
  toKeep_ = 0;
  while (count > 0) std::free(kept[--count]);
}

}  // namespace Tolvaran
