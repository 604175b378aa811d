/*
 * Names four directions, clockwise from Up (1) to Left (4).
 */
#pragma once

namespace Tolvaran {

enum class g_emThingDir { None, Up, Right, Down, Left };

}  // namespace Tolvaran
