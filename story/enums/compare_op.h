#pragma once

namespace Tolvaran {

enum class g_emCompareOp { None, Greater, Less, GreaterEqual, LessEqual, Equal, NotEqual };

}  // namespace Tolvaran
