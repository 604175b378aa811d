/*
 * Asks the real clock and random device until repeat() is called; from then on both answers come
 * from `repeated`.
 */
#include "core/time/machine.h"

#include <random>

#include "core/random/general_random.h"

namespace Tolvaran::Machine {

namespace {
struct Repeated {
  std::function<double()> seconds;
  SeededRandom random{1};
};
std::optional<Repeated> repeated;
}  // namespace

std::chrono::system_clock::time_point now() {
  using namespace std::chrono;
  if (!repeated) return system_clock::now();
  constexpr sys_days Day = 2026y / March / 1;
  // The day starts at noon UTC, so 90 given seconds make it 12:01:30.
  return Day + duration_cast<system_clock::duration>(hours(12) + duration<double>(repeated->seconds()));
}

uint32_t chance() { return repeated ? uint32_t(repeated->random.next()) : std::random_device()(); }

// Calling it again also starts the numbers anew from the same seed.
void repeat(std::function<double()> seconds) { repeated = Repeated{std::move(seconds)}; }

}  // namespace Tolvaran::Machine
