/*
 * Changes several layers of a map, writes it as JSON, reads that into a second map and compares
 * the two. The loaded map takes the place of the first in the same small world, because AfterLoad
 * needs the world to complete what the text alone doesn't hold.
 */
#include "core/json/json.h"
#include "defs/enums/map_effect_kind.h"
#include "defs/terrain_def.h"
#include "map/effect_map_data.h"
#include "map/enums/map_property.h"
#include "map/enums/spread_kind.h"
#include "map/ling_map_data.h"
#include "map/spread_map_data.h"
#include "tests/support/small_map.h"

using namespace Tolvaran;

TEST(Map, ComesBackFromASaveAsItWas) {
  SmallMap small(20);
  Map& map = *small.map;
  map.Terrain->SetTerrain(small.at(4, 4), "DepthWater");
  for (int x : {6, 7}) map.Terrain->SetTerrain(small.at(x, 4), "Mud");
  for (int x : {6, 7, 9}) map.Terrain->SetTerrain(small.at(x, 4), "Floor_Wood");  // over two kinds of ground
  map.Ling->AddLingSource({small.at(9, 9)}, 200);
  map.Ling->addSourceOfThing(small.at(9, 12), 300);
  map.Spread->SetSpread(small.at(12, 12), g_emSpreadKind::Fire, 2);
  map.SetMapProperty(g_emMapProperty::TempAddV, 3);
  map.AddLifeArea(small.at(7, 7));
  map.BornSpace = {45, 46};
  map.AddAnimalCall("Rabbit", 50);
  std::string text = toJson(&map);

  Ref<Map> loaded = fromJson<Map>(text);
  // The world and the map must know each other before AfterLoad runs.
  small.world->map = loaded;
  loaded->World = small.world;
  loaded->AfterLoad();
  EXPECT_EQ(loaded->Terrain->GetTerrain(small.at(4, 4))->Name, "DepthWater");
  EXPECT_FALSE(loaded->CheckGridWalkAble(small.at(4, 4)));
  EXPECT_EQ(loaded->Ling->GetLing(small.at(9, 9)), 200);
  EXPECT_TRUE(loaded->Ling->cells()[small.at(9, 9)].issource);
  EXPECT_FALSE(loaded->Ling->cells()[small.at(9, 12)].issource) << "it outlasts what brought it";
  EXPECT_EQ(loaded->Spread->GetSpreadPower(small.at(12, 12), g_emSpreadKind::Fire), 2);
  EXPECT_EQ(loaded->Spread->GetSpreadCount(g_emSpreadKind::Fire), 1);
  // The warmth belongs to the effect layer, but the fire in the spread layer has to bring it along
  // after loading.
  EXPECT_GT(loaded->Effect->GetEffect(small.at(12, 12), g_emMapEffectKind::Tempture, 0), 50) << "its fire is cold";
  EXPECT_EQ(loaded->AnimalData[0]->name, "Rabbit");
  // Writing the loaded map must give the same text, so nothing was lost or added twice on the way.
  EXPECT_EQ(toJson(loaded), text);
  loaded->Destroy();
  // Gives the small world back the map it made, now that the loaded one is destroyed.
  small.world->map = small.map;
}
