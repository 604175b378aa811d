/*
 * Ranks fengshui from Best at 1 to Worst at 6, so lower is better, except None.
 */
#pragma once

namespace Tolvaran {

enum class g_emFengshuiRank { None, Best, VeryGood, Good, Bad, VeryBad, Worst };

}  // namespace Tolvaran
