#pragma once
// What the program learns from the machine that it runs on: the hour, and numbers by chance. Everything asks here, so
// that a script can have both the same each time.
#include <chrono>
#include <cstdint>
#include <functional>

namespace Tolvaran::Machine {

std::chrono::system_clock::time_point now();
uint32_t chance();

// From now on it is a fixed day that goes on with the given seconds, and chance follows from a seed.
void repeat(std::function<double()> seconds);

}  // namespace Tolvaran::Machine
