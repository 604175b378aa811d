#pragma once

namespace Tolvaran {

// From now on scripts reach the real windows, keys and effects.
void openWindowsToScripts();

}  // namespace Tolvaran
