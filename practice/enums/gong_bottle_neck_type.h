/*
 * Numbers the kinds of bottleneck, from None, 0, to Die, 9.
 */
#pragma once

namespace Tolvaran {

enum class g_emGongBottleNeckType { None, Chance, Explore, Work, Gold, Thunder, God, GodCity, FuPractice, Die };

}  // namespace Tolvaran
