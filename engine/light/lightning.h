#pragma once
#include "core/math/vec.h"
#include "core/prelude.h"

namespace Tolvaran::Engine {

// The way of a lightning bolt. The same seed gives the same bolt; `chaos` is how far it strays, in parts of its length.
std::vector<Vec2> boltFrom(Vec2 start, Vec2 end, float chaos, uint32_t seed);

}  // namespace Tolvaran::Engine
