#pragma once
#include "map/per_cell.h"

namespace Tolvaran {

class AStarUtils;

// Answers whether one cell can be reached from another: cells that are connected carry the same flag. Flags are given
// when first asked for, and forgotten with the next step after a cell was blocked or opened.
class MapTouchCache : public Object {
  GAME_CLASS(MapTouchCache)
 public:
  explicit MapTouchCache(AStarUtils* grid);

  void Clear() { clear_ = true; }
  void Clear(int /*key*/) { DoClear(); }  // at once
  void DoClear();
  void Step(float /*dt*/) {
    if (clear_) DoClear();
  }
  int GetFlag(int key) {  // -1: blocked
    if (size_t(key) >= flags_.size()) return -1;
    return flags_[key] != 0 ? flags_[key] : newFlag(key);
  }
  int GetFlagNodeKey(int key) { return GetFlag(key); }
  bool CheckWaleable(int key, int flag) const;  // may cells that are connected under this flag go on to that one?
  bool CheckPathable(int okey, int tkey) {
    if (!okey || !tkey) return false;
    int from = GetFlag(okey), to = GetFlag(tkey);
    return from == to && from > 0;
  }
  HIDDEN bool upToDate() const { return !clear_; }

 private:
  int newFlag(int key);
  void fill(int key, int flag);

  Ref<AStarUtils> grid_;
  PerCell<int> flags_;
  std::vector<int> begun_;  // cells from which runs are still to be filled
  int next_ = 1;
  bool clear_ = false;
};

}  // namespace Tolvaran
