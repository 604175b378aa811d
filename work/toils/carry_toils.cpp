/*
 * Moves items and people between the ground, the hand, bags, buildings and storage. The work is
 * done on entering a toil; the step that follows in the longer ones only lets a moment pass. The
 * hand links the toils: ToilPickUp fills it, while ToilPutDown and ToilMoveItemToBag empty it, so
 * a pick-up has to come first. Destinations and requests are kept as ids and looked up again at
 * each use, so they can be saved and may vanish in between.
 */
#include "work/toils/carry_toils.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "defs/enums/building_state.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/kinds_of_game.h"
#include "game/stage/stage.h"
#include "map/map.h"
#include "npc/npc.h"
#include "things/buildings/building_thing.h"
#include "things/remote_storage.h"
#include "things/space_thing.h"
#include "things/tag_data.h"
#include "work/enums/job_toil_state.h"
#include "work/jobs/job_base.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

// Some carry by arts, without walking or bending down.
static bool byMagic(const ToilBase* toil) {
  // The unit is tested first, so a toil that has none yet can still be asked for its animation.
  return toil->npc && JobExtension::IsCarryJob(toil->Job) &&
         toil->npc->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_MAGICCARRY);
}

// --- Picking up ---

ToilPickUp::ToilPickUp(ItemThing* item, int count, int trymore, bool tobag, bool notsplitcmd)
    : ToilNeeding(item),
      pickcount(count ? count : item->get_FreeCount()),
      trypick(trymore),
      bag(tobag),
      ccmd(notsplitcmd) {}

bool ToilPickUp::get_NoToilAni() const { return byMagic(this); }
Str ToilPickUp::GetDesc() { return TFMgr::Get("拾取"); }

void ToilPickUp::OnAfterLoad(SL_Toil* data) {
  ToilOn::OnAfterLoad(data);
  // A finished pick-up may have lost its target rightly, since its stack can merge into the one in
  // the hand. Only an unfinished toil with neither a target nor the taken mark is reported.
  if (lacksItsTarget() && !get_IsFinished()) KLog::Err("ToilPickUp OnAfterLoad");
}

void ToilPickUp::OnEnterToil(KStateQUnit* unit) {
  if (!target || !target->IsValid)
    return end(unit, false);  // it was used up, or became one with another stack, on the way
  if (!byMagic(this)) npc->Face2Pos(target->get_ViewPos());
  // Takes as much of the extra as is free and records what was really added. With pickcount 5,
  // trypick 10 and 12 free, more is 12, so trypick becomes 7 and pickcount 12.
  if (trypick > 0) {
    int more = std::min(pickcount + trypick, target->get_FreeCount());
    trypick = more - pickcount;
    pickcount = more;
  }
  // Read before the split and the pick-up, which can change or use up the target.
  bool remote = target->get_IsInRemote();
  int from = target->Key;
  Ref<ItemThing> stack = target->Split(pickcount, !ccmd);
  if (stack != target) stack->Pos = target->Pos;  // a flight to its new place begins here
  npc->PickItem(stack, false);
  if (bag) npc->MoveItemInHand2Bag();
  if (remote) {
    auto storage = npc->get_map()->SpaceRing.get();
    // The negative count takes the carried amount off the storage's books.
    storage->AddStorage(stack->def->Name, -pickcount);
    storage->LineFly(as<Thing>(npc.get()));
    if (stack->TagData) stack->TagData->RemoveTag("_Remote");
  }
  FightMapMgr::Instance->NpcPickItem(npc, stack, from);
  if (inAdventure()) RPGMapMgr::Instance->NpcPickItem(npc, stack, from);
  // Set before target may be cleared below, so that lacksItsTarget does not count the empty target
  // as a loss.
  taken = true;
  if (!target->IsValid) target = nullptr;  // it has become one with what was in the hand
  // Ends at once, without the 0.2 seconds that OnStepToil spends for the others.
  if (byMagic(this)) end(unit, true);
}

// --- Putting down ---

ToilPutDown::ToilPutDown(int count, Thing* t, ThingsBag::GetingData* gd) : Count(count), thingID(idOf(t)) {
  // The owner comes first and the request second; get_gettingdata reads them in this order.
  if (gd) getdataID = {gd->OwnerID, gd->ID};
}

ThingsBag::GetingData* ToilPutDown::get_gettingdata() const {
  // The list is empty when the toil serves no request.
  if (getdataID.Count() < 2) return nullptr;
  auto owner = thingOf<Thing>(getdataID[0]);
  return owner && owner->Bag ? owner->Bag->GetGetingData(getdataID[1]) : nullptr;
}

