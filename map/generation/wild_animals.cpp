// The animals of a new map.
#include "defs/enums/terrain_type.h"
#include "defs/most_made.h"
#include "defs/thing_def.h"
#include "map/generation/map_sketch.h"
#include "map/map.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

// A herd around each centre.
void placeAnimals(MapSketch& s) {
  // Shared by all kinds and counted down for herd members as well as centres, whether or not an
  // animal is placed.
  int left = MostMade;
  for (auto& data : s.biome->Animals) {
    auto suits = [&](int key) {
      TerrainDef* ground = s.ground[key];
      if (ground->Abstract || s.home[key]) return false;
      return data->Terrains ? data->Terrains.Contains(ground->Name) : ground->TerrainType == g_emTerrainType::Ground;
    };
    auto put = [&](int key) {
      if (!s.ground[key]->Abstract && !s.home[key] && s.ground[key]->PathCost <= 99)
        ThingMgr::Instance->AddNpc(data->AnimalName, key, s.map);
    };
    // A Count of 4 gives 12 centres on a map of scale 3.
    for (int i = 0; i < s.scale * data->Count && left-- > 0; ++i) {
      int key = 0;
      // If no try suits, the last cell drawn is kept. put then refuses it if it is abstract, home
      // or too costly to cross, but does not ask for the kind's own terrains.
      for (int tries = 0; tries < 50; ++tries)
        if (key = World::RandomRange(1, s.count); suits(key)) break;
      put(key);
      if (data->ClusterRadius <= 0) continue;
      List<int> around = GridMgr::Inst->GetAroundGrid(key, data->ClusterRadius);
      for (int k = 0; k < World::RandomRange(0.5f, 1.1f) * data->ClusterCount && left-- > 0; ++k)
        if (int member = around[World::RandomRange(0, around.Count())]; suits(member)) put(member);
    }
  }
}

}  // namespace Tolvaran
