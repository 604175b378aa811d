/*
 * Numbers what can be selected; Count must stay last to equal the number of entries before it.
 */
#pragma once

namespace Tolvaran {

enum class g_emSelectThingSort {
  None,
  Virtual,
  Npc,
  Item,
  Building,
  Plant,
  StorageSpace,
  PlantSpace,
  RoomSpace,
  TangSpace,
  VBuilding,
  BreedingSpace,
  MapFlagSpace,
  TradeSpace,
  Count
};

}  // namespace Tolvaran
