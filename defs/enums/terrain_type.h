/*
 * Describes terrain as bits, so masks combine them: Water is 4 + 8, GroundShallowWater 2 + 8, All
 * 2 + 4 + 8 + 16.
 */
#pragma once

namespace Tolvaran {

enum class g_emTerrainType {
  None,
  Ground = 2,
  DepthWater = 4,
  ShallowWater = 8,
  Floor = 16,
  Water = 12,
  GroundShallowWater = 10,
  All = 30
};

}  // namespace Tolvaran
