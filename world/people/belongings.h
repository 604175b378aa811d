#pragma once

namespace Tolvaran {

class ItemThing;
class Npc;

// All that somebody wears and carries, in the order of its places, but not fists or claws.
List<Ref<ItemThing>> belongingsOf(Npc* npc);
// Those of them that somebody of the outer world is known for.
List<Ref<ItemThing>> treasuresOf(Npc* npc);

}  // namespace Tolvaran
