#pragma once
// What journeys to other maps ask of an NPC's equipment.
#include "defs/enums/equip_type.h"

namespace Tolvaran {

class ItemThing;
class Npc;
class Thing;

struct WornItem {
  g_emEquipType slot;
  Ref<ItemThing> item;

  bool isInBag() const { return slot > g_emEquipType::_BagCellBegin; }
};

std::vector<WornItem> wornBy(Npc* npc);        // in the order of the slots, without fists and claws
void takeOff(Npc* npc, const WornItem& worn);  // it is nowhere afterwards, and gives nothing
void enterOffMap(Thing* thing);                // one that has just been unpacked
void enterFound(Thing* thing);                 // likewise, with a number of this world
void withdraw(ItemThing* old);                 // its pack takes its place
void withdrawFromWearer(ItemThing* old);       // whoever wears it now
void removeLost(ItemThing* item);              // over there it was lost, or went back to whoever had lent it
ItemThing* relicLeftBy(Npc* god);              // lies on this map; he can't make another, so it has to come along

}  // namespace Tolvaran
