#pragma once
#include "core/math/vec.h"
#include "engine/draw/image.h"

namespace Tolvaran::Engine {

// Stands in for a picture that is missing: a character on a round-cornered plate, whose colour depends on it.
Image drawPlate(std::string_view character);

}  // namespace Tolvaran::Engine
