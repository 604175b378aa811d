#pragma once
#include <vector>

namespace Tolvaran {

class ItemThing;
class Npc;

// What a monster has on it beyond meat and hide falls to the ground.
std::vector<Ref<ItemThing>> dropSpoils(Npc& monster);

}  // namespace Tolvaran
