/*
 * Finds jobs that bring NPCs to bed or to another place. Going to bed and being carried there
 * start from the same MoveToBed order; who owns the order decides which job comes out.
 */
#include "work/behaviours/carry_people_behaviours.h"

#include "npc/enums/npc_rank.h"
#include "practice/npc_practice.h"
#include "work/behaviours/find.h"
#include "work/jobs/job_base.h"

namespace Tolvaran {

using Test = Fn<bool(Command*)>;

Ref<JobBase> BehaviourMoveToBed::Check(Npc* npc, int, bool) { return jobForOwn(npc, {{"MoveToBed", "JobMoveToBed"}}); }
Ref<JobBase> BehaviourMoveNpc::Check(Npc* npc, int range, bool) {
  return jobForNearest(npc, range, "MoveNpc", "JobMoveNpc");
}

// --- Carrying to bed ---

bool BehaviourCarryToBed::Disciple_FindMoveToBed(Command* cmd) {
  auto owner = as<Npc>(cmd->get_OwnerThing());
  // Orders of non-disciples must wait 60 seconds, or 180 if the owner's GodCount is not 0. An
  // order 100 seconds old passes with GodCount 0 but not with GodCount 2.
  return ofDisciple(cmd) || oldEnough(cmd, owner && owner->get_Practice()->GodCount != 0 ? 180 : 60);
}

Test BehaviourCarryToBed::GetCMDCon(Npc* npc, bool skipSelf) {
  bool disciple = npc->Rank == g_emNpcRank::Disciple;
  if (!disciple && !skipSelf) return {};
  return [npc, disciple, skipSelf](Command* cmd) {
    return !(skipSelf && cmd->get_OwnerThing() == npc) && (!disciple || Disciple_FindMoveToBed(cmd));
  };
}

Command* BehaviourCarryToBed::FindMoveToBedCMD(Npc* npc, bool, int range) {
  return nearestOrder(npc, range, "MoveToBed", {.test = GetCMDCon(npc, false), .sameCamp = true});
}

Ref<JobBase> BehaviourCarryToBed::FindJob(Npc* npc, int range, bool) {
  Command* cmd = lostHands(npc) ? nullptr : FindMoveToBedCMD(npc, false, range);
  if (!cmd) return nullptr;
  // The search does not leave out the NPC's own order, so he may find himself and then walks
  // instead of carrying.
  return newJob(cmd->get_OwnerThing() == npc ? "JobMoveToBed" : "JobCarryToBed", cmd);
}

}  // namespace Tolvaran

#include "work/behaviours/carry_people_behaviours.inc"
