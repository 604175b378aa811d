#pragma once

namespace Tolvaran {

class ItemThing;
class Npc;

// What a strike with this weapon in hand does. Monsters strike as hard as they are, whatever their luck.
float blowOf(Npc& npc, ItemThing& weapon, float luck = 1);

// What decides a fight, as far as it can be told before.
struct Might {
  float endures = 0;   // damage
  float strikes = 0;   // damage in a second
  float flying = 0;    // the part of these strikes that treasures do
  float recovers = 0;  // of what it endures, in a second
  Might& operator+=(const Might& other);
};

Might mightOf(Npc& npc);
// Above 1: ours win, and the more of them are left the higher it is.
float oddsOf(const Might& ours, const Might& theirs);

}  // namespace Tolvaran
