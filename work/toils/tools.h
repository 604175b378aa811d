#pragma once

namespace Tolvaran {

class ItemThing;
class Npc;

bool hasTool(Npc* npc, const Str& name);
void showTool(Npc* npc, const Str& name);  // in its hands
void putToolAway(Npc* npc);
// An ancient chest among what was dug out brings more than luck.
void foundStoneBox(Npc* npc, const List<Ref<ItemThing>>& items);

}  // namespace Tolvaran
