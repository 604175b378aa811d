#pragma once
#include "defs/terrain_def.h"
#include "defs/thing_def.h"
#include "map/map.h"
#include "things/buildings/building_thing.h"
#include "things/things_bag.h"

namespace Tolvaran {

// Whether a building that gives water has any: only tanks run dry.
inline bool hasWater(BuildingThing* building) {
  if (building->def->Name != "WaterTank") return true;
  return building->Bag && building->Bag->GetItemCount("Item_Water") > 0;
}

// Open water that the player has seen, for TerrainData::FindTerrain.
inline auto seenWater(Map* map) {
  return [map](TerrainDef* ground, int key) { return ground && ground->get_IsWater() && !map->IsInDark(key, true); };
}

}  // namespace Tolvaran
