#pragma once

namespace Tolvaran {

// Tells of what definitions and translations of mods ask for in vain: names, files, operations of scripts. Also of
// files that take the place of another mod's.
void checkNamesOfMods();

}  // namespace Tolvaran
