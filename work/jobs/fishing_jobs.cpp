/*
 * Sends an angler to stand by a chosen cell of water and fish there. The command picks a standing
 * cell near the water when it is given, and can only be taken up while a path leads to that cell.
 * The job then reserves the water through a lock on a thing at the fishing cell, walks to the
 * shore and fishes. Finishing the command gives the reservation back.
 */
#include "work/jobs/fishing_jobs.h"

#include "defs/enums/thing_type.h"
#include "game/world.h"
#include "map/enums/path_end_mode.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/npc_health_state.h"
#include "things/space_thing.h"
#include "things/thing_mgr.h"
#include "work/behaviours/find.h"
#include "work/toils/fishing_toils.h"
#include "work/toils/toil_goto.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;

SpaceThing* CommandGoFishing::place() const {
  return fishkey > 0 ? as<SpaceThing>(World::Instance->map->Things->GetThingAtGrid(fishkey, g_emThingType::CMD))
                     : nullptr;
}

// The nearest shore two cells from the water, from where the angler is now.
void CommandGoFishing::given(int cell) {
  // Cell 0 changes nothing, so a fresh command keeps walkkey at -1 and CouldBeFind refuses it.
  if (!cell) return;
  fishkey = cell;
  type = 0;
  Thing* angler = get_OwnerThing();
  auto reachable = [angler](int key) {
    auto npc = as<Npc>(angler);
    return npc && npc->get_map()->CheckPath(npc, key) > 0;
  };
  walkkey = GridMgr::Inst->GetNearKeyForXY(angler->Key, fishkey, 2, reachable, type);
}

bool CommandGoFishing::CheckRemoveAble() {
  auto npc = as<Npc>(get_OwnerThing());
  return npc && npc->get_IsDeath();
}
bool CommandGoFishing::CouldBeFind(Npc* npc) {
  auto angler = as<Npc>(get_OwnerThing());
  return angler && !angler->IsCorpse && !angler->get_IsDeath() && walkkey > 0 &&
         npc->get_map()->CheckPath(npc, walkkey) > 0;
}
void CommandGoFishing::OnFinished(bool did) {
  Command::OnFinished(did);
  auto angler = as<Npc>(get_OwnerThing());
  if (!angler) return;
  // Pairs with the Lock in GetToilList and must name the same angler.
  if (auto spot = place()) spot->Lock->UnLock(angler, 1);
  angler->FishOn = angler->PickUpFish = false;
}

Ref<JobBase> BehaviourGoFishing::Check(Npc* npc, int, bool) {
  return npc->HealthState == g_emNpcHealthState::Normal ? jobForOwn(npc, {{"GoFishing", "JobGoFishing"}}) : nullptr;
}

JobBase::Toils JobGoFishing::GetToilList() {
  auto order = as<CommandGoFishing>(CMD.get());
  SpaceThing* spot = order->place();
  if (!spot) spot = ThingMgr::Instance->AddCMDThing(order->fishkey);
  // A spot that is already locked is left as it is.
  if (spot && !spot->Lock->get_IsLocked()) spot->Lock->Lock(Worker, 1);
  // North and south of the water it stands a little nearer, but not in it.
  Vec3 shore = World::Instance->Key2Position(order->walkkey);
  // For type 2 the y of the shore drops by 0.4, for type 3 it rises by 0.4; types 0 and 1 stay on
  // the cell's own position.
  if (order->type >= 2) shore.y += order->type == 2 ? -0.4f : 0.4f;
  return {new ToilGoto(shore, Mode_::OnPos, {}, true), new ToilGoFishing(order->fishkey)};
}
void JobGoFishing::OnLeaveJob(KStateQUnit*) {
  if (CMD) CMD->FinishCommand(true);
}

}  // namespace Tolvaran

#include "work/jobs/fishing_jobs.inc"
