/*
 * Lets a unit eat or drink, feed another or put on a piece of equipment. A meal takes effect when
 * its toil is left, not while time passes, so an interrupted ToilEatItem uses nothing up. It locks
 * one unit of its item on entering or after loading, and unlocks it on leaving. Feeding works
 * alike, with the eater held still between entering and leaving.
 */
#include "work/toils/eating_toils.h"

#include "assets/tf_mgr.h"
#include "defs/enums/gong_kind.h"
#include "game/stage/stage.h"
#include "map/areas/area_room.h"
#include "map/map.h"
#include "npc/npc.h"
#include "npc/npc_skill_data.h"
#include "npc/population/npc_mgr.h"
#include "story/modifiers/modifier_base.h"
#include "story/progress/achievement_ids.h"
#include "story/progress/achievement_mgr.h"
#include "things/has_tag.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/things_bag.h"
#include "work/jobs/job_base.h"
#include "work/orders/need_commands.h"

namespace Tolvaran {

// --- Eating and drinking ---

bool ToilEatItem::isBowl() const { return hasTag(target, "BowlFood"); }

Str ToilEatItem::GetDesc() { return formatText(TFMgr::Get("享用:{0}"), target ? target->GetName() : Str()); }
void ToilEatItem::OnNpcStoryTrigger() {
  if (!target) return;  // after loading, its mod may be gone
  NpcMgr::Instance->TriggerNpcStory(drink ? "Drink" : "Eat", npc, nullptr, target->GetName());
}

// Goes through the bag into the hand, so that a made-up item is then locked, eaten and cleared
// away like a found one.
void ToilEatItem::makeUp(const Str& name) {
  target = npc->Bag->AddItem(name, 1);
  npc->PickItem(target, false);
}

void ToilEatItem::reserve() {
  // A second call does nothing, so the toil locks no more than one unit. The target must be set
  // before the call.
  if (std::exchange(islock, true)) return;
  target->Lock->Lock(as<Thing>(npc.get()), 1);
}

void ToilEatItem::OnEnterToil(KStateQUnit*) {
  if (!target) target = npc->get_ItemInHand();
  if (target) {
    npc->PlayAnimation(isBowl() ? "Eat" : "EatSmall");
  } else if (drink) {
    makeUp(clear ? "Item_Water" : "Item_DirtyWater");
  } else {
    KLog::Dbg(TFMgr::Get("老子好饿，只能吃土了！"));
    makeUp("Item_GuanyinMud");
    npc->PlayAnimation("EatSmall");
    if (npc->get_IsRealPlayerThing()) {
      Stage::Get().ShowMiniHelp("25");
      AchievementMgr::unlock(AchievementId::AnythingWillDo);
    }
  }
  reserve();
}

void ToilEatItem::OnStepToil(float, KStateQUnit* unit) {
  // A bowl, or any meal of a LingShou, takes 15 seconds and other food 1.5; with the Body kind
  // these become 3 and 0.3.
  float seconds = npc->get_IsLingShou() || isBowl() ? 15 : 1.5f;
  if (npc->get_GongKind() == g_emGongKind::Body) seconds /= 5;
  // Past the halfway point, and only once, because exchange sets the flag on the first pass.
  if (unit->keeptime > seconds / 2 && !std::exchange(fristtalk, true))
    TongLingMgr::storyIfSpirit("JGRuin", target, npc);
  spend(unit, seconds);
}

void ToilEatItem::OnLeaveToil(KStateQUnit*) {
  Ref<ItemThing> item = target;
  // Unlocked whether or not the meal was finished, so an interrupted one leaves no lock behind.
  if (item) item->Lock->UnLock(as<Thing>(npc.get()), 1);
  auto order = Job->CMD ? as<CommandEatItem>(Job->CMD) : nullptr;
  // EatItem runs only after a finished meal. If that was cut short or the item is refused, nothing
  // is subtracted and whatever is in the hand goes to the ground.
  if (m_bDid && item && npc->EatItem(item, nullptr, order && order->Devour)) {
    item->SubCount(1);
  } else if (Ref<ItemThing> left = npc->get_ItemInHand() ? npc->PutDownItem() : nullptr) {
    npc->get_map()->DropItem(left, npc->Key);
  }
  // Puts the rest of a stack away: of three, one is eaten and two go into the bag. After a drop
  // the hand is empty and this is skipped.
  if (item && item->IsValid && item->get_FreeCount() > 0 && npc->get_ItemInHand()) npc->MoveItemInHand2Bag();
  npc->JumpOutFromBuilding(false);
}

void ToilEatItem::OnAfterLoad(SL_Toil* data) {
  ToilOn::OnAfterLoad(data);
  if (target) reserve();
}

// --- Feeding and equipping ---

Str ToilFeed::GetDesc() {
  return formatText(TFMgr::Get("喂给{0}{1}"), target ? target->GetName() : Str(),
                    item ? item->GetName() : TFMgr::Get("东西"));
}
void ToilFeed::OnNpcStoryTrigger() {
  NpcMgr::Instance->TriggerNpcStory("Feed", npc, target, item ? item->GetName() : TFMgr::Get("东西"));
}

void ToilFeed::OnGetSaveData(SL_Toil* data) {
  ToilOn::OnGetSaveData(data);
  // The item is saved by its id, and OnAfterLoad finds it again; the texts above allow for its
  // being gone.
  data->nP2 = idOf(item);
}
void ToilFeed::OnAfterLoad(SL_Toil* data) {
  ToilOn::OnAfterLoad(data);
  if (data) item = thingOf<ItemThing>(data->nP2);
}

void ToilFeed::OnEnterToil(KStateQUnit*) {
  item = npc->get_ItemInHand();
  // Must be paired with the release in OnLeaveToil, or the eater would stay fixed in place.
  target->set_LockMove(true);
  npc->Face2Pos(target->get_ViewPos());
}

void ToilFeed::OnLeaveToil(KStateQUnit*) {
  target->set_LockMove(false);
  bool eaten = item && item->IsValid && target->EatItem(item, npc);
  if (eaten) item->SubCount(1);
  // Favour is touched either way; a refused or vanished item counts as a bad feeding.
  target->AddFavour(npc, eaten ? "FeedGood" : "FeedBad");
}

void ToilEquipItem::OnEnterToil(KStateQUnit* unit) {
  if (!target) target = npc->get_ItemInHand();
  if (!target) return end(unit, false);
  // The toil counts as done from here on, even if EquipItem refuses the piece below.
  end(unit, true);
  Ref<ItemThing> piece = target->Split(1);
  // Split can hand back the very stack in the hand, which then has to leave the hand before it
  // enters the bag.
  if (piece == npc->get_ItemInHand()) piece = npc->PutDownItem();
  npc->Bag->AddItem(piece);
  if (!npc->EquipItem(piece))
    npc->Bag->DropItem(piece);
  else if (npc->get_ItemInHand())
    npc->MoveItemInHand2Bag();
}

}  // namespace Tolvaran

#include "work/toils/eating_toils.inc"
