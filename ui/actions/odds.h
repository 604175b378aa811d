#pragma once
// Who would win a fight, in words. They are shown on lacquer.

namespace Tolvaran {

class Npc;

namespace Actions {

Str whoCanFight(Npc* foe);  // each who is here, the strongest first; empty: nobody needs to fear this foe
Str howItGoes(const std::vector<Npc*>& ours);  // while they fight; else empty

}  // namespace Actions
}  // namespace Tolvaran
