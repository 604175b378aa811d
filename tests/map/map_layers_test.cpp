/*
 * Checks the layers of a map one at a time: the grid of keys, effects, snow, ling, terrain, ways
 * and weather. Most tests build their own small map, change one layer and advance it by hand,
 * since nothing moves on without a call such as Step or UpdateLingUnit. The grid manager is
 * shared, so keys are only meaningful for the size it was last given.
 */
#include "defs/enums/map_effect_kind.h"
#include "defs/enums/select_mode.h"
#include "defs/terrain_def.h"
#include "map/effect_map_data.h"
#include "map/enums/grid_dir.h"
#include "map/enums/path_end_mode.h"
#include "map/enums/season.h"
#include "map/ling_map_data.h"
#include "map/map_touch_cache.h"
#include "map/snow_data.h"
#include "save/records/sl_terrain_data.h"
#include "tests/support/small_map.h"

using namespace Tolvaran;
using Effects = g_emMapEffectKind;

TEST(Grid, KeysNeighboursAndSpirals) {
  GridMgr& grid = *GridMgr::Inst;
  grid.Init(10);
  EXPECT_EQ(grid.P2Key(0, 0), 0);
  // Key 0 belongs to the cell (0, 0) but doesn't count as valid, which lets 0 stand for no cell
  // elsewhere.
  EXPECT_FALSE(grid.KeyVaild(0));
  EXPECT_TRUE(grid.KeyVaild(99));
  EXPECT_EQ(grid.GetGrid(1, g_emGridDir::Left), 0);
  // 10 begins the second row, so its left neighbour is outside and must not become 9, the end of
  // the row before.
  EXPECT_EQ(grid.GetGrid(10, g_emGridDir::Left), -1);
  // The order is part of the check: the four diagonal neighbours come before the four straight
  // ones.
  EXPECT_THAT(grid.GetNeighbor(55), testing::ElementsAre(64, 44, 66, 46, 45, 54, 56, 65));
  std::vector<std::pair<int, int>> seen;
  // Positions outside the map are skipped but keep their number in the spiral, hence the jump from
  // 0 to 5. Returning true asks for the next cell.
  grid.DoAroundKey(0, 1, [&](int i, int key) { return seen.emplace_back(i, key), true; });
  EXPECT_THAT(seen, testing::ElementsAre(std::pair(0, 0), std::pair(5, 10), std::pair(6, 11), std::pair(7, 1)));
  EXPECT_EQ(grid.GetSpiralAroundGrid(55, 2).Count(), 25);
  // The whole map has 100 cells, less the invalid key 0. A huge radius must neither overflow nor
  // change that.
  for (int everywhere : {10, 30000, 1 << 30}) EXPECT_EQ(grid.GetSpiralAroundGrid(55, everywhere).Count(), 99);
  // Only the rim of the 3 by 3 cells is wanted, so the middle one is missing.
  EXPECT_EQ(grid.GetRectGrid(2, 2, 4, 4, true).Count(), 8);
  EXPECT_EQ(grid.GetShape(0, 5, 9, 5, g_emSelectMode::Straight).Count(), 10);
  // Corners at the limits of int test that shapes are cut to the map without overflow: from row 5
  // upwards 5 to 9 remain, which is 5 cells, and downwards 5 to 0, which is 6.
  constexpr int Far = std::numeric_limits<int>::max();
  for (auto shape : {g_emSelectMode::Line, g_emSelectMode::Rect, g_emSelectMode::Ellipse}) {
    EXPECT_EQ(grid.GetShape(Far, Far, Far, Far, shape).Count(), 0);
    EXPECT_EQ(grid.GetShape(5, 5, 5, Far, shape).Count(), 5);
  }
  EXPECT_EQ(grid.GetShape(5, 5, 5, Far, g_emSelectMode::Straight).Count(), 5);
  EXPECT_EQ(grid.GetShape(5, 5, 5, -Far - 1, g_emSelectMode::Line).Count(), 6);
}

