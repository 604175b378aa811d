/*
 * Defines placeLair as a call that hands LATER a label.
 */
#include "map/generation/map_sketch.h"

namespace Tolvaran {

void placeLair(MapSketch&) { LATER("a beast that sleeps in its lair"); }

}  // namespace Tolvaran
