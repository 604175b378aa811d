/*
 * Finds jobs in which an NPC looks after somebody else: burying, treating and feeding, plus a job
 * for a CloseToTreat order on the NPC itself. The searches share one courtesy rule: disciples take
 * orders of other disciples at once, but leave the rest until these are old enough. Feeding first
 * collects the helpless of the same camp, then looks for food, water and a given item, in that
 * order.
 */
#include "work/behaviours/care_behaviours.h"

#include "defs/enums/enemy_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "map/enums/path_end_mode.h"
#include "npc/enums/npc_health_state.h"
#include "npc/enums/npc_rank.h"
#include "practice/npc_practice.h"
#include "things/crowd.h"
#include "things/tool_ids.h"
#include "work/behaviours/find.h"
#include "work/jobs/care_jobs.h"
#include "work/jobs/job_base.h"
#include "work/jobs/new_job.h"
#include "work/jobs/rest_jobs.h"
#include "work/orders/care_commands.h"
#include "work/orders/need_commands.h"
#include "work/orders/people_commands.h"
#include "work/reach.h"

namespace Tolvaran {

using Test = Fn<bool(Command*)>;
using Flag = g_emNpcSpecailFlag;

// Returns an empty test for anyone but disciples, so their search has no extra condition.
static Test patience(Npc* npc) {
  if (npc->Rank != g_emNpcRank::Disciple) return {};
  return [](Command* cmd) { return ofDisciple(cmd) || oldEnough(cmd); };
}

Ref<JobBase> BehaviourBuryHim::Check(Npc* npc, int range, bool) {
  if (lostHands(npc) || npc->IsGod) return nullptr;
  return jobForNearest(npc, range, "BuryMe", "JobBuryHim", patience(npc));
}

Ref<JobBase> BehaviourTreatHim::Check(Npc* npc, int range, bool) {
  if (npc->IsGod) return nullptr;
  // HasCommand is asked first, so the list of treatable patients is not built when no such order
  // exists.
  Command* cmd = CommandMgr::Instance->HasCommand("TreatHim")
                     ? CommandMgr::Instance->findAmong(CommandTreatHim::treatableBy(npc), "TreatHim", range, npc,
                                                       patience(npc), true)
                     : nullptr;
  if (!cmd) {
    // Without a patient the check still has an effect: it calls layDownMedicine for the NPC.
    JobTreatHim::layDownMedicine(npc);
    return nullptr;
  }
  // fetchTool also returns null when no needles can be had, so a missing tool does not stop the
  // treatment.
  auto job = fetchTool(npc, ToolId::Needles);
  return job ? job : newJobFor<JobTreatHim>(cmd);
}
Ref<JobBase> BehaviourCloseTo::Check(Npc* npc, int, bool) {
  if (npc->HealthState != g_emNpcHealthState::Normal) return nullptr;
  return jobForOwn(npc, {{"CloseToTreat", "JobCloseTo"}});
}

// --- Feeding: food before water before a given item ---

// Everybody has orders to eat and drink at all times, and few need help: this is much cheaper than asking them all.
static std::vector<Thing*> thoseToFeed(Npc* helper) {
  std::vector<Thing*> helpless;
  for (Npc* npc : Crowd::helpless())
    if (npc->Camp == helper->Camp && npc != helper && Crowd::isHelpless(npc)) helpless.push_back(npc);
  return helpless;
}

Ref<JobBase> BehaviourFeedHim::FindJob(Npc* npc, int range, bool) {
  if (lostHands(npc) || npc->IsGod) return nullptr;
  // Disciples whose EnemyType is PlayerAttacker do not wait for orders to age.
  bool patient = npc->Rank == g_emNpcRank::Disciple && npc->EnemyType != g_emEnemyType::PlayerAttacker;
  auto others = [npc, patient](Command* cmd) {
    return cmd->get_OwnerThing() != npc && (!patient || ofDisciple(cmd) || oldEnough(cmd));
  };
  // A broken neck rules out feeding altogether. MapExploring matters only if travelling is set,
  // which is the case for water and given items but not for food.
  auto busy = [](Command* cmd, bool travelling) {
    Thing* owner = cmd->get_OwnerThing();
    return owner->HasSpecialFlag(Flag::BrokenNeck) || (travelling && owner->HasSpecialFlag(Flag::MapExploring));
  };
  auto reachable = [npc](int key) { return canReach(npc, key, g_emPathEndMode::Touch); };
  // One order per kind is tried. If the food order found is busy or out of reach, the search goes
  // on to water and then to EatItem, not to the next patient.
  if (auto helpless = thoseToFeed(npc); !helpless.empty())
    for (bool food : {true, false}) {
      auto type = food ? "EatFood" : "DrinkWater";
      Command* cmd = CommandMgr::Instance->findCommandOn(helpless, type, range, npc, others, true);
      if (cmd && !busy(cmd, !food) && reachable(cmd->get_GridKey())) return newJobFor<JobFeedHim>(cmd, food);
    }
  auto cmd = as<CommandEatItem>(nearestOrder(npc, range, "EatItem", {.test = others}));
  // Both the order's grid and the owner's own position must be in reach.
  if (!cmd || busy(cmd, true) || !reachable(cmd->get_GridKey()) || !reachable(cmd->get_OwnerThing()->Key))
    return nullptr;
  // The item is already known, so the order is told its source before the job is made from it.
  cmd->set(Param::SourceKind, CommandEatFood::OnMap);
  cmd->set(Param::Source, cmd->get_item());
  return newJobFor<JobFeedHim>(cmd, false);
}

}  // namespace Tolvaran

#include "work/behaviours/care_behaviours.inc"
