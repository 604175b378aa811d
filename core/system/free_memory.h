#pragma once

namespace Tolvaran {

// The allocator keeps what is freed for later. After something large, other programs get it back.
void giveFreeMemoryBack();

}  // namespace Tolvaran
