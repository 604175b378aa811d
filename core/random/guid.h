#pragma once
#include <string>

namespace Tolvaran {

// A name that nobody else has: "3f2504e0-4f89-41d3-9a0c-0305e82c3301". Never from the game's dice.
std::string newGuid();

}  // namespace Tolvaran