bool ToilPutDown::get_NoToilAni() const { return byMagic(this); }
Str ToilPutDown::get_ToilAnimation() const { return byMagic(this) ? "dazuo" : "gain"; }
Str ToilPutDown::GetDesc() { return TFMgr::Get("放下"); }

bool ToilPutDown::OnCheckCondition() {
  if (State == g_emJobToilState::Runing && state->get_CurState()->keeptime > 0) return true;  // it has been placed
  auto thing = thingOf<Thing>(thingID);
  auto request = get_gettingdata();
  // A destination or request that is not found does not stop the toil; only one that is found and
  // no longer valid does.
  return (!thing || thing->IsValid) && (!request || request->IsVaild);
}

void ToilPutDown::OnEnterToil(KStateQUnit*) {
  Ref<ItemThing> held = npc->get_ItemInHand();
  if (!held) throw std::logic_error("there is nothing in the hand to put down");
  // Taken before the stack leaves the hand, because placing it can change its position and the
  // flight must start here.
  Vec3 from = held->Pos;
  // The real amount replaces the 0, so a later save holds the number put down.
  if (Count == 0) Count = held->get_FreeCount();
  Ref<ItemThing> stack = npc->PutDownItem(Count);
  if (stack) place(stack);
  if (!byMagic(this) || !stack) return;
  auto to = thingOf<Thing>(thingID);
  Stage::Get().Fly(from, stack->AtG || !to ? stack->Pos : to->Pos, 0.2f);  // in a bag, or one with a stored stack
}

// Tries the bag of a building first, or else a space thing with room. A stack refused by the bag,
// or without a usable destination, is dropped where the unit stands, so it is not lost.
void ToilPutDown::place(ItemThing* stack) {
  auto thing = thingOf<Thing>(thingID);
  auto space = as<SpaceThing>(thing);
  if (thing && thing->ThingType == g_emThingType::Building && thing->Bag) {
    if (thing->Bag->AddItem(stack, get_gettingdata())) return;
  } else if (space && space->hasRoomFor(stack)) {
    return space->PutInThing(stack);
  }
  npc->get_map()->DropItem(stack, npc->Key);
}

void ToilMoveItemToBag::OnEnterToil(KStateQUnit* unit) {
  npc->MoveItemInHand2Bag();
  end(unit, true);
}

// --- Shelves ---

Str ToilItemShelfPick::GetDesc() { return TFMgr::Get("取下置物台物品"); }

void ToilItemShelfPick::OnEnterToil(KStateQUnit* unit) {
  // Success is set before the checks, so an item that is not on a working shelf simply lets the
  // job go on to its next toil.
  end(unit, true);
  auto shelf = target ? thingOf<BuildingThing>(target->InWhoseBag) : nullptr;
  if (!shelf || shelf->get_BuildingState() != g_emBuildingState::Working || !shelf->TagData ||
      !shelf->TagData->CheckTag("ItemShelf") || shelf->Bag->m_lisItems.empty())
    return;
  Ref<ItemThing> shown = shelf->Bag->m_lisItems[0];
  shown->DoDropFromBag();
}

// --- People ---

void ToilPickUpNpc::putDown(JobBase*, g_emJobToilState end) {
  // After any other ending nobody would set the carried person down, so it is done here. On
  // success the person stays in the arms, for a later toil with down set.
  if (end != g_emJobToilState::Succeeded) npc->PutDownNpc();
}
void ToilPickUpNpc::putDownLater() { Job->EventJobFinish += method(this, &ToilPickUpNpc::putDown); }

void ToilPickUpNpc::OnEnterToil(KStateQUnit*) {
  if (down) return npc->PutDownNpc();
  if (!target) return;
  npc->PickNpc(target);
  putDownLater();
}

void ToilPickUpNpc::OnAfterLoad(SL_Toil* data) {
  ToilOn::OnAfterLoad(data);
  // The handler has to be attached again after loading. A toil that has not started yet is left
  // out, as OnEnterToil will attach it; doing both would attach it twice.
  if (!down && target && (State == g_emJobToilState::Runing || State == g_emJobToilState::Succeeded)) putDownLater();
}

Str ToilPickUpNpc::GetDesc() {
  return target ? Str(formatText(TFMgr::Get(down ? "放下:{0}" : "抱起:{0}"), target->GetName())) : Str();
}

}  // namespace Tolvaran

#include "work/toils/carry_toils.inc"
