#pragma once
#include "npc/npc.h"

namespace Tolvaran {

// One of the sect's people, neither a puppet nor a zombie of theirs
inline bool isOurOwn(const Npc* npc) {
  return npc->get_IsRealPlayerThing() && !npc->get_IsPuppet() && !npc->get_IsZombie();
}

}  // namespace Tolvaran
