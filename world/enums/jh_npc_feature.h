/*
 * Numbers the features by position, None at 0 to Apathy at 6.
 */
#pragma once

namespace Tolvaran {

enum class g_emJHNpc_Feature { None, NoFeature, Weak, Naive, Greedy, Tenacity, Apathy };

}  // namespace Tolvaran