TEST(EffectLayer, SourcesFadeWithDistanceAndLeaveNothing) {
  SmallMap small(40);
  EffectMapData& effects = *small.map->Effect;
  int centre = small.at(20, 20);
  Ref<MapEffectSourceData> source = effects.AddEffectSource(centre, Effects::Ling, 100, 0.5f, 1, 10);
  EXPECT_FLOAT_EQ(effects.GetEffect(centre, Effects::Ling, 0), 100);
  // At distance 3 the strength has been halved twice. Halved on at each step it would be about
  // 1.56 at distance 7 and 0.78 at 8, and only the former still has an entry.
  EXPECT_FLOAT_EQ(effects.GetEffect(small.at(23, 20), Effects::Ling, 0), 25);
  EXPECT_TRUE(effects.GetEffectData(small.at(27, 20), Effects::Ling));
  EXPECT_FALSE(effects.GetEffectData(small.at(28, 20), Effects::Ling));
  effects.RemoveEffectSource(source);
  EXPECT_FLOAT_EQ(effects.GetEffect(centre, Effects::Ling, 0), 0);
  // A source without strength isn't created, and the caller gets null.
  EXPECT_FALSE(effects.AddEffectSource(centre, Effects::Ling, 0, 0.5f));
}

TEST(SnowLayer, LiesWhereItIsTerriblyColdWithoutSnowfall) {
  SmallMap small(20);
  int cold = small.at(10, 10), mild = small.at(2, 2);
  small.world->Weather->CurWeatherWeight = 1;
  // The cold reaches only close by, so the other cell keeps the ordinary temperature of the map.
  small.map->Effect->AddEffectSource(cold, Effects::Tempture, -200, 0.2f, 1, 1);
  for (int i = 0; i < 600; ++i) small.map->Snow->Step(0.1f);
  EXPECT_GT(small.map->Snow->GetSnow(cold), 0);
  EXPECT_EQ(small.map->Snow->GetSnow(mild), 0);
}

TEST(LingLayer, FlowsAndDecays) {
  SmallMap small(20);
  LingMapData& ling = *small.map->Ling;
  int cell = small.at(10, 10), next = small.at(11, 10);
  ling.AddLing(cell, 50);
  ling.UpdateLingUnit(cell, true);
  // Each update takes one per cent, 50 becoming 49.5, and the next cell gets that divided by 1.3.
  EXPECT_FLOAT_EQ(ling.GetLing(cell), 49.5f);
  EXPECT_FLOAT_EQ(ling.GetLing(next), 49.5f / 1.3f);
  int id = ling.AddLingSource({cell}, 500);
  ling.UpdateLingUnit(cell, true);
  // While it is a source the cell holds its full value. Once the source is gone the decay returns,
  // and 500 becomes 495.
  EXPECT_FLOAT_EQ(ling.GetLing(cell), 500);
  ling.RemoveLingSource(id);
  ling.UpdateLingUnit(cell, true);
  EXPECT_FLOAT_EQ(ling.GetLing(cell), 495);

  auto saved = ling.GetSaveData();
  LingMapData loaded;
  loaded.LoadSaveData(saved);
  EXPECT_FLOAT_EQ(loaded.GetLing(cell), 495);
}

TEST(TerrainLayer, CoversAreLaidAndTakenOff) {
  SmallMap small(20);
  TerrainData& ground = *small.map->Terrain;
  auto floor = make<TerrainDef>();
  floor->_Init = true;
  floor->Name = "TestFloor";
  floor->OverLayer = floor->IsFloor = 1;
  floor->PathCost = 0;
  floor->Beauty = 3;
  floor->AddionLing = floor->Fertility = 0;
  // SetTerrain is given only a name, so the definition has to be registered under it first.
  TerrainMgr::m_mapTerrainDefs["TestFloor"] = floor;
  int cell = small.at(5, 5);
  // Remembered in order to show that taking the floor off gives back exactly what laying it
  // changed.
  float beauty = small.map->GetBaseBeauty(cell);
  int cost = small.map->GetNodeWalkCost(cell);

  ground.SetTerrain(cell, "TestFloor");
  EXPECT_EQ(ground.GetTerrain(cell), floor);
  EXPECT_EQ(ground.GetTerrainUnder(cell)->Name, "Soil");
  EXPECT_FLOAT_EQ(small.map->GetBaseBeauty(cell), beauty + 3);
  // Saved while the floor is still laid, so loading must bring it back although it has been
  // removed here since.
  auto saved = ground.GetSaveData();
  ground.RemoveTerrain(cell);
  EXPECT_EQ(ground.GetTerrain(cell)->Name, "Soil");
  EXPECT_FALSE(ground.GetTerrainUnder(cell));
  EXPECT_FLOAT_EQ(small.map->GetBaseBeauty(cell), beauty);
  EXPECT_EQ(small.map->GetNodeWalkCost(cell), cost);

  ground.SetTerrain(cell, "DepthWater");
  EXPECT_EQ(ground.WaterCount, 1);
  EXPECT_FALSE(small.map->CheckGridWalkAble(cell));

  TerrainData loaded;
  loaded.LoadSaveData(saved);
  EXPECT_EQ(loaded.GetTerrain(cell), floor);
  EXPECT_EQ(loaded.GetTerrain(small.at(6, 6))->Name, "Soil");
}

