/*
 * Names the commands of the user interface. There is no None: a zeroed value means Log. The values
 * follow from the order of the names, so one inserted in the middle shifts the numbers of those
 * after it.
 */
#pragma once

namespace Tolvaran {

enum class g_emUICommandType {
  Log,
  Mine,
  Cutoff,
  Harvest,
  Dismantle,
  AreaStorage,
  AreaPlant,
  DiscipleAreaPlant,
  RemoveFloor,
  RemoveStorageArea,
  RemovePlantArea,
  RemoveDiscipleAreaPlant,
  CancelCMD,
  Explore,
  OutFire,
  Hunting,
  Melting,
  AreaTang,
  RemoveTangArea,
  ClearPlant,
  ClearBuilding,
  ClearItem,
  ClearMine,
  ClearFloor,
  AreaBreeding,
  RemoveAreaBreeding,
  MapFlagArea,
  RemoveMapFlagArea,
  RoomArea,
  RemoveRoomArea,
  BlueprintCreat,
  BlueprintBuilding,
  AreaTrade,
  RemoveAreaTrade,
  AreaTrap,
  RemoveAreaTrap,
  AddNpcPathKey,
  ClearBuildingCMD,
  ReBuilding,
  ItemBan
};

}  // namespace Tolvaran
