#pragma once
#include "map/map.h"
#include "npc/npc.h"
#include "things/item_thing.h"

namespace Tolvaran {

// Whether the NPC can walk to a cell, or next to it, as far as the player has seen.
inline bool canReach(Npc* npc, int key, g_emPathEndMode mode) {
  return npc->get_map()->CheckPath(npc, key, mode, {.any = true}) > 0;
}
// Whether it can walk up to a thing that covers cells.
inline bool canTouch(Npc* npc, Thing* thing) {
  return thing->GetWalkAbleTouchGrid(npc->Key, {.any = true, .seen = true}) > 0;
}
// Whether others have reserved the whole stack.
inline bool allTaken(Thing* thing) {
  auto item = as<ItemThing>(thing);
  return item && item->get_FreeCount() < 1;
}

}  // namespace Tolvaran
