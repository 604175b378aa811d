/*
 * Gives names to numbers that count up from 0 in the order written, since no value is spelled out.
 * A new name put in the middle would shift those after it, so additions belong at the end.
 */
#pragma once
// Enumerations of this folder. Their numbers stand in saves and scripts.

namespace Tolvaran {

enum class MiniMapType { None, Mine, Wall, Building };
// _Count is 16, the number of parts before it; the three names after it start at 17 and fall
// outside a loop up to _Count.
enum class NpcRolepaintPart {
  SP,
  BZ,
  Body,
  Cloth,
  MonsterRight,
  Head,
  LeftEye,
  RightEye,
  Mouth,
  Nose,
  Eyebrows,
  Beard,
  Hair,
  Topknot,
  Ear,
  MonsterLeft,
  _Count,
  YinJi,
  BaHen,
  FaceDemage
};
enum class g_emNpcAniKind { Idle, Move };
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
