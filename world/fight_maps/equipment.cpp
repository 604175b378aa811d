/*
 * Moves equipment and other things between the sect's world and that of a fight without losing
 * them or giving one id to two. What departs is taken off its wearer, its bag and the list of
 * things, yet lives on until its last reference goes. What arrives is registered away from the
 * ground first, and only then loaded and tied to its locks and modifiers.
 */
#include "world/fight_maps/equipment.h"

#include "defs/enums/npc_specail_flag.h"
#include "game/runtime_var.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "story/modifiers/modifier_base.h"
#include "things/item_thing.h"
#include "things/steps/item_steps.h"
#include "things/thing.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "work/lock_tool.h"
#include "world/fight_maps/fight_map_data.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/trade/school_trade_data.h"

namespace Tolvaran {

using Flag = g_emNpcSpecailFlag;

// Returns a list of its own, so that a caller may unequip while looping over it, as
// withdrawFromWearer does.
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

void enterOffMap(Thing* thing) {
  // Set before AddThing, so that the thing is registered as lying nowhere.
  thing->AtG = false;
  thing->m_SpaceID = 0;
  ThingMgr::Instance->AddThing(thing);
  // Has to follow AddThing, since an id of 0, as enterFound leaves it, is only replaced there.
  for (auto& lock : {thing->Lock, thing->CMDLock})
    if (lock) lock->OwenerID = thing->ID;  // which may be a new one
  thing->AfterLoad();
  if (auto npc = as<Npc>(thing))
    for (auto& modifier : npc->PropertyMgr->m_lisModifiers.copy()) modifier->giveToMap();
}

void enterFound(Thing* thing) {
  // The old number is kept aside, so that followFound can lead whatever was noted under it to the
  // new one.
  const int former = std::exchange(thing->ID, 0);
  thing->sort = 0;
  enterOffMap(thing);
  RuntimeVar::get_Var()->followFound(former, thing->ID);
}

// Takes the old item out of the world, as its pack is the item now. It isn't destroyed: what is known under its id,
// like its spirit, goes on.
void withdraw(ItemThing* old) {
  // Holds the item while bag and list let go of it; IsValid is still written afterwards.
  Ref<ItemThing> kept = old;
  if (Npc* owner = Npc::byId(old->InWhoseBag)) owner->Bag->RemoveItemInList(old);
  ThingMgr::Instance->RemoveThingInList(old);
  old->IsValid = false;
}

void withdrawFromWearer(ItemThing* old) {
  if (Npc* owner = Npc::byId(old->InWhoseBag))
    for (auto& worn : wornBy(owner))
      if (worn.item == old) takeOff(owner, worn);
  withdraw(old);
}

void removeLost(ItemThing* item) {
  // A loan goes back to its lender only if its time is up by the home clock: with TolSecond 600,
  // ReturnSec 500 is returned and 700 isn't.
  auto loan = item->GetStep<ThingStep::ReturnFbToRent>();
  if (loan && FightMapMgr::MainMap && loan->ReturnSec <= FightMapMgr::MainMap->TolSecond)
    SchoolTradeData::RentFabaoReturn(item);
  ThingMgr::Instance->RemoveThing(item);
}

ItemThing* relicLeftBy(Npc* god) {
  // Both have to name each other, so an id that now belongs to something else yields null.
  auto relic = as<ItemThing>(ThingMgr::Instance->FindThingByID(god->CheckSpecialFlag(Flag::GodFabaoID)));
  const bool his = relic && relic->CheckSpecialFlag(Flag::GodFabaoOwnerID) == god->ID;
  return his && relic->IsValid && relic->AtG ? relic : nullptr;
}

}  // namespace Tolvaran
