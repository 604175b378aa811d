#include "core/system/process_setup.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/resource.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>

// Null unless the program runs with tcmalloc, which keeps freed memory for later use.
extern "C" __attribute__((weak)) void* tc_malloc(size_t size);

namespace Tolvaran {

// The allocator goes on with this piece, which takes no memory before it is used, and the advice stays with it.
void useLargePages() {
  constexpr size_t Size = size_t(1) << 30, LargePage = size_t(1) << 21;
  auto start = tc_malloc ? static_cast<char*>(tc_malloc(Size)) : nullptr;
  if (!start) return;
  char* first = start + (LargePage - reinterpret_cast<uintptr_t>(start) % LargePage) % LargePage;
  madvise(first, Size - LargePage, MADV_HUGEPAGE);
  std::free(start);
}

void replaceClosedOutputs() {
  int file = 0;
  while (file >= 0 && file <= STDERR_FILENO) file = open("/dev/null", O_RDWR);
  if (file >= 0) close(file);
}

void allowManyFiles() {
  constexpr rlim_t Many = 1 << 16;
  rlimit limit = {};
  if (getrlimit(RLIMIT_NOFILE, &limit) != 0 || limit.rlim_cur >= Many) return;
  limit.rlim_cur = std::min(limit.rlim_max, Many);
  setrlimit(RLIMIT_NOFILE, &limit);
}

}  // namespace Tolvaran
