/*
 * Ways of moving for characters in RPG maps; None is 0, Route 4.
 */
#pragma once

namespace Tolvaran {

enum class g_emRPGNpcAIMoveType { None, Free, Stay, Patrol, Route };

}  // namespace Tolvaran
