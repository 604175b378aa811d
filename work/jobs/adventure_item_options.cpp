/*
 * Turns an adventure order on an item into a list of toils that lead the worker to it and then
 * eat, equip or pick it up. A target that is not an item gives a null list. Equipping and picking
 * up also act outside the list, where the item's fate depends on how the toils went.
 */
#include "work/jobs/adventure_item_options.h"

#include "npc/npc.h"
#include "things/item_thing.h"
#include "things/things_bag.h"
#include "work/jobs/adventure_options.h"
#include "work/jobs/job_base.h"
#include "work/toils/carry_toils.h"
#include "work/toils/eating_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/toil_base.h"
#include "work/toils/toil_goto.h"
#include "world/rpg/adventure_screen.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

using Toils = JobBase::Toils;

Toils JobRPGEat::plan() {
  auto item = as<ItemThing>(target);
  if (!item) return nullptr;
  // Until the eater is there, nobody else takes it.
  Toils toils{new ToilLockThing(item, 1), ToilGoto::GotoGrid(item->Key, g_emPathEndMode::Touch)->SetMoveLock(true),
              new ToilLockThing(item, 1, true)};
  // An item that lies in a bag needs a toil of its own to take it out before it can be picked up.
  if (item->InWhoseBag > 0) toils.Add(new ToilItemShelfPick(item));
  toils.Add((new ToilPickUp(item, 1))->SetFlag(NOFLY));
  toils.Add(new ToilEatItem);
  return toils;
}

Toils JobRPGEquip::plan() {
  auto item = as<ItemThing>(target);
  if (!item) return nullptr;
  Toils toils = approach();
  toils.Add(new ToilEquipItem(item));
  return toils;
}

// Each toil that begins overwrites the copy, so done() compares with what was there just before
// the latest one, which is ToilEquipItem once the list has reached its end.
void JobRPGEquip::OnToilBegin(ToilBase* toil) {
  JobRPGOptBase::OnToilBegin(toil);
  before_ = Worker->Bag->m_lisItems.copy();
}

// What was worn before has fallen to the ground, and would be lost there when the party leaves.
void JobRPGEquip::done() {
  for (auto& item : before_) {
    Ref<ItemThing> old = Worker->Bag->m_lisItems.Contains(item) ? nullptr : item->GetRPGSourceItem(Worker);
    if (old && old->AtG) RPGMapMgr::Instance->KeepThing(old);
  }
}

Toils JobRPGPickup::plan() {
  auto item = as<ItemThing>(target);
  if (!item) return nullptr;
  Toils toils = approach();
  toils.Add(new ToilPickUp(item, 0));
  return toils;
}

void JobRPGPickup::OnLeaveJob(KStateQUnit* unit) {
  JobRPGOptBase::OnLeaveJob(unit);
  Ref<ItemThing> item = Worker->get_ItemInHand();
  if (!Did || !item) return;
  // The bag has taken the item, so the hand only lets go of it. If the bag refuses, the item goes
  // back on the map with the pickup option, so that it can be chosen again.
  if (RPGMapMgr::Instance->PickBagThing(item)) return Worker->set_ItemInHand(nullptr);
  Worker->ClearHand();
  RPGMapMgr::Instance->SetMapThing(item, {RPGMapMgr::PICKUP_OPT});
}

}  // namespace Tolvaran

#include "work/jobs/adventure_item_options.inc"
