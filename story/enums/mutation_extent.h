#pragma once

namespace Tolvaran {

enum class g_emMutationExtent { None, Shallow, Middle, Deep };

}  // namespace Tolvaran
