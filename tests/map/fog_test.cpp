/*
 * Places one viewer and a wall on a small map and checks which cells the fog opens, what a save
 * keeps, and how seen cells fade.
 */
#include "core/events/global_event.h"
#include "defs/enums/thing_type.h"
#include "map/fog_of_war.h"
#include "save/records/sl_fog_data.h"
#include "tests/support/small_map.h"
#include "things/thing.h"

using namespace Tolvaran;

TEST(Fog, OpensAroundWhoSeesUpToWhatStandsInTheWay) {
  SmallMap small(40);
  FogOfWar& fog = *small.map->Fog;
  fog.Run = true;
  auto viewer = make<Thing>(g_emThingType::Item, small.map);
  viewer->IsValid = viewer->AtG = true;
  viewer->Key = small.at(20, 20);
  viewer->Pos = {20, 20};
  // The wall stands 3 cells to the right of the viewer. (26, 20) lies within the radius of 8 but
  // behind it, while (20, 29) is 9 away and dark for its distance alone.
  for (int y = 10; y <= 30; ++y) fog.SetBlock(small.at(23, y), true);
  auto unit = make<FogOfWarUnit>();
  unit->owner = viewer;
  unit->radius = 8;
  fog.RegisterUnit(unit);
  fog.Step(0.1f);
  EXPECT_TRUE(fog.IsInLight(small.at(14, 20)));
  EXPECT_TRUE(fog.IsInLight(small.at(23, 20)));  // the wall itself
  EXPECT_TRUE(fog.IsInDrak(small.at(26, 20)));
  EXPECT_TRUE(fog.IsInDrak(small.at(20, 29)));

  auto saved = fog.GetSaveData();
  FogOfWar loaded;
  // The fog needs the size of the saved map before it can load.
  loaded.Reinitialize(40);
  loaded.Load(saved);
  EXPECT_EQ(loaded.values(), fog.values());

  // Long afterwards it is half forgotten, never wholly.
  fog.RemoveUnit(unit);
  small.world->TolSecondD = 4000;
  for (int i = 0; i < 30; ++i) fog.Step(1);
  EXPECT_EQ(fog.GetFogValue(14, 20), 127);

  // However far somebody sees, there is no more than the map.
  unit->radius = 1e9f;
  fog.RegisterUnit(unit);
  fog.Step(1);
  // The corner lies on the side away from the wall, so only the distance is tested.
  EXPECT_TRUE(fog.IsInLight(small.at(0, 0)));
}
