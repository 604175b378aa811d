#pragma once
#include "fight/fight_body.h"
#include "npc/npc.h"

namespace Tolvaran {

// Who struck him last: his killer, once he is dead.
inline Npc* lastHitter(const Npc& npc) { return npc.FightBody ? Npc::byId(npc.FightBody->LastHit) : nullptr; }

}  // namespace Tolvaran
