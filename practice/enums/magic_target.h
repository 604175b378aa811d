/*
 * Gives each target condition a bit of its own, from 2 to 32768, so that several fit into one
 * number: Point and InLight make 10.
 */
#pragma once

namespace Tolvaran {

enum class g_emMagicTarget {
  None,
  Point = 2,
  NoBuilding = 4,
  InLight = 8,
  PlayerThing = 16,
  Item = 32,
  Npc = 64,
  Building = 128,
  Plant = 256,
  Walkable = 512,
  PathFind = 1024,
  NoItem = 2048,
  NoPlant = 4096,
  ZaoHuaThing = 8192,
  NoTongLing = 16384,
  WorkPractice = 32768
};

}  // namespace Tolvaran
