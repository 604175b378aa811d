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

int MapTouchCache::GetFlag(int key) {
  if (size_t(key) >= flags_.size()) return -1;
  if (flags_[key] == 0) {
    if (grid_->walkable(key))
      fill(key, next_++);
    else
      flags_[key] = -1;
  }
  return flags_[key];
}

bool MapTouchCache::CheckWaleable(int key, int flag) const {
  if (size_t(key) >= flags_.size()) return false;
  return flags_[key] != 0 ? flags_[key] == flag : grid_->walkable(key);
}

void MapTouchCache::fill(int key, int flag) {
  int size = GridMgr::Inst->Size, count = int(flags_.size());
  queue_.assign(1, key);
  flags_[key] = flag;
  auto enter = [&](int to) {
    if (flags_[to] == flag || !grid_->walkable(to)) return;
    flags_[to] = flag;
    queue_.push_back(to);
  };
  for (size_t i = 0; i < queue_.size(); ++i) {
    int at = queue_[i], x = at % size;
    if (at >= size) enter(at - size);
    if (x > 0) enter(at - 1);
    if (x < size - 1) enter(at + 1);
    if (at + size < count) enter(at + size);
  }
}

}  // namespace Tolvaran

#include "map/map_touch_cache.inc"
