/*
 * What fun can produce, numbered from None at 0.
 */
#pragma once

namespace Tolvaran {

enum class g_emFunProduceType { None, Music, Painting, Chess, Poem };

}  // namespace Tolvaran
