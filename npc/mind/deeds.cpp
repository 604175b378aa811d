#include "npc/mind/deeds.h"

#include "npc/npc.h"

namespace Tolvaran {

void finishLesson(int) { LATER("lessons of the tutorial"); }

bool ofThePlayer(Npc* npc) { return npc->get_IsRealPlayerThing(); }

}  // namespace Tolvaran
