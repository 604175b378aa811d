#pragma once
#include "mods/mod_data.h"

namespace Tolvaran {

// Where a mod replaces something of the game's own: no fault, but a name taken by chance does the same. Where the texts
// name the mod's folder, this is shown instead.
std::vector<std::string> replacementsOf(const ModData& mod, std::string_view shown);

}  // namespace Tolvaran
