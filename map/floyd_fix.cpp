/*
 * Shortens a path of cells in two passes. Floyd first drops points in the middle of straight
 * stretches, then links points that see each other directly, which LineCheck decides cell by cell.
 */
#include "map/floyd_fix.h"

#include "map/a_star_utils.h"
#include "map/grid_mgr.h"

namespace Tolvaran {

// Walks column by column along the longer side, and looks at every cell that the line touches.
bool FloydFix::LineCheck(int p1, int p2, const AStarUtils& grid) {
  GridMgr& cells = *GridMgr::Inst;
  int x1, y1, x2, y2;
  cells.Key2P(p1, x1, y1);
  cells.Key2P(p2, x2, y2);
  bool steep = std::abs(y2 - y1) > std::abs(x2 - x1);
  // Swapping the axes keeps the slope between -1 and 1, so the line moves at most one row per
  // column; free swaps them back for the key.
  if (steep) {
    std::swap(x1, y1);
    std::swap(x2, y2);
  }
  if (x1 > x2) {
    std::swap(x1, x2);
    std::swap(y1, y2);
  }
  auto free = [&](int x, int y) {
    int key = steep ? cells.P2Key(y, x) : cells.P2Key(x, y);
    return key != -1 && grid.walkable(key) && grid.cost(key) >= 1 && grid.cost(key) <= 29;
  };
  auto nearest = [](double v) { return int(std::nearbyint(v)); };
  float slope = x2 == x1 ? 0 : float(y2 - y1) / float(x2 - x1);
  float y = float(y1);
  int lastHigh = -1, lastCentre = -1;
  for (int x = x1; x <= x2; ++x, y += slope) {
    // At y = 2.3 centre and low are 2 and high is 3, so the line must find both cells free.
    int centre = nearest(y), low = nearest(y - 0.49), high = nearest(y + 0.49);
    if (!free(x, centre) || (low != centre && !free(x, low)) || (high != centre && !free(x, high))) return false;
    if (lastHigh >= 0) {
      // Where the line changes rows, the cells between the previous column's and this one's are
      // checked too, so it cannot slip through a corner.
      for (int k = lastHigh; k < centre; ++k)
        if (!free(x, k)) return false;
      for (int k = lastCentre; k > high; --k)
        if (!free(x, k)) return false;
    }
    lastHigh = high;
    lastCentre = centre;
  }
  return true;
}

List<int> FloydFix::Floyd(List<int> path, const AStarUtils& grid) {
  if (!path) return path;
  GridMgr& cells = *GridMgr::Inst;
  auto& points = path.items();
  if (points.size() > 2) {
    auto step = [&](size_t i) { return cells.Grid2Pos(points[i + 1]) - cells.Grid2Pos(points[i]); };
    Vec3 direction = step(points.size() - 2);
    // Going backwards, an erased point shifts only indexes already dealt with. (0,0), (1,0),
    // (2,0), (2,1) becomes (0,0), (2,0), (2,1).
    for (size_t i = points.size() - 2; i-- > 0;) {
      Vec3 next = step(i);
      if (direction.x * next.y != direction.y * next.x)
        direction = next;
      else
        points.erase(points.begin() + i + 1);
    }
  }
  for (int a = int(points.size()) - 1; a >= 0; --a) {
    // The first k that sees a is the farthest one. If a = 5 sees k = 2, points 3 and 4 go, a is
    // set to 3, and the loop's --a continues from 2.
    for (int k = 0; k < a; ++k) {
      if (!LineCheck(points[a], points[k], grid)) continue;
      points.erase(points.begin() + k + 1, points.begin() + a);
      a = k + 1;  // goes on from k
      break;
    }
  }
  return path;
}

}  // namespace Tolvaran
