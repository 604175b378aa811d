// Operations that are declared and not built yet.
#include "npc/npc_flag.h"

namespace Tolvaran {

NpcFlag::NpcFlag() {}
void SpecialFlagHandler::HandleFlag(Thing*, int, int, int) { LATER("handle flag"); }

}  // namespace Tolvaran
