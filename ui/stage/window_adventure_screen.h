#pragma once

namespace Tolvaran {

// From now on adventures show themselves in windows.
void showAdventuresInWindows();

}  // namespace Tolvaran
