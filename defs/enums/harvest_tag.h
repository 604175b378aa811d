/*
 * Names ways to harvest a thing; None is the zero value.
 */
#pragma once

namespace Tolvaran {

enum class g_emHarvestTag { None, SquatCollection, StandCollection, Harvest, Cut, Dig, Slaughter, Open };

}  // namespace Tolvaran
