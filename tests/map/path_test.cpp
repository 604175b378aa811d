/*
 * Checks the paths that AStarUtils finds on a grid of 6 by 6 cells, given as pairs of x and y.
 */
#include "map/a_star_utils.h"
#include "map/floyd_fix.h"
#include "map/grid_mgr.h"
#include "map/map_touch_cache.h"

using namespace Tolvaran;
using testing::ElementsAre;

namespace {

using Cell = std::pair<int, int>;

std::vector<Cell> cells(const List<int>& keys) {
  std::vector<Cell> found;
  // Undoes P2Key for this size: key 16 is x = 16 % 6 = 4 and y = 16 / 6 = 2.
  for (int key : keys) found.emplace_back(key % GridMgr::Inst->Size, key / GridMgr::Inst->Size);
  return found;
}

struct Paths : testing::Test {
  Paths() {
    GridMgr::Inst->Init(6);
    grid = new AStarUtils(6, 6, 1);
  }
  int at(int x, int y) { return GridMgr::Inst->P2Key(x, y); }
  void block(std::initializer_list<Cell> walls) {
    for (auto [x, y] : walls) grid->setCost(at(x, y), 100);
  }
  std::vector<Cell> find(Cell from, Cell to) {
    return cells(grid->FindGridPath(at(from.first, from.second), at(to.first, to.second)));
  }
  Ref<AStarUtils> grid;
};

}  // namespace

TEST_F(Paths, GoAcrossOpenGroundAndAroundWalls) {
  // A path leaves out the cell where it starts and ends with its goal.
  EXPECT_EQ(find({0, 0}, {4, 2}), (std::vector<Cell>{{0, 1}, {1, 1}, {2, 2}, {3, 2}, {4, 2}}));
  block({{2, 0}, {2, 1}, {2, 2}, {2, 3}});
  EXPECT_EQ(find({0, 0}, {4, 0}),
            (std::vector<Cell>{
                {0, 1}, {0, 2}, {0, 3}, {0, 4}, {1, 4}, {2, 4}, {3, 4}, {3, 3}, {3, 2}, {3, 1}, {3, 0}, {4, 0}}));
  // Closes the two gaps left in column 2; without a way the result is null, not an empty list.
  block({{2, 4}, {2, 5}});
  EXPECT_TRUE(grid->FindGridPath(at(0, 0), at(4, 0)).isNull());
}
