#pragma once
#include "core/object/object.h"

namespace Tolvaran {

// Frees objects that only hold one another, and returns how many there were. For the end of a scene, and for whenever
// many may have piled up; like releaseEnded(), which it calls, only between steps.
// What no table knows of (locals, what lambdas captured, waiting tasks, scripts) keeps its objects alive.
size_t collectRings();
// Within a step: its end does it.
inline bool collectsRingsSoon = false;
// There are far more objects than the last time left.
bool ringsMayPileUp();

// The objects that something holds which no table knows of. Where there are more after each load, one of them is a
// leak.
std::vector<Object*> heldFromOutside();

}  // namespace Tolvaran
