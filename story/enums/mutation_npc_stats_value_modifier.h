#pragma once

namespace Tolvaran {

enum class g_emMutationNpcStatsValueModifier { None, Keep, GreaterOne, ScaleV, ScaleV_Floor, Check };

}  // namespace Tolvaran
