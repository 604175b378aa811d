#pragma once
// Whether somebody gets to the thing that an order lies on.
#include "map/enums/path_end_mode.h"
#include "things/thing.h"
#include "work/orders/command.h"
#include "work/reach.h"

namespace Tolvaran {

inline bool ownerTouched(Command* cmd, Npc* npc) {
  return canReach(npc, cmd->get_OwnerThing()->Key, g_emPathEndMode::Touch);
}
inline bool ownerEntered(Command* cmd, Npc* npc) {
  return canReach(npc, cmd->get_OwnerThing()->Key, g_emPathEndMode::OnPos);
}

}  // namespace Tolvaran
