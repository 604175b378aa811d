/*
 * Numbers the item types from zero; _Count, kept last, gives their number, 6.
 */
#pragma once

namespace Tolvaran {

enum class CustItemType { Dan, Cost, Armor, Weapon, OtherEquip, Esoterica, _Count };

}  // namespace Tolvaran
