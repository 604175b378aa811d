// Ways over a map of 192 x 192 cells.
#include "core/random/general_random.h"
#include "map/a_star_utils.h"
#include "map/grid_mgr.h"
#include "map/map_touch_cache.h"

namespace Tolvaran {

constexpr int Side = 192;

struct Place {
  Place() {
    GridMgr::Inst->Init(Side);
    grid = new AStarUtils(Side, Side, 1);
  }
  int any() {
    // Draws until it hits a walkable cell, so it needs a map that has some; key 0 is never drawn.
    for (;;)
      if (int key = random.range(1, Side * Side); grid->walkable(key)) return key;
  }
  // The fixed seed repeats the same draws in each run, so results can be compared.
  SeededRandom random{7};
  Ref<AStarUtils> grid;
};

// Rooms of 11 x 11 cells with one door in each wall.
struct Rooms : Place {
  Rooms() {
    constexpr int Step = 12;
    // Walls lie at 0, 12, 24 and so on up to 180, which leaves 11 free cells between them.
    for (int x = 0; x < Side; ++x)
      for (int y = 0; y < Side; ++y)
        if (x % Step == 0 || y % Step == 0) grid->setCost(x + Side * y, 100);
    for (int x = 0; x < Side; x += Step) {
      for (int y = 0; y < Side; y += Step) {
        // One door in the wall at column x, then one in the wall at row y; offsets from 1 up keep
        // both off the crossing at (x, y).
        grid->setCost(x + Side * (y + random.range(1, Step)), 1);
        grid->setCost(x + random.range(1, Step) + Side * y, 1);
      }
    }
  }
};

static void PathThroughRooms(benchmark::State& state) {
  Rooms rooms;
  double expanded = 0;
  for (auto _ : state) {
    benchmark::DoNotOptimize(rooms.grid->FindGridPath(rooms.any(), rooms.any()));
    expanded += rooms.grid->expanded();
    releaseEnded();
  }
  // An item here is one search, while PathOverVariedGround counts expanded cells as items.
  state.SetItemsProcessed(state.iterations());
  state.counters["cells"] = expanded / state.iterations();
}
BENCHMARK(PathThroughRooms);

static void PathOverVariedGround(benchmark::State& state) {
  Place place;
  for (int key = 0; key < Side * Side; ++key) place.grid->setCost(key, place.random.range(1, 40));
  int64_t expanded = 0;
  for (auto _ : state) {
    benchmark::DoNotOptimize(place.grid->FindGridPath(place.any(), place.any()));
    expanded += place.grid->expanded();
    releaseEnded();
  }
  state.SetItemsProcessed(expanded);
}
BENCHMARK(PathOverVariedGround);

static void RefusalOfWhatIsOutOfReach(benchmark::State& state) {
  Rooms rooms;
  // Column 96 is a wall already (8 x 12), so this shuts its doors and parts the map in two; it
  // must happen before the regions are built from the grid.
  for (int y = 0; y < Side; ++y) rooms.grid->setCost(96 + Side * y, 100);
  Ref<MapTouchCache> regions = new MapTouchCache(rooms.grid);
  for (auto _ : state) benchmark::DoNotOptimize(regions->CheckPathable(rooms.any(), rooms.any()));
}
BENCHMARK(RefusalOfWhatIsOutOfReach);

}  // namespace Tolvaran
