/*
 * Numbers eight directions from 1, straight ones first, after Null.
 */
#pragma once

namespace Tolvaran {

enum class g_emGridDir { Null, Up, Right, Down, Left, LeftUp, LeftDown, RightUp, RightDown };

}  // namespace Tolvaran
