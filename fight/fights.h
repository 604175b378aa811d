/*
 * Tells whether an NPC is fighting; null or bodiless means no.
 */
#pragma once
#include "fight/fight_body.h"
#include "npc/npc.h"

namespace Tolvaran {

inline bool fights(Npc* npc) { return npc && npc->FightBody && npc->FightBody->IsFighting; }

}  // namespace Tolvaran
