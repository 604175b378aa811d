#pragma once

namespace Tolvaran {

enum class g_emSpreadKind { None, Fire, Count };

}  // namespace Tolvaran
