#pragma once

namespace Tolvaran {

// Whoever ends a map has to come to the next one. He sets this, and the frame isn't left any more, however late it is
// (core/script/frame_watch.h).
inline bool frameMustFinish = false;

}  // namespace Tolvaran
