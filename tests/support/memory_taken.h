#pragma once
#include <sys/resource.h>

#include <fstream>

namespace Tolvaran {

// Megabytes that the process needs for it at the most, beside what it has.
inline long memoryTaken(const auto& work) {
  const auto most = [] {
    rusage used{};
    getrusage(RUSAGE_SELF, &used);
    return used.ru_maxrss >> 10;
  };
  std::ofstream("/proc/self/clear_refs") << 5;  // forgets the most that earlier tests have taken
  const auto before = most();
  work();
  return most() - before;
}

}  // namespace Tolvaran
