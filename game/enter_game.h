#pragma once

namespace Tolvaran {

// The first disciples go to their sect: they are placed on the map, work is shared out among them, the story begins.
void EnterGame();

}  // namespace Tolvaran
