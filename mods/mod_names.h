#pragma once

namespace Tolvaran {

// Tells of each name that a definition of a mod asks for and nobody defines, and of each file that isn't there.
void checkNamesOfMods();

}  // namespace Tolvaran
