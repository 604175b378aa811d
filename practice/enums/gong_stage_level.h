/*
 * Numbers the stage levels in rising order; secret arts start out with Qi, 1.
 */
#pragma once

namespace Tolvaran {

enum class g_emGongStageLevel { None, Qi, Dan1, Dan2, God, God2 };

}  // namespace Tolvaran
