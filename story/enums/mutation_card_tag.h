#pragma once

namespace Tolvaran {

enum class g_emMutationCardTag { None, Constant, Unstable, Yin, Yang, Misc };

}  // namespace Tolvaran
