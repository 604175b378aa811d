/*
 * Numbers the element types, with a jump from OtherItem at 10 to Item.
 */
#pragma once

namespace Tolvaran {

enum class g_emRPG_Element_Type {
  None,
  All,
  Npc,
  Mine,
  Plant,
  Building,
  Trap,
  Drug,
  Food,
  Equip,
  OtherItem,
  Item = 15
};

}  // namespace Tolvaran
