#pragma once

namespace Tolvaran {

class AStarUtils;

// Straightens paths: what remains are the cells where a walker turns.
class FloydFix {
 public:
  static List<int> Floyd(List<int> path, const AStarUtils& grid);
  // Whether one may walk straight from one cell to the other, over cheap cells only.
  static bool LineCheck(int p1, int p2, const AStarUtils& grid);
};

}  // namespace Tolvaran
