/*
 * Ranks on both sides of None at 0, from -4 up to 4.
 */
#pragma once

namespace Tolvaran {

enum class g_emPrestigeRank { Rank23 = -4, Rank22, Rank21, Rank01, None, Rank0, Rank11, Rank12, Rank13 };

}  // namespace Tolvaran
