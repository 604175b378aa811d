/*
 * Names the sides of a fight; None is the zero value.
 */
#pragma once

namespace Tolvaran {

enum class g_emFightCamp { None, Player, Friend, Enemy };

}  // namespace Tolvaran
