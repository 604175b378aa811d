#pragma once
#include "things/plants/plant_thing.h"

namespace Tolvaran {

// Which of the pictures of its stages a spirit plant has reached. Others have none.
inline int spiritStageOf(const PlantThing& plant) {
  if (!plant.get_IsLingTex()) return 0;
  return plant.HarvestProgress >= 100  ? 4
         : plant.HarvestProgress >= 50 ? 3
         : plant.GrowProgress >= 100   ? 2
                                       : plant.GrowProgress >= 50;
}

}  // namespace Tolvaran
