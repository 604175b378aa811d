/*
 * Checks whether charms and treasures can be made now, and cleans up after the attempt. The owner
 * must be a living NPC, and the material must be within reach. Refining also needs a free furnace,
 * which is stored as the workplace for the job.
 */
#include "work/orders/making_commands.h"

#include "fight/fabao_he_lian_mgr.h"
#include "game/enums/event.h"
#include "map/enums/path_end_mode.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/things_bag.h"
#include "work/reach.h"
#include "work/toils/toil_on.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;

static bool ownerGone(Command* cmd) {
  auto owner = as<Npc>(cmd->get_OwnerThing());
  return !owner || owner->IsCorpse || owner->get_IsDeath();
}

void CommandPaintCharm::given(ItemThing* paper, int charm) {
  ItemCommand::given(paper);
  CharmItemId = charm;
}
bool CommandPaintCharm::CouldBeFind(Npc* npc) {
  auto item = get_item();
  return !ownerGone(this) && item && canReach(npc, item->Key, Mode_::Touch);
}
void CommandPaintCharm::OnFinished(bool did) {
  ItemCommand::OnFinished(did);
  // The charm exists before it is painted, so an attempt that didn't succeed has to remove it
  // again.
  if (auto charm = did ? nullptr : thingOf<ItemThing>(CharmItemId)) ThingMgr::Instance->RemoveThing(charm);
}

void CommandRefiningFabao::given(g_emItemLable to, ItemThing* source, int way, int fusion, const Str& parameter) {
  kind = to;
  ItemId = idOf(source);
  RefiningType = way;
  if (RefiningType == 1) HelianDef = fusion, HelianSParam = parameter;
  // One piece is reserved under the negative order ID, if any is still free.
  if (auto item = get_item(); item && item->get_FreeCount() > 0) item->Lock->Lock(-ID, 1);
}

bool CommandRefiningFabao::waitsForMod() {
  return ItemCommand::waitsForMod() || (HelianDef > 0 && !FabaoHeLianMgr::m_fabaoHelians.ContainsKey(HelianDef));
}

// An order that can't be served any more is given up.
bool CommandRefiningFabao::CouldBeFind(Npc* npc) {
  auto item = get_item();
  // An item in the NPC's own bag needs no way to it, but this doesn't hold for type 0.
  bool inBag = item && RefiningType != 0 && npc->Bag && npc->Bag->m_lisItems.Contains(item);
  bool may = !ownerGone(this) && item && !(RefiningType == 1 && item->get_IsHelianitem()) &&
             (inBag || canReach(npc, item->Key, Mode_::Touch));
  if (!may) {
    // This makes CheckRemoveAble true. A missing furnace below only refuses for now and keeps the
    // order.
    couldbefind = false;
    return false;
  }
  auto furnace = npc->get_map()->Things->FindBuilding(npc, 9999, "Refining", {.free = true});
  if (furnace) set(Param::Workplace, furnace->ID);
  return furnace;
}
void CommandRefiningFabao::OnFinished(bool did) {
  ItemCommand::OnFinished(did);
  auto item = get_item();
  if (!item) return;
  // Done whether or not the refining succeeded, or the item would stay locked in the bag.
  item->IsLockInBag = 0;
  if (auto owner = as<Npc>(get_OwnerThing())) owner->raise(g_emEvent::UpdatePanelEquipt);
}

void CommandRefiningDan::given(const Str& recipe, Npc* maker) {
  danf = recipe;
  acterID = idOf(maker);
}

}  // namespace Tolvaran

#include "work/orders/making_commands.inc"
