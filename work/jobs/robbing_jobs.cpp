/*
 * Robbing somebody or taking a thing, and searching a person. An item on the map is locked and
 * picked up like any other, while a bearer is followed and loses the first item of the bag in the
 * act "_PickItem". Either way the loot is in the robber's hand when the job ends, and OnLeaveJob
 * stows it. The search works without loot in hand: it strips the owner's equipment at the end.
 */
#include "work/jobs/robbing_jobs.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "defs/enums/equip_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/kinds_of_game.h"
#include "game/stage/stage.h"
#include "map/enums/path_end_mode.h"
#include "map/things_data.h"
#include "npc/npc_body_data.h"
#include "npc/npc_equip_data.h"
#include "story/progress/achievement_mgr.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/thing_class_base.h"
#include "things/things_bag.h"
#include "things/world_warehouse.h"
#include "work/orders/base_commands.h"
#include "work/orders/people_commands.h"
#include "work/orders/ritual_commands.h"
#include "work/toils/carry_toils.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/toil_goto.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/people/conversation.h"
#include "world/people/jianghu_mgr.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;
using Flag_ = g_emNpcSpecailFlag;

Thing* JobRobItem::target() const { return as<CommandRobItem>(CMD.get())->get_target(); }

JobBase::Toils JobRobItem::GetToilList() {
  Thing* it = target();
  GException::G_Assert(it, "nothing to rob");
  // Releases what the command itself had locked, under its negated id, before the job takes its
  // own lock.
  it->Lock->UnLockAllByOwner(-CMD->ID);
  Str what = TFMgr::Get("夺取物品");
  auto item = as<ItemThing>(it);
  // What isn't an item is taken for a bearer, and the rest of the robbery happens in onAct.
  if (!item) return {ToilGoto::GotoThing(it)->SetMoveLock(true), new ToilDo("_PickItem", 2, what, "ksLRDL")};
  // Takes all that is free: of a stack of 10 with 3 reserved, 7.
  int count = item->get_FreeCount();
  return {new ToilLockThing(item, count), ToilGoto::GotoGrid(item->Key, Mode_::Touch)->SetMoveLock(true),
          new ToilIdle(1, false, what, "gain"), new ToilLockThing(item, count, true), new ToilPickUp(item, count)};
}

// The first goes into the hand, the others fall to the ground.
bool JobRobItem::onAct(const Str& act, ToilDo*, bool did) {
  if (act != "_PickItem") return false;
  Thing* from = did && CMD ? target() : nullptr;
  // With nothing to take, the act still counts as handled and the hand stays empty.
  if (!from || !from->Bag || from->Bag->m_lisItems.empty()) return true;
  Ref<ItemThing> first = from->Bag->m_lisItems[0];
  // The item must leave its old bag before it comes into the robber's hand.
  first->DoDropFromBag();
  Worker->PickItem(first, false);
  FightMapMgr::Instance->NpcPickItem(Worker, first, from->Key);
  if (inAdventure()) RPGMapMgr::Instance->NpcPickItem(Worker, first, from->Key);
  return true;
}

void JobRobItem::OnEnterJob(KStateQUnit*) { Worker->AddSpecialFlag(Flag_::FLAG_NOTRUNAWAY); }
void JobRobItem::OnLeaveJob(KStateQUnit*) {
  // Takes back the flag set on entering, whether or not the robbery succeeded.
  Worker->SubSpecialFlag(Flag_::FLAG_NOTRUNAWAY);
  if (auto item = Did ? Worker->get_ItemInHand() : nullptr) {
    // An item that can be equipped in a bag cell goes from the hand into the bag; otherwise the
    // hand is cleared.
    if (Worker->EquipItem(item, g_emEquipType::_BagCellBegin))
      Worker->MoveItemInHand2Bag();
    else
      Worker->ClearHand();
  }
  // Finished also after a failed attempt, unlike the search below.
  if (CMD) CMD->FinishCommand();
}

JobBase::Toils JobSeachNpc::GetToilList() {
  GException::G_Assert(ownerAs<Npc>(), "nobody to search");
  // He goes to the cell where the owner was when the list was built, and doesn't follow him.
  return {ToilGoto::GotoGrid(owner()->Key, Mode_::Touch), new ToilIdle(5, false, TFMgr::Get("搜索"), "gain")};
}
void JobSeachNpc::OnLeaveJob(KStateQUnit*) {
  // A search that was broken off takes nothing and leaves the command open.
  if (!Did || !CMD) return;
  auto him = ownerAs<Npc>();
  JianghuMgr::Instance->noteRobbery(him);
  if (him->Equip) him->Equip->UnEquipAll(true);
  CMD->FinishCommand();
}

}  // namespace Tolvaran

#include "work/jobs/robbing_jobs.inc"
