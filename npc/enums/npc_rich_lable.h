/*
 * Five steps of wealth in rising order, with Normal in the middle at 2.
 */
#pragma once

namespace Tolvaran {

enum class g_emNpcRichLable { Poorest, Poor, Normal, Rich, Richest };

}  // namespace Tolvaran
