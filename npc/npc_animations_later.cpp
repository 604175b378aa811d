// Operations that are declared and not built yet.
#include "npc/npc_animations.h"

namespace Tolvaran {

void NpcAnimations::Init() { LATER("init"); }

}  // namespace Tolvaran
