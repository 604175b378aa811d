/*
 * Gives out jobs for talks, for dealing with walkers and for robbing. Talking and robbing follow
 * an order on the NPC itself, while walkers are looked for within range.
 */
#include "work/behaviours/meeting_behaviours.h"

#include "npc/enums/npc_health_state.h"
#include "npc/enums/npc_rank.h"
#include "work/behaviours/find.h"
#include "work/jobs/job_base.h"
#include "work/orders/people_commands.h"

namespace Tolvaran {

using Test = Fn<bool(Command*)>;

Ref<JobBase> BehaviourTryTalk::Check(Npc* npc, int, bool) {
  return npc->get_IsVistor() ? nullptr : jobForOwn(npc, {{"TryTalk", "JobTryTalk"}});
}

Ref<JobBase> BehaviourWalkHelp::Check(Npc* npc, int range, bool) {
  Test later;
  // Disciples wait until an order is a minute old, unless its BindNpc is above 0. The test serves
  // all four types below, so it relies on them being CommandWalkerHelp orders.
  if (npc->Rank == g_emNpcRank::Disciple)
    later = [](Command* cmd) { return oldEnough(cmd) || as<CommandWalkerHelp>(cmd)->BindNpc > 0; };
  for (auto type : {"WalkerHelp", "WalkerAccept", "WalkerExpel", "WalkerPersuade"})
    if (auto job = jobForNearest(npc, range, type, "JobWalkerHelp", later)) return job;
  return nullptr;
}

Ref<JobBase> BehaviourRobItem::Check(Npc* npc, int, bool) {
  return npc->HealthState != g_emNpcHealthState::Normal ? nullptr : jobForOwn(npc, {{"RobItem", "JobRobItem"}});
}

}  // namespace Tolvaran

#include "work/behaviours/meeting_behaviours.inc"
