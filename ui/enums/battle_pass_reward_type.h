/*
 * Tells rewards that are game things from cosmetic ones.
 */
#pragma once

namespace Tolvaran {

enum class g_emBattlePassRewardType { GameThing, Cosmetics };

}  // namespace Tolvaran
