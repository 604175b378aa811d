/*
 * Names the ways a path may end, None being zero.
 */
#pragma once

namespace Tolvaran {

enum class g_emPathEndMode { None, OnPos, Touch, TouchOnly, AroundTouchOnly, Immediately };

}  // namespace Tolvaran
