/*
 * Tells kinds of replay data apart by position, from MouseOnMap at 0 to StorageChoice at 20.
 */
#pragma once

namespace Tolvaran {

enum class g_emReplayDataType {
  MouseOnMap,
  ChangeMode,
  BuildingProduce,
  ThingBnt,
  NpcJob,
  SchoolPlan,
  PlantArea,
  StorageArea,
  NpcRandom,
  MapButton,
  Order,
  Magic,
  ProduceTask,
  Setting,
  Pick,
  Speed,
  Press,
  Key,
  Pointer,
  Saved,
  StorageChoice
};

}  // namespace Tolvaran
