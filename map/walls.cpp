/*
 * Tells by CanMakeRoom whether a building or plant parts rooms, and counts such things in one
 * cell.
 */
#include "map/walls.h"

#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "map/things_data.h"
#include "things/thing.h"

namespace Tolvaran {

bool isWall(Thing* thing) {
  // Building data decides alone; plant data is read only without it.
  if (BuildingData* building = thing->def->Building) return building->CanMakeRoom > 0;
  PlantData* plant = thing->def->Plant;
  return plant && plant->CanMakeRoom > 0;
}

int wallsAt(const ThingsData& things, int key) {
  int count = 0;
  for (auto type : {g_emThingType::Building, g_emThingType::Plant})
    if (Thing* there = things.GetThingAtGrid(key, type)) count += isWall(there);
  return count;
}

}  // namespace Tolvaran
