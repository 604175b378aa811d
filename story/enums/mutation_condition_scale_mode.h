#pragma once

namespace Tolvaran {

enum class g_emMutationConditionScaleMode { None, Skip, Lerp, Divide };

}  // namespace Tolvaran
