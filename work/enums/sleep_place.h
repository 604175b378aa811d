/*
 * Where one sleeps, numbered from None at 0.
 */
#pragma once

namespace Tolvaran {

enum class g_emSleepPlace { None, Skip, Bed, Ground, Misc };

}  // namespace Tolvaran
