#pragma once
#include <cstddef>

namespace Tolvaran {

// What scripts may take from the player's machine, beside their own limits (core/script/limits.h)
extern size_t mostOfMachine;            // bytes of the whole program: beyond it no script gets more
inline double mostSecondsByClock = 60;  // for one call: it may compute little, and wait for a slow disk again and again

}  // namespace Tolvaran
