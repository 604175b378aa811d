#pragma once

namespace Tolvaran {

enum class g_emMutationNpcStatsMode { None, Max, Add };

}  // namespace Tolvaran
