/*
 * Sorts things by type; None is the zero value.
 */
#pragma once

namespace Tolvaran {

enum class g_emThingType { None, Npc, Item, Plant, Building, Space, CMD };

}  // namespace Tolvaran
