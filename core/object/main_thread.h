#pragma once

namespace Tolvaran {

// Counts of objects and texts are plain numbers: only the main thread may copy references to them. Workers get copies
// in standard types. Debug builds stop where this is broken.
#ifdef TOLVARAN_CHECK_THREADS
void checkMainThread();
#else
inline void checkMainThread() {}
#endif

}  // namespace Tolvaran
