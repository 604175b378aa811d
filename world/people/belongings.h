#pragma once

namespace Tolvaran {

class ItemThing;
class Npc;

// All that somebody wears and carries, in the order of its places, but not fists or claws.
List<Ref<ItemThing>> belongingsOf(Npc* npc);
// Of somebody's belongings, the treasures that he is known for in the outer world.
List<Ref<ItemThing>> treasuresOf(Npc* npc);

}  // namespace Tolvaran
