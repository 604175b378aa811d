#pragma once
#include "engine/draw/draw_queue.h"

namespace Tolvaran {

enum class g_emSeason;

// What stirs on the map without being anything: glints on water, rings of rain, petals, leaves, butterflies and
// fireflies. It is made anew in each frame from cell and time, so it keeps nothing and costs only where it is seen.
struct SmallLife {
  float daylight = 1, rain = 0;  // 0 to 1
  g_emSeason season = {};

  void draw(Engine::DrawQueue& queue) const;
};

}  // namespace Tolvaran
