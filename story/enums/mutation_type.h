#pragma once

namespace Tolvaran {

enum class g_emMutationType { None, Constant, Unstable, YinYang };

}  // namespace Tolvaran
