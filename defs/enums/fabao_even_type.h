/*
 * Numbers the kinds of fabao events from None at 0 to Other at 13.
 */
#pragma once

namespace Tolvaran {

enum class FabaoEvenType {
  None,
  KillCount,
  SoulCrystalYou,
  SoulCrystalLing,
  SoulCrystal,
  Carry,
  UseNpcJing,
  UseNpcLing,
  BrokenNeck,
  BrokenNeckElement,
  RefiningDan,
  MapStay,
  Trance,
  Other
};

}  // namespace Tolvaran
