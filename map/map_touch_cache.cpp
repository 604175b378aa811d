/*
 * Divides the walkable cells into connected regions and numbers them, so that reachability becomes
 * a comparison of two numbers. GetFlag leads to newFlag for a cell that still has 0, and fill then
 * marks its whole region at once. After a clear all cells are 0 again and numbering restarts at 1.
 */
#include "map/map_touch_cache.h"

#include "map/a_star_utils.h"
#include "map/grid_mgr.h"

namespace Tolvaran {

MapTouchCache::MapTouchCache(AStarUtils* grid) : grid_(grid), flags_(GridMgr::Inst->GridCount) {}

void MapTouchCache::DoClear() {
  std::fill(flags_.begin(), flags_.end(), 0);
  next_ = 1;
  clear_ = false;
}

int MapTouchCache::newFlag(int key) {
  if (grid_->walkable(key))
    fill(key, next_++);
  else
    flags_[key] = -1;
  // Read back from the cell, which fill has marked by now.
  return flags_[key];
}

// A cell without a flag is judged by the grid alone, and no flag is given.
bool MapTouchCache::CheckWaleable(int key, int flag) const {
  if (size_t(key) >= flags_.size()) return false;
  return flags_[key] != 0 ? flags_[key] == flag : grid_->walkable(key);
}

// Fills whole runs of cells in a row, and goes on with those that touch them above and below.
void MapTouchCache::fill(int key, int flag) {
  const int size = GridMgr::Inst->Size, count = int(flags_.size());
  if (grid_->open().size() < flags_.size()) throw std::invalid_argument("these paths don't cover the map");
  const uint8_t* walkable = grid_->open().data();
  int* flags = flags_.data();
  // A cell can be noted more than once, so this is asked again when it is taken up.
  auto isNew = [=](int cell) { return walkable[cell] && flags[cell] != flag; };
  begun_.assign(1, key);
  while (!begun_.empty()) {
    int first = begun_.back(), end = first + 1;
    begun_.pop_back();
    if (!isNew(first)) continue;
    const int row = first - first % size;
    while (first > row && isNew(first - 1)) --first;
    while (end < row + size && isNew(end)) ++end;
    std::fill(flags + first, flags + end, flag);
    for (int beside : {-size, size}) {
      if (row + beside < 0 || row + beside >= count) continue;
      // Only the first new cell of each run is noted; filling finds the rest.
      for (int cell = first + beside; cell < end + beside; ++cell)
        if (isNew(cell) && (cell == first + beside || !isNew(cell - 1))) begun_.push_back(cell);
    }
  }
}

}  // namespace Tolvaran

#include "map/map_touch_cache.inc"
