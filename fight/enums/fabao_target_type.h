/*
 * Lets a target tell whether it is a body or a treasure.
 */
#pragma once

namespace Tolvaran {

enum class g_emFaBaoTargetType { None, FightBody, FaBao };

}  // namespace Tolvaran
