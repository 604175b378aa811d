#pragma once

namespace Tolvaran {

// Tells of what definitions and translations of mods ask for in vain: names, files, operations of scripts.
void checkNamesOfMods();

}  // namespace Tolvaran
