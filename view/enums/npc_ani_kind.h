#pragma once

namespace Tolvaran {

enum class g_emNpcAniKind { Idle, Move };

}  // namespace Tolvaran
