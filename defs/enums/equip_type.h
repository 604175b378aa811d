/*
 * Numbers the places for equipment, with the extra ones in ranges of their own between a Begin and
 * an End marker.
 */
#pragma once

namespace Tolvaran {

enum class g_emEquipType {
  None,
  Weapon,
  AtkFabao,
  Hat,
  Clothes,
  Trousers,
  Esoterica,
  Cape,
  Horse,
  // The markers are no places themselves: AtkFabao2 is 81 and AtkFabao6 85, so a range test must
  // leave out both 80 and 86.
  _ExtraAtkFabaoBegin = 80,
  AtkFabao2,
  AtkFabao3,
  AtkFabao4,
  AtkFabao5,
  AtkFabao6,
  _ExtraAtkFabaoEnd,
  _FuBegin = 100,
  Fu1,
  Fu2,
  Fu3,
  Fu4,
  Fu5,
  Fu6,
  _FuEnd,
  _ToolBegin = 1000,
  Tool1,
  Tool2,
  Tool3,
  Tool4,
  Tool5,
  Tool6,
  _ToolEnd,
  _BagCellBegin = 2000,
  Cell1,
  Cell2,
  Cell3,
  Cell4,
  Cell5,
  Cell6,
  _BagCellEnd
};

}  // namespace Tolvaran
