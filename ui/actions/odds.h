#pragma once
// Who would win a fight, in words. They are shown on lacquer.

namespace Tolvaran {

class Npc;

namespace Actions {

Str whoCanFight(Npc* foe);              // each who is here, the strongest first; empty: nobody needs to fear this foe
Str howItGoes(std::vector<Npc*> ours);  // for those of ours who fight; empty: nobody does
Str howItGoesAgainst(Npc* foe);         // while some of ours fight him; else empty

}  // namespace Actions
}  // namespace Tolvaran
