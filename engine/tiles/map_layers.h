#pragma once
#include "engine/tiles/tile_layer.h"

namespace Tolvaran::Engine {

// The layers of the game's map in their fixed order, each with its tiles and its place in the order of drawing.
std::vector<Ref<TileLayer>> makeMapLayers(int size);

// How much higher than its cell the upper side of a wall is drawn.
constexpr float wallHeight = 0.6f;

}  // namespace Tolvaran::Engine
