#pragma once

namespace Tolvaran {

enum class g_emKillKind { None, Skip, Kill, KillDie };

}  // namespace Tolvaran
