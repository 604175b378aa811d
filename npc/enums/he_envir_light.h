/*
 * Light and shelter as separate bits: Dark with InRoom makes 5.
 */
#pragma once

namespace Tolvaran {

enum class g_emHEEnvirLight { None, Dark, Light, InRoom = 4, OutRoom = 8 };

}  // namespace Tolvaran
