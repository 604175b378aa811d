/*
 * Names the shapes of a selection; None is the zero value.
 */
#pragma once

namespace Tolvaran {

enum class g_emSelectMode { None, Single, Line, Straight, Rect, Ellipse, Path };

}  // namespace Tolvaran
