/*
 * Picks the effect that a foot leaves on a cell from its snow and its terrain, or none.
 */
#include "map/footprints.h"

#include "defs/terrain_def.h"
#include "game/stage/effect_ids.h"
#include "game/stage/stage.h"
#include "map/map.h"
#include "map/snow_data.h"
#include "map/terrain_data.h"

namespace Tolvaran {

void showStep(Map& map, int key, Vec3 place) {
  constexpr int Deep = 120, CoversWater = 200;
  const int snow = map.Snow ? map.Snow->GetSnow(key) : 0;
  TerrainDef* ground = map.Terrain ? map.Terrain->GetTerrain(key) : nullptr;
  // Snow of 150 on water still ripples, since it is below 200; at 200 or more it takes a
  // footprint.
  if (snow < CoversWater && ground && ground->get_IsWater())
    Stage::Get().ShowEffect(EffectId::WaterRipple, place, 3);
  else if (snow >= Deep)
    Stage::Get().ShowEffect(EffectId::Footprint, place, 5);
}

}  // namespace Tolvaran
