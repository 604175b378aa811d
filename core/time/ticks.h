#pragma once
// Moments as saves keep them: tenths of a microsecond since the beginning of the year 1.
#include <algorithm>
#include <chrono>

namespace Tolvaran {

using Ticks = std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>;
constexpr int64_t TicksOf1970 = 621'355'968'000'000'000;

inline int64_t ticksOf(std::chrono::system_clock::time_point time) {
  return std::chrono::duration_cast<Ticks>(time.time_since_epoch()).count() + TicksOf1970;
}
// The clock reaches from 1677 to 2262; what lies outside, as in a damaged save, becomes its end.
inline std::chrono::system_clock::time_point timeOf(int64_t ticks) {
  using Clock = std::chrono::system_clock;
  constexpr int64_t Reach = Ticks(std::chrono::floor<std::chrono::seconds>(Clock::duration::max())).count();
  int64_t since = std::clamp(ticks, TicksOf1970 - Reach, TicksOf1970 + Reach) - TicksOf1970;
  return Clock::time_point(std::chrono::duration_cast<Clock::duration>(Ticks(since)));
}

}  // namespace Tolvaran
