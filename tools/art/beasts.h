#pragma once
#include "canvas.h"

namespace Art {

// The head alone of an animal of the map, from the front, the back or the side ('f', 'b', 's'), about its middle.
void beastHead(Canvas& c, const std::string& kind, char side, double x, double y, double radius);

}  // namespace Art
