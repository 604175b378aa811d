#pragma once

namespace Tolvaran {

enum class g_emElementKind { None, Jin, Mu, Shui, Huo, Tu, Chaos };

}  // namespace Tolvaran
