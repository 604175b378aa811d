/*
 * Names plant states from 0, so a zero-initialised one is Hide.
 */
#pragma once

namespace Tolvaran {

enum class g_emPlantState { Hide, Growing, Riping, Riped, Wither, HarvestedDie, FireDie };

}  // namespace Tolvaran
