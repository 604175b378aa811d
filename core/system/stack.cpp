/*
 * Gives the calling thread's stack as a range of memory from its lowest address upwards, or an
 * empty one if its attributes can't be read.
 */
#include "core/system/stack.h"

#include <pthread.h>

namespace Tolvaran {

std::span<const char> stackOfThread() {
  pthread_attr_t attributes;
  void* lowest = nullptr;
  size_t size = 0;
  if (pthread_getattr_np(pthread_self(), &attributes) == 0) {
    pthread_attr_getstack(&attributes, &lowest, &size);
    pthread_attr_destroy(&attributes);
  }
  return {static_cast<const char*>(lowest), size};
}

}  // namespace Tolvaran
