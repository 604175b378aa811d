/*
 * Turns orders about buildings into jobs for an NPC. A check looks up the nearest order of its
 * type and wraps it in a job, or returns null when there is nothing to do. Building and moving ask
 * BehaviourBagBeg::GetCarryOutJob first, because plants and items on the ground have to go before
 * the work itself can be handed out.
 */
#include "work/behaviours/building_behaviours.h"

#include "defs/enums/building_state.h"
#include "game/enums/game_mode.h"
#include "game/game_main.h"
#include "game/kinds_of_game.h"
#include "game/world.h"
#include "things/buildings/building_thing.h"
#include "work/behaviours/find.h"
#include "work/behaviours/haul_behaviours.h"
#include "work/jobs/building_jobs.h"
#include "work/jobs/job_base.h"
#include "work/jobs/new_job.h"
#include "work/orders/building_commands.h"

namespace Tolvaran {

// --- Buildings ---

Ref<JobBase> BehaviourBuild::Check(Npc* npc, int seachr, bool) {
  Command* cmd = nearestOrder(npc, seachr, "Build", {.sameCamp = true});
  if (!cmd) return nullptr;
  auto building = as<BuildingThing>(cmd->get_OwnerThing());
  // An owner that is no BuildingThing counts as ChangeMats, which skips the clearing below, so
  // GetCarryOutJob is not handed a null building.
  auto state = building ? building->get_BuildingState() : g_emBuildingState::ChangeMats;
  if (state != g_emBuildingState::WaitChangeMats && state != g_emBuildingState::ChangeMats)
    if (auto job = BehaviourBagBeg::GetCarryOutJob(building, npc)) return job;
  return newJobFor<JobBuild>(cmd);
}

Ref<JobBase> BehaviourDismantle::Check(Npc* npc, int seachr, bool) {
  return jobForNearest(npc, seachr, "Dismantle", "JobDismantle");
}

Ref<JobBase> BehaviourFixBuilding::Check(Npc* npc, int seachr, bool) {
  // Repairs are not handed out in sandbox games or while TeachMode is on.
  if (isSandbox(World::Instance->GameMode) || GameMain::Instance->TeachMode) return nullptr;
  return jobForNearest(npc, seachr, "FixBuilding", "JobFixBuilding");
}

Ref<JobBase> BehaviourRemoveFloor::Check(Npc* npc, int seachr, bool) {
  return jobForNearest(npc, seachr, "RemoveFloor", "JobRemoveFloor");
}

Ref<JobBase> BehaviourMoveBuilding::Check(Npc* npc, int seachr, bool) {
  auto cmd = as<CommandMoveBuilding>(nearestOrder(npc, seachr, "MoveBuilding"));
  auto place = cmd ? cmd->placeholder() : nullptr;
  if (!place) return nullptr;
  bool isBeingCleared = false;
  // A null job can mean that the ground is clear or that somebody else is clearing it. The flag
  // tells the two apart: if it is set, null goes back and the order waits.
  if (auto job = BehaviourBagBeg::GetCarryOutJob(place, npc, isBeingCleared); job || isBeingCleared) return job;
  // The same order type serves two jobs: an owner that is a building gets moved, any other owner
  // gets set up.
  return newJob(as<BuildingThing>(cmd->get_OwnerThing()) ? "JobMoveBuilding" : "JobSetupBuilding", cmd);
}

}  // namespace Tolvaran

#include "work/behaviours/building_behaviours.inc"
