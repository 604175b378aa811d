/*
 * Numbers the kinds of god city building, from None, 0, to MakeGuard, 3.
 */
#pragma once

namespace Tolvaran {

enum class g_emGodCityBuildingKind { None, Normal, Guard, MakeGuard };

}  // namespace Tolvaran
