#pragma once

namespace Tolvaran {

enum class g_emMutationNpcStatsClearMode { None, Skip, Key, Npc, Total };

}  // namespace Tolvaran
