/*
 * Numbers the roles of enemies from None at 0 to Defender at 4.
 */
#pragma once

namespace Tolvaran {

enum class g_emEnemyType { None, Attacker, Joiner, PlayerAttacker, Defender };

}  // namespace Tolvaran
