#pragma once
#include "map/grid_mgr.h"

namespace Tolvaran {

// What the ranges of an adventure's guards are measured in: a diagonal step counts 1, a straight one 1.4.
inline float guardDistance(int key1, int key2) {
  Vec3 way = GridMgr::Inst->Grid2Pos(key1) - GridMgr::Inst->Grid2Pos(key2);
  float across = std::abs(way.x), along = std::abs(way.y);
  return std::min(across, along) + std::abs(across - along) * 1.4f;
}

}  // namespace Tolvaran
