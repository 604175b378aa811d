/*
 * Lists the tags of the workshop, in two groups with `_Count` between them.
 */
#pragma once

namespace Tolvaran {

enum class WorkShopTag {
  OtherWorld,
  Reincarnation,
  Gong,
  Esoterica,
  Elixir,
  Item,
  Equipment,
  Building,
  Beautify,
  Function,
  Usability,
  Integrated,
  Blueprint,
  Content,
  Adventure,
  // Equals 15, the number of tags above it. Those below aren't counted.
  _Count,
  Language,
  ExcludeVelmora,
  EsotericaToOtherWorld,
  ElixirToOtherWorld,
  ItemToOtherWorld,
  EquipmentToOtherWorld,
  NonChinese,
  VORRELDLC,
  ZEVEZEROR
};

}  // namespace Tolvaran
