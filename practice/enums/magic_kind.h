/*
 * Numbers the kinds of magic, from None, 0, to VeryBad, 3.
 */
#pragma once

namespace Tolvaran {

enum class g_emMagicKind { None, Good, Bad, VeryBad };

}  // namespace Tolvaran
