/*
 * Decides who can take up orders to talk, to deal with visitors and to rob, and when such orders
 * lapse. The other party is kept as an id and looked up again on each use, so the methods must
 * cope with a target that is gone. Two kinds also change state outside the order, a school counter
 * and a lock, which OnFinished takes back.
 */
#include "work/orders/people_commands.h"

#include "defs/command_type_def.h"
#include "map/enums/path_end_mode.h"
#include "npc/npc.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "work/gone.h"
#include "work/reach.h"
#include "work/toils/toil_on.h"
#include "world/enums/school_data.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;

// --- Talks and visitors ---

Npc* CommandTryTalk::get_target() const { return thingOf<Npc>(TargetId); }
void CommandTryTalk::given(Thing* person) { TargetId = idOf(person); }

bool CommandTryTalk::CheckRemoveAble() {
  auto target = get_target();
  return !target || !target->IsValid || target->get_IsDeath() || !target->get_CanDoAction();
}

bool CommandTryTalk::CouldBeFind(Npc* npc) {
  auto target = get_target();
  return target && canReach(npc, target->Key, Mode_::Touch);
}

// Counts one more visitor waiting to be accepted. OnFinished takes the same 1 off again whether or
// not the order succeeded, so both must keep the same condition.
void CommandWalkerHelp::OnInit(const List<Value>&) {
  if (def->Param == Accept && SchoolMgr::Instance) SchoolMgr::Instance->AddSchoolData(g_emSchoolData::WaitAccept, 1);
}

void CommandWalkerHelp::OnFinished(bool did) {
  if (def->Param == Accept && SchoolMgr::Instance) SchoolMgr::Instance->AddSchoolData(g_emSchoolData::WaitAccept, -1);
  Command::OnFinished(did);
}

bool CommandWalkerHelp::CheckRemoveAble() {
  auto visitor = as<Npc>(get_OwnerThing());
  // An order bound to one NPC lapses when that NPC is gone, as nobody else could take it.
  return !visitor || !visitor->get_CanDoAction() || (BindNpc > 0 && isGone(Npc::byId(BindNpc)));
}

bool CommandWalkerHelp::CouldBeFind(Npc* npc) {
  if ((BindNpc >= 1 && BindNpc != npc->ID) || !npc->get_CanDoAction()) return false;
  return canReach(npc, get_OwnerThing()->Key, Mode_::Touch);
}

// --- Robbing ---

Thing* CommandRobItem::get_target() const { return thingOf<Thing>(ItemId); }

// The order lies where the prey is, and falls back to the base class's cell once the prey is gone.
int CommandRobItem::get_GridKey() {
  Thing* target = get_target();
  return target ? target->Key : Command::get_GridKey();
}

void CommandRobItem::given(Thing* prey) {
  ItemId = idOf(prey);
  auto item = as<ItemThing>(prey);
  // The whole free count of an item is locked, or 1 for any other thing. The owner of the lock is
  // the negative order ID, and OnFinished must use the same value to release it.
  if (prey) prey->Lock->Lock(-ID, item ? item->get_FreeCount() : 1);
}

bool CommandRobItem::CheckRemoveAble() {
  Thing* target = get_target();
  auto robber = as<Npc>(get_OwnerThing());
  return !target || !target->AtG || !robber || robber->IsCorpse;
}

bool CommandRobItem::CouldBeFind(Npc* npc) {
  Thing* target = get_target();
  auto robber = as<Npc>(get_OwnerThing());
  return robber && !robber->IsCorpse && target && target->IsValid && CheckTouchPath(npc, target) > 0;
}

void CommandRobItem::OnFinished(bool did) {
  Command::OnFinished(did);
  if (Thing* target = get_target()) target->Lock->UnLockAllByOwner(-ID);
}

}  // namespace Tolvaran

#include "work/orders/people_commands.inc"
