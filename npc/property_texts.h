#pragma once

namespace Tolvaran {

// A change in the form of its property. Half a per cent isn't nought.
Str figureOfChange(const Str& format, float v);

}  // namespace Tolvaran
