#pragma once

namespace Tolvaran {

enum class g_emModifierType { Normal, New };

}  // namespace Tolvaran
