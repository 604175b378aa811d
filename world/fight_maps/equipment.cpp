#include "world/fight_maps/equipment.h"

#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "things/item_thing.h"
#include "things/things_bag.h"

namespace Tolvaran {

std::vector<WornItem> wornBy(Npc* npc) {
  std::vector<WornItem> worn;
  for (auto& [slot, item] : npc->Equip->m_mapEquips)
    if (item && !npc->Equip->IsNormalWeapon(item)) worn.push_back({g_emEquipType(slot), item});
  std::ranges::sort(worn, {}, &WornItem::slot);
  return worn;
}

void takeOff(Npc* npc, const WornItem& worn) {
  npc->Equip->UnEquipItem(worn.slot, false);
  npc->Bag->RemoveItem(worn.item);
}

}  // namespace Tolvaran
