#pragma once

namespace Tolvaran {

// How often an ObjectWriter has left something out, since it was too long or too deep. Whoever writes compares it.
inline int partsLeftOut = 0;

}  // namespace Tolvaran
