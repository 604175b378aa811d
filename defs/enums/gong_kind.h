#pragma once

namespace Tolvaran {

enum class g_emGongKind { Dao, God, Body, Soul };

}  // namespace Tolvaran
