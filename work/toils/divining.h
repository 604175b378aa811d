#pragma once
// What a diviner sees is told to the player.

namespace Tolvaran {

void divineEvent(Npc* diviner);
void divineJourney(Npc* diviner);

}  // namespace Tolvaran
