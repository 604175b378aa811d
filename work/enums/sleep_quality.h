/*
 * How well one slept, numbered from None at 0.
 */
#pragma once

namespace Tolvaran {

enum class g_emSleepQuality { None, Skip, Good, Disturbed };

}  // namespace Tolvaran
