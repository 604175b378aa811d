/*
 * Chooses an animal's next job from its own orders, from whom it follows and from birth orders
 * around it. The first three checks return null if nothing fits, but the free one gives a job
 * regardless.
 */
#include "work/behaviours/animal_behaviours.h"

#include "npc/enums/npc_health_state.h"
#include "npc/enums/npc_sex.h"
#include "npc/population/race_def.h"
#include "work/behaviours/find.h"
#include "work/jobs/animal_jobs.h"
#include "work/jobs/follow_jobs.h"
#include "work/jobs/job_base.h"
#include "work/jobs/new_job.h"
#include "work/orders/animal_commands.h"

namespace Tolvaran {

// --- Animals ---

Ref<JobBase> BehaviourAnimalEatFood::Check(Npc* npc, int, bool) {
  // An animal that isn't healthy gets no job from its order to eat.
  return healthy(npc) ? jobForOwn(npc, {{"EatFood", "JobAnimalEatFood"}}) : nullptr;
}

Ref<JobBase> BehaviourAnimalTakeRest::Check(Npc* npc, int, bool) {
  return jobForOwn(npc, {{"TakeRest", "JobTakeRest"}});
}

Ref<JobBase> BehaviourAnimalFollow::Check(Npc* npc, int, bool) {
  return npc->followNpc ? newJob<JobFollow>() : nullptr;
}

Ref<JobBase> BehaviourBAnimalFree::Check(Npc* npc, int seachr, bool) {
  // Only grown females look for birth orders; the others go straight on to the free job.
  if (npc->get_Sex() == g_emNpcSex::Female && npc->get_Age() >= npc->get_Race()->AdultAge) {
    auto ofMyKind = [npc](Command* c) { return as<CommandBirthMe>(c)->get_BirthRaceDefName() == npc->RaceDefName; };
    // Orders of which this animal is the parent rank at 0, others of its race at 9999, so its own
    // come first.
    auto ownFirst = [npc](Command* c) { return as<CommandBirthMe>(c)->get_BirthParentID() == npc->ID ? 0 : 9999; };
    if (Command* cmd = nearestOrder(npc, seachr, "BirthMe", {.test = ofMyKind, .sort = ownFirst}))
      return newJobFor<JobBirthIt>(cmd);
  }
  return newJob<JobBAnimalFree>();
}

}  // namespace Tolvaran

#include "work/behaviours/animal_behaviours.inc"
