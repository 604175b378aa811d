#pragma once

namespace Tolvaran {

// What scripts have left for the game to do can keep a frame for hours (core/script/frame_watch.h). Such a frame is
// left, and the game saved beside the player's own saves. If it soon gets stuck again, the program ends.
void watchForStuckFrames();

}  // namespace Tolvaran