TEST(Map, ReachesNextToWhatIsWalledIn) {
  SmallMap small(20);
  Map& map = *small.map;
  int start = small.at(2, 2), target = small.at(10, 10);
  EXPECT_EQ(map.CheckPath(start, target), target);
  // A high cost on the four straight neighbours closes the target in.
  for (int key : GridMgr::Inst->GetFourWay(target)) map.AddNodeWalkCost(key, 100);
  // Costs have changed, and CheckPath answers from the regions that this step brings up to date.
  map.pathTouch->Step(0);
  EXPECT_EQ(map.CheckPath(start, target), 0);
  int beside = map.CheckPath(start, target, g_emPathEndMode::Touch);
  // A squared distance of 2 is a diagonal neighbour, the only kind beside the target that is left
  // open.
  EXPECT_EQ(GridMgr::Inst->sqrDistance(beside, target), 2);
  EXPECT_TRUE(map.PathFind(start, target).isNull());
  for (int key : GridMgr::Inst->GetFourWay(target)) map.AddNodeWalkCost(key, -100);
  EXPECT_EQ(map.PathFind(start, target).last(), target);  // found before the regions are known again
}

TEST(Map, LeadsAshoreThoughAllWaysOfLateAreFlooded) {
  SmallMap small(20);
  Map& map = *small.map;
  // The cells are remembered as walkable first and flooded afterwards, so the memory is out of
  // date.
  for (int x = 8; x < 12; ++x) {
    map.AddWalkAbleCache(small.at(x, 10));
    map.Terrain->SetTerrain(small.at(x, 10), "DepthWater");
  }
  map.pathTouch->Step(0);
  const int ashore = map.GetWalkableAround(small.at(10, 10), 5, true);
  EXPECT_GT(ashore, 0);
  map.AddWalkAbleCache(small.at(2, 2));  // a dry one
  // The dry cell at (2, 2) is farther away than the 5 allowed, so the answer must stay the same
  // each time.
  for (int i = 0; i < 10; ++i) EXPECT_EQ(map.GetWalkableAround(small.at(10, 10), 5, true), ashore);
}

TEST(Weather, TheYearHasItsWarmthAndLight) {
  SmallMap small(20);
  WeatherMapData& weather = *small.world->Weather;
  // TopTemp is worked out by ChangeDay, so setting the day alone would leave the old value.
  auto topOn = [&](int day) {
    small.world->YearDayCount = day;
    weather.ChangeDay();
    return weather.TopTemp;
  };
  // Winter is asked for last, so the season and the light checked below belong to that day.
  float spring = topOn(0), summer = topOn(weather.SummerStart + 3), winter = topOn(weather.WinterStart + 3);
  EXPECT_GT(summer, spring);
  EXPECT_LT(winter, spring);
  EXPECT_EQ(weather.GetSeason(), g_emSeason::Winter);
  EXPECT_LT(weather.m_fSunRise, weather.m_fSunDown);
  EXPECT_GT(weather.lightAt(12), weather.lightAt(7));
  EXPECT_EQ(weather.lightAt(0), 0);
}
