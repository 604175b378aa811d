#pragma once
// Who would win a fight, in words. They are shown on lacquer.

namespace Tolvaran {

class Npc;
class Thing;

namespace Actions {

Str oddsOfParty(const List<Ref<Thing>>& party, Npc* foe);  // empty: nobody needs to fear this foe
Str whoCanFight(Npc* foe);                                 // each who is here, the strongest first

}  // namespace Actions
}  // namespace Tolvaran
