/*
 * Decides when orders for wishes, offerings, study and spirits can be carried out, and when they
 * lapse. Most of them join an owner to a second thing that is saved as an id, and CouldBeFind
 * checks the way to one or both. Where an order marks or locks something else, OnFinished clears
 * that again, whatever the outcome.
 */
#include "work/orders/ritual_commands.h"

#include "defs/command_type_def.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "map/areas/area_room.h"
#include "map/enums/path_end_mode.h"
#include "map/things_data.h"
#include "npc/enums/need_type.h"
#include "npc/npc.h"
#include "things/item_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "work/gone.h"
#include "work/reach.h"
#include "work/toils/toil_on.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;
using Flag = g_emNpcSpecailFlag;
using Need = g_emNeedType;

// --- Rituals ---

bool CommandGoWishDimu::CheckThing(Thing* thing, Npc* npc) {
  return thing && thing->AtG && CheckTouchPath(npc, thing, Mode_::OnPos) != 0;
}

bool CommandGoWishDimu::CouldBeFind(Npc* npc) {
  if (!CheckThing(get_OwnerThing(), npc)) return false;
  // The definition says what is offered: Param is how many, SParam which item.
  return npc->get_map()->Things->FindItems(npc, 9999, def->Param, def->SParam, 0, {}, 0, 9999, {}, true) != nullptr;
}

ItemThing* CommandJGTunShi::get_target() const { return thingOf<ItemThing>(TargetId); }
bool CommandJGTunShi::waitsForMod() { return isGoneForNow(get_target()); }
void CommandJGTunShi::given(ItemThing* prey) { TargetId = idOf(prey); }

// Lapses when either side drops out: the prey is gone, invalid or hidden, or the owner is hidden
// or no longer a spirit.
bool CommandJGTunShi::CheckRemoveAble() {
  auto target = get_target();
  Thing* owner = get_OwnerThing();
  return !target || !target->IsValid || target->get_IsHide() || !TongLingMgr::isSpirit(owner) || owner->get_IsHide();
}

bool CommandJGTunShi::CouldBeFind(Npc* npc) {
  Thing* owner = get_OwnerThing();
  auto target = get_target();
  if (owner->get_InDark() || !target) return false;
  // If the owner is itself an item, the NPC must reach it as well as the prey, and the prey needs
  // at least one free piece.
  if (as<ItemThing>(owner) && (target->get_FreeCount() < 1 || !canReach(npc, owner->Key, Mode_::Touch))) return false;
  // A building needs a walkable cell beside it from which the NPC can touch it.
  if (owner->ThingType == g_emThingType::Building && owner->GetWalkAbleTouchGrid(npc, {.any = true, .seen = true}) <= 0)
    return false;
  return canReach(npc, target->Key, Mode_::Touch);
}

void CommandJGTunShi::OnFinished(bool did) {
  Command::OnFinished(did);
  // The prey carries a JGTunShiItem order as the counterpart of this one; it goes even if this
  // order failed.
  if (auto target = get_target()) target->RemoveCommand("JGTunShiItem");
}

Thing* CommandSacrifice::get_target() const { return thingOf<Thing>(STargetId); }
bool CommandSacrifice::waitsForMod() { return isGoneForNow(get_OwnerThing()) || isGoneForNow(get_target()); }

void CommandSacrifice::given(int altar, int count) {
  STargetId = altar;
  // This is the saved field, which inside the class hides the alias Need for the enum above.
  Need = count;
  if (Thing* owner = get_OwnerThing(); !owner->get_Actable()) owner->SetActable(true);
}

bool CommandSacrifice::CheckRemoveAble() {
  Thing* target = get_target();
  // The order lives only as long as the target still has the NeedSarifice flag.
  return !target || !target->IsValid || target->CheckSpecialFlag(Flag::NeedSarifice) == 0;
}

bool CommandSacrifice::CouldBeFind(Npc* npc) {
  Thing* owner = get_OwnerThing();
  Thing* target = get_target();
  // Both ends count: the NPC must get to the offering's own cell and be able to touch the target.
  // It cannot offer itself, nor something that is all taken or being picked up.
  return target && owner->AtG && npc != owner && !allTaken(owner) && !owner->HasSpecialFlag(Flag::FLAG_BEPICK) &&
         CheckTouchPath(npc, owner, Mode_::OnPos) != 0 && canTouch(npc, target);
}

Thing* CommandStudyThing::get_thing() const { return thingOf<Thing>(thingId); }
bool CommandStudyThing::waitsForMod() { return isGoneForNow(get_thing()); }
void CommandStudyThing::given(Thing* thing) { thingId = idOf(thing); }

int CommandStudyThing::get_GridKey() {
  Thing* thing = get_thing();
  return thing ? thing->Key : Command::get_GridKey();
}

bool CommandStudyThing::CheckRemoveAble() {
  Thing* thing = get_thing();
  return !thing || !thing->AtG || isGone(get_OwnerThing());
}

bool CommandStudyThing::CouldBeFind(Npc* npc) {
  Thing* thing = get_thing();
  auto item = as<ItemThing>(thing);
  // The free count matters only for items; for other things the cast gives null and the test is
  // skipped. A stack with 0 free is refused.
  return thing && !(item && item->get_FreeCount() <= 0) && CheckTouchPath(npc, thing) > 0;
}

void CommandMibaoChoosesAction::given(int times) {
  CommandSimpleAction::given(times);
  // Locks the owner under the negative order ID, the same key that OnFinished releases.
  get_OwnerThing()->Lock->Lock(-ID, 1);
}

void CommandMibaoChoosesAction::OnFinished(bool did) {
  if (Thing* owner = get_OwnerThing()) owner->Lock->UnLockAllByOwner(-ID);
  CommandSimpleAction::OnFinished(did);
}

bool CommandMibaoChoosesAction::CouldBeFind(Npc* npc) {
  Thing* owner = get_OwnerThing();
  // With BindNpc at 0 or below anybody may come, except the owner itself.
  return (BindNpc <= 0 || BindNpc == npc->ID) && npc != owner && owner->AtG && canReach(npc, owner->Key, Mode_::Touch);
}

}  // namespace Tolvaran

#include "work/orders/ritual_commands.inc"
