#pragma once

namespace Tolvaran {

// Using the console ends the hard-core mode. The player is told.
void leaveHardCore();

}  // namespace Tolvaran
