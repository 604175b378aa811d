/*
 * Sorts weapons into kinds; None is the zero value.
 */
#pragma once

namespace Tolvaran {

enum class g_emWeaponKind { None, Sword, Spear, Glove, Bow, Double };

}  // namespace Tolvaran
