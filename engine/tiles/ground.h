#pragma once
#include "engine/draw/draw_queue.h"

namespace Tolvaran::Engine {

// Soft stamps on the masks of a painted ground, which has 4 x 4 mask pixels for each cell.
constexpr int maskPixelsPerCell = 4;

// Blends the colour into the mask around the middle of the cell, as strongly as the brush's alpha says. The brush has
// twice the size of its mark.
void stampGround(Image& mask, const Image& brush, int cellX, int cellY, Color32 color);

// The weights of the four grounds in a control mask.
Color32 groundWeights(int ground);

// Four grounds in the channels of one picture, all of the first one's size. Nothing when one is missing or of another
// size.
Ref<Texture> combineGrounds(const std::array<Ref<Texture>, 4>& grounds);

}  // namespace Tolvaran::Engine
