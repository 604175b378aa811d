/*
 * A grid of 500 by 500 cells gets special costs in one corner, and a path is searched from cell 0
 * to (400, 400), once with no stop condition and once with one. Each round logs the milliseconds
 * and the cells of the path.
 */
#include "debug/test_scenes/path_test2.h"

#include <chrono>

#include "debug/test_scenes/test_scene.h"
#include "map/a_star_utils.h"

namespace Tolvaran {

static const TestScene pathTest2Scene("PathTest2", [](Wnd_TestScene& window) { window.root().add<PathTest2>(); });

void PathTest2::onFirstFrame() {
  constexpr int Side = 500, Goal = 400;
  constexpr int Costs[5][5] = {
      {1, 1, 1, 100, 100}, {1, 1, 1, 0, 105}, {1, 1, 1, 0, 0}, {1, 1, 1, 0, 0}, {1, 1, 1, 0, 1}};
  auto astar = make<AStarUtils>(Side, Side, 1);
  // A cell's key is x + y * Side: (3, 1) is 503, and the log gets it back as 503 % 500 and 503 /
  // 500.
  for (int x = 0; x < 5; ++x)
    for (int y = 0; y < 5; ++y) astar->setCost(x + y * Side, Costs[x][y]);
  for (bool justtouch : {false, true}) {
    // True on the goal and its eight neighbours, diagonals included: (399, 401) is enough.
    AStarUtils::StopCon touches = [](int x, int y) { return std::max(std::abs(x - Goal), std::abs(y - Goal)) <= 1; };
    auto began = std::chrono::steady_clock::now();
    List<int> path = astar->FindGridPath(0, Goal + Goal * Side, justtouch ? touches : AStarUtils::StopCon());
    // The clock is read before the text is put together, so that work does not count.
    std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - began;
    std::string text;
    for (int key : path) text += formatText("({0},{1})", key % Side, key / Side);
    KLog::Info("{0} {1}", time.count(), text);
  }
}

}  // namespace Tolvaran

#include "debug/test_scenes/path_test2.inc"
