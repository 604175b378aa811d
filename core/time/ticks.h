#pragma once
// Moments as saves keep them: tenths of a microsecond since the beginning of the year 1.
#include <chrono>

namespace Tolvaran {

using Ticks = std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>;
constexpr int64_t TicksOf1970 = 621'355'968'000'000'000;

inline int64_t ticksOf(std::chrono::system_clock::time_point time) {
  return std::chrono::duration_cast<Ticks>(time.time_since_epoch()).count() + TicksOf1970;
}
inline std::chrono::system_clock::time_point timeOf(int64_t ticks) {
  return std::chrono::system_clock::time_point(
      std::chrono::duration_cast<std::chrono::system_clock::duration>(Ticks(ticks - TicksOf1970)));
}

}  // namespace Tolvaran
