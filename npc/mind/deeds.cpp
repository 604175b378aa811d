/*
 * Passes a lesson to PlayerNews and asks an NPC whether it is the player's.
 */
#include "npc/mind/deeds.h"

#include "npc/npc.h"
#include "things/player_news.h"

namespace Tolvaran {

void finishLesson(int task) { PlayerNews::learn(task); }

bool ofThePlayer(Npc* npc) { return npc->get_IsRealPlayerThing(); }

}  // namespace Tolvaran
