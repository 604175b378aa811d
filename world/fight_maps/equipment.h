#pragma once
// What the files of this folder ask of an NPC's equipment.
#include "npc/enums/equip_type.h"

namespace Tolvaran {

class ItemThing;
class Npc;

struct WornItem {
  g_emEquipType slot;
  Ref<ItemThing> item;

  bool isInBag() const { return slot > g_emEquipType::_BagCellBegin; }
};

std::vector<WornItem> wornBy(Npc* npc);        // in the order of the slots, without fists and claws
void takeOff(Npc* npc, const WornItem& worn);  // it is nowhere afterwards, and gives nothing

}  // namespace Tolvaran
