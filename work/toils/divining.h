#pragma once
// What a diviner sees is told to the player.

namespace Tolvaran {

class Npc;

void divineEvent(Npc* diviner);
void divineJourney(Npc* diviner);

}  // namespace Tolvaran
