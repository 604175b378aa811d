/*
 * Answers the bodily needs and the boredom of an NPC with jobs. Each Check first rules out those
 * who may not or cannot act on the need, then looks for the NPC's own order and builds the job
 * from it. Rest and fun go further: rest may turn into practice, and fun is picked by NpcFun and
 * tied to the order afterwards.
 */
#include "work/behaviours/need_behaviours.h"

#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/world.h"
#include "npc/enums/need_type.h"
#include "npc/enums/npc_health_state.h"
#include "npc/enums/npc_rank.h"
#include "npc/mind/npc_fun.h"
#include "npc/mind/npc_needs.h"
#include "practice/npc_practice.h"
#include "work/behaviours/find.h"
#include "work/enums/practice_behaviour_kind.h"
#include "work/jobs/job_base.h"
#include "work/jobs/new_job.h"
#include "work/jobs/rest_jobs.h"

namespace Tolvaran {

using Need = g_emNeedType;

Ref<JobBase> BehaviourEatFood::Check(Npc* npc, int, bool) {
  if (!healthy(npc) || npc->get_NoAutoEat()) return nullptr;
  return jobForOwn(npc, {{"EatFood", "JobEatFood"}});
}

Ref<JobBase> BehaviourDrinkWater::Check(Npc* npc, int, bool) {
  return healthy(npc) ? jobForOwn(npc, {{"DrinkWater", "JobDrinkWater"}}) : nullptr;
}

Ref<JobBase> BehaviourEatItem::Check(Npc* npc, int, bool) {
  return healthy(npc) ? jobForOwn(npc, {{"EatItem", "JobEatItem"}}) : nullptr;
}

Ref<JobBase> BehaviourEatPractice::Check(Npc* npc, int, bool) {
  if (!healthy(npc) || npc->get_NoAutoEat() || npc->HasSpecialFlag(g_emNpcSpecailFlag::FLGH_NOTEATPRACTICEFOOD))
    return nullptr;
  return jobForOwn(npc, {{"PracticeFood", "JobEatPracticeFood"}});
}

// A disciple of calm mind practises rather than sleeps.
Ref<JobBase> BehaviourTakeRest::Check(Npc* npc, int, bool) {
  if (npc->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_NOSLEEP)) return nullptr;
  Command* cmd = ownOrder(npc, "TakeRest");
  if (!cmd) return nullptr;
  // The random draw comes last and lets some of the disciples who qualify sleep all the same.
  bool practises = npc->get_IsPlayerThing() && npc->Rank == g_emNpcRank::Disciple &&
                   npc->get_Practice()->PracticeMode != g_emPracticeBehaviourKind::Quiet &&
                   npc->Needs->GetNeedLevel(Need::MindState) >= 3 && !World::RandomRate(0.1f);
  if (!practises) return newJobFor<JobTakeRest>(cmd);
  // Those of the Body kind get the rest job here as well, but with true as its parameter, unlike
  // the plain rest above.
  return newJob(npc->get_GongKind() == g_emGongKind::Body ? "JobTakeRest" : "JobPractice", cmd, {true});
}

Ref<JobBase> BehaviourGetFun::Check(Npc* npc, int, bool) {
  Command* cmd = ownOrder(npc, "GetFun");
  if (!cmd) return nullptr;
  // An urgency above 2 or poor health rules out fun that needs a building.
  bool noBuilding = cmd->get(Param::Urgency) > 2 || !healthy(npc);
  int fun = 0;
  auto job = NpcFun::choose(npc, fun, noBuilding);
  if (!job) return nullptr;
  // NpcFun knows nothing of the order, so job and order are joined here, and the order keeps which
  // fun was chosen.
  job->CMD = cmd;
  cmd->set(Param::Fun, fun);
  return job;
}

}  // namespace Tolvaran

#include "work/behaviours/need_behaviours.inc"
