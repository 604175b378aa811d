/*
 * Paints the ground of a new map as one terrain pointer per cell, with chance drawn from the
 * world's random stream. The constructor leaves ground empty, so fill has to run before the other
 * brushes. walk leaves trails that later vein calls follow, and vein ends by calling outline.
 * Brushes that judge a cell by its surroundings gather their cells first and paint afterwards;
 * spread paints as it goes, on purpose.
 */
#include "map/generation/map_sketch.h"

#include "map/map.h"
#include "map/terrain_data.h"

namespace Tolvaran {

// count and scale are computed from side, so side must stay declared ahead of them. A side of 192
// gives scale 3, 128 gives 2, and 63 still gives 1.
MapSketch::MapSketch(Map* map, BiomeDef* biome)
    : map(map),
      biome(biome),
      side(map->Size),
      count(side * side),
      scale(std::max(1, side / 64)),
      home(count),
      keptFree(count) {}

TerrainDef* MapSketch::naturalGround(int key) const {
  TerrainMineHelper* mine = mineAt(key);
  return mine ? mine->Ground.get() : ground[key];
}

// mines_ holds the new def while ground has bare pointers to it, so the def stays valid at least
// as long as the sketch.
TerrainMineHelper* MapSketch::addMine(const Str& name, TerrainDef* under) {
  auto& mine = mines_.emplace_back(new TerrainMineHelper);
  mine->Mine = name;
  mine->Ground = under;
  return mine;
}

void MapSketch::dot(TerrainDef* def, int times, const Test& may) {
  for (int i = 0; i < times; ++i) {
    int x = World::RandomRange(0, side), y = World::RandomRange(0, side);
    if (int key = x + side * y; !may || may(key)) ground[key] = def;
  }
}

int MapSketch::countAround(int key, TerrainDef* def) const {
  int found = 0;
  for (int next : GridMgr::Inst->GetNeighbor(key)) found += ground[next] == def;
  return found;
}

void MapSketch::smooth(TerrainDef* def, int least, int most, const Test& may) {
  // Painting waits until the whole map is counted, or a cell painted early would raise the count
  // of its neighbours.
  std::vector<int> chosen;
  for (int key = 0; key < count; ++key) {
    int around = countAround(key, def);
    if (around >= least && around <= most && (!may || may(key))) chosen.push_back(key);
  }
  for (int key : chosen) ground[key] = def;
}

void MapSketch::spread(TerrainDef* def, int dots, int passes, int lv, const Test& may) {
  dot(def, std::max(1, dots), may);
  for (int pass = 0; pass < passes; ++pass) {
    // Each pass carries the ground far into its own direction.
    for (int i = 0; i < count; ++i) {
      // Keys rise on even passes and fall on odd ones, so a cell painted ahead is reached later in
      // the same pass and can spread again.
      int key = pass % 2 == 0 ? i : count - 1 - i;
      if (ground[key] != def || !percent(lv)) continue;
      for (int next : GridMgr::Inst->GetNeighbor(key))
        if (!may || may(next)) ground[next] = def;
    }
  }
}

void MapSketch::outline(TerrainDef* around, TerrainDef* def, int width, int lv, const Test& may) {
  // vein passes the same ground for both arguments; with the centres fixed beforehand, cells
  // painted here do not become centres too.
  std::vector<int> centres;
  for (int key = count - 1; key > 0; --key)
    if (ground[key] == around) centres.push_back(key);
  for (int centre : centres) {
    GridMgr::Inst->DoAroundKey(centre, width, [&](int, int key) {
      if (percent(lv) && (!may || may(key))) ground[key] = def;
      return true;
    });
  }
}

void MapSketch::walk(int down, int up) {
  int start = World::RandomRange(0, side);
  // The result is dropped, but the draw moves the random stream on; without it the same seed would
  // make another map.
  World::RandomRange(0, side);
  for (int x = 0, y = start; x < side;) {
    x += World::RandomRange(0, 100) < 10 ? -1 : 1;
    // With down 1 and up 3, a start above the middle steps by -3 to 0 and any other by -1 to 2, so
    // both drift towards the middle.
    y += side / 2 < start ? World::RandomRange(-up, down) : World::RandomRange(-down, up);
    if (int key = GridMgr::Inst->P2Key(x, y); key >= 1) walks_.push_back(key);
  }
}

// Needs a walk that left at least one cell. Where the trail ends, the vein goes on from a random
// point of it.
void MapSketch::vein(int width, int length, TerrainDef* def, const Test& may) {
  int steps = int(walks_.size()), at = World::RandomRange(0, steps);
  for (int i = 0; i < length; ++i, ++at) {
    if (at >= steps) at = World::RandomRange(0, steps);
    const List<int>& around = GridMgr::Inst->GetNeighbor(walks_[at]);
    int key = around[World::RandomRange(0, around.Count())];
    if (!may || may(key)) ground[key] = def;
  }
  outline(def, def, width, 4, may);
}

void MapSketch::repaint(const std::vector<int>* keys, TerrainDef* to, TerrainDef* from, int r, const Grounds& near,
                        const Grounds& only) {
  auto has = [](const Grounds& grounds, TerrainDef* def) {
    return std::find(grounds.begin(), grounds.end(), def) != grounds.end();
  };
  // All cells are judged by the old ground, so one repainted cell does not set off the next.
  std::vector<int> chosen;
  auto examine = [&](int key) {
    if (naturalGround(key) != from) return;
    bool untouched = GridMgr::Inst->DoAroundKey(key, r, [&](int, int at) {
      TerrainDef* def = naturalGround(at);
      return !has(near, def) && (only.empty() || has(only, def));
    });
    if (!untouched) chosen.push_back(key);
  };
  if (keys) {
    for (int key : *keys) examine(key);
  } else {
    for (int key = 1; key < count; ++key) examine(key);
  }
  for (int key : chosen) {
    ground[key] = to;
    map->Terrain->SetTerrain(key, to, false);
  }
}

}  // namespace Tolvaran
