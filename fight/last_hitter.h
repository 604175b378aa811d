#pragma once
#include "fight/fight_body.h"
#include "npc/npc.h"

namespace Tolvaran {

// Who struck it last: its killer, once it is dead.
inline Npc* lastHitter(const Thing& thing) { return thing.FightBody ? Npc::byId(thing.FightBody->LastHit) : nullptr; }

}  // namespace Tolvaran
