/*
 * Sorts items into broad kinds; None is the zero value.
 */
#pragma once

namespace Tolvaran {

enum class g_emItemKind { None, Material, Equipment, Consumable, Practice };

}  // namespace Tolvaran
