#pragma once

namespace Tolvaran {

// Who makes things out of nothing no longer plays by the hard rules. The player is told.
void leaveHardCore();

}  // namespace Tolvaran
