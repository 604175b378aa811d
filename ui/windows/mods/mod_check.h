#pragma once

namespace Tolvaran {

// Reads the definitions of the mods that are switched on as a new game would. What is wrong stands in ModFaults.
void checkDefinitions();

}  // namespace Tolvaran
