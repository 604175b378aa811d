/*
 * Lists an NPC's equipment by asking for the item at each value of g_emEquipType; treasuresOf
 * narrows that list by carry index.
 */
#include "world/people/belongings.h"

#include "core/object/class.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "things/item_thing.h"

namespace Tolvaran {

List<Ref<ItemThing>> belongingsOf(Npc* npc) {
  auto items = List<Ref<ItemThing>>::make();
  // Without equipment the list is empty, not null.
  if (!npc->Equip) return items;
  const EnumInfo& places = *findEnum("g_emEquipType");
  for (int i = 0; i < places.count; ++i)
    if (ItemThing* item = npc->Equip->GetEquipReal(g_emEquipType(places.values[i].second));
        item && !npc->Equip->IsNormalWeapon(item) && !items.Contains(item))
      items.Add(item);
  return items;
}

List<Ref<ItemThing>> treasuresOf(Npc* npc) {
  auto treasures = List<Ref<ItemThing>>::make();
  for (auto& item : belongingsOf(npc))
    if (item->JHNpcCarryIndex > 0) treasures.Add(item);
  return treasures;
}

}  // namespace Tolvaran
