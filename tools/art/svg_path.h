#pragma once
#include <string_view>

#include "canvas.h"

namespace Art {

// Leaves the path of an SVG "d" attribute on the canvas.
Canvas& svgPath(Canvas& canvas, std::string_view d);

}  // namespace Art
