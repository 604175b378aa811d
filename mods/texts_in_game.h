#pragma once
#include <string_view>

namespace Tolvaran {

// Whether a script without a file of its own, such as the result of a story, is written so in the game's own
// definitions or scripts. All others come from somebody else: a mod, a save, a service.
bool standsInGame(std::string_view script);

}  // namespace Tolvaran
