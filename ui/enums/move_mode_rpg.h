/*
 * Choices of input for movement: keyboard, mouse, or all.
 */
#pragma once

namespace Tolvaran {

enum class g_emMoveMode_RPG { All, Keyboard, Mouse };

}  // namespace Tolvaran
