#pragma once
#include <cstddef>

namespace Tolvaran {

// In bytes, of the whole program: beyond it no script gets more of the player's machine.
extern size_t mostOfMachine;

}  // namespace Tolvaran
