/*
 * Numbers the mind state levels so that each value equals its level, 0 to 6.
 */
#pragma once

namespace Tolvaran {

enum class g_emMindStateLevel { Lv0, Lv1, Lv2, Lv3, Lv4, Lv5, Lv6 };

}  // namespace Tolvaran
