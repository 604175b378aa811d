#pragma once

namespace Tolvaran {

// Lets the system give memory in large pages from now on. Much of the game's time goes into finding its many objects,
// and of a start's into asking for one small page after the other.
void useLargePages();

}  // namespace Tolvaran
