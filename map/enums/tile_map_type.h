/*
 * Numbers the tile maps from 0, TerrainUnder, to 21, LowPlant; there is no None to stand for an
 * unset value.
 */
#pragma once

namespace Tolvaran {

enum class g_emTileMapType {
  TerrainUnder,
  TerrainTop,
  FloorEdge,
  Floor,
  FloorSnow,
  Area,
  PlantBuildingEdge,
  PlantBuilding,
  PlantBuildingTop,
  PlantBuildingRoof,
  LightObs,
  FogObs,
  MissileObs,
  Ling,
  SelectUI,
  BuildingUI,
  BuildingShowUI,
  BuildingShow,
  PathObs,
  TeachingUI,
  TrapUI,
  LowPlant
};

}  // namespace Tolvaran
