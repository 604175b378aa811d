#pragma once

namespace Tolvaran {

enum class g_emTreasureBookCountKind {
  None,
  MakeItem,
  Build,
  Plant,
  OpenPage,
  SetVipWork,
  CreateArea,
  EquipItem,
  EatItem,
  SetOwner,
  FinishedCMD,
  Trade,
  Special
};

}  // namespace Tolvaran
