/*
 * Gives each tile flag its own bit, so that several fit into one number.
 */
#pragma once

namespace Tolvaran {

enum class eTileFlags { None, Updated, Rot90, FlipV = 4, FlipH = 8 };

}  // namespace Tolvaran
