#pragma once
#include "map/map.h"
#include "npc/npc.h"
#include "things/item_thing.h"

namespace Tolvaran {

// Whether the NPC can walk to a cell, or next to it, as far as the player has seen.
inline bool canReach(Npc* npc, int key, g_emPathEndMode mode) {
  return npc->get_map()->CheckPath(npc, key, mode, false, true, true) > 0;
}
// Whether it can walk up to a thing that covers cells, also by ways that the player hasn't seen.
inline bool canTouch(Npc* npc, Thing* thing, bool unseen = true) {
  return thing->GetWalkAbleTouchGrid(npc->Key, false, unseen, true) > 0;
}
// Whether others have reserved the whole stack.
inline bool allTaken(Thing* thing) {
  auto item = as<ItemThing>(thing);
  return item && item->get_FreeCount() < 1;
}

}  // namespace Tolvaran
