/*
 * Numbers the kinds from None, 0; Count, 4, has to stay last.
 */
#pragma once

namespace Tolvaran {

enum class g_emSuperPartEquptKind { None, Attack, Defense, Effect, Count };

}  // namespace Tolvaran
