#pragma once

namespace Tolvaran {

// In a draw by weight: what is given less than nothing by a slip isn't drawn, and takes no chance from the others.
constexpr float asWeight(float written) { return written > 0 ? written : 0; }

}  // namespace Tolvaran
