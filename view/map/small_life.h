#pragma once
#include "engine/draw/draw_queue.h"

namespace Tolvaran {

enum class g_emSeason;

// Small movements that are no things of the game: glints on water, rings of rain, petals, leaves, butterflies and
// fireflies. Each frame computes them from cell and time, so nothing is stored, and only visible cells cost time.
struct SmallLife {
  float daylight = 1, rain = 0;  // 0 to 1
  g_emSeason season = {};

  void draw(Engine::DrawQueue& queue) const;
};

}  // namespace Tolvaran
