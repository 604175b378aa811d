/*
 * Generates whole maps from a seed and compares them by the terrain name of each cell. NewMap
 * copies the ground into strings, so that a map can still be compared with others cell by cell.
 */
#include "defs/terrain_def.h"
#include "map/generation/map_maker.h"
#include "map/ling_map_data.h"
#include "tests/support/run_task.h"
#include "tests/support/small_map.h"

using namespace Tolvaran;

namespace {

struct NewMap {
  explicit NewMap(int seed) : small(96) {
    // Seeded after the small world is built, so that whatever its setup draws can't shift the
    // numbers that Make gets.
    World::SetRandomSeed(seed);
    map = new Map(96);
    runTask(make<MapMaker>()->Make("128Biome", 96, 96, small.world, map));
    for (int key = 0; key < 96 * 96; ++key) ground.push_back(map->Terrain->GetTerrain(key)->Name.str());
  }
  ~NewMap() { map->Destroy(); }

  SmallMap small;
  Ref<Map> map;
  std::vector<std::string> ground;
};

}  // namespace

TEST(NewMap, SameSeedSameMapWithAHomeOnDryLand) {
  NewMap first(5);
  // The second map is a temporary: it is destroyed at the end of the statement, while first lives
  // on.
  EXPECT_EQ(first.ground, NewMap(5).ground);
  EXPECT_NE(first.ground, NewMap(6).ground);

  EXPECT_GT(first.map->BornSpace.Count(), 25);
  for (int key : first.map->BornSpace) {
    EXPECT_TRUE(first.map->CheckGridWalkAble(key));
    EXPECT_FALSE(first.map->Terrain->GetTerrain(key)->get_IsWater());
  }
  auto has = [&](const char* name) { return std::count(first.ground.begin(), first.ground.end(), name) > 0; };
  for (const char* name : {"Soil", "FertileSoil", "LingSoil", "Mud", "ShallowWater", "StoneLand"})
    EXPECT_TRUE(has(name));
  EXPECT_FALSE(first.map->Ling->GetAllLing().empty());
}
