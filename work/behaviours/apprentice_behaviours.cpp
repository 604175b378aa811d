/*
 * Gives masters and apprentices their jobs together. Two checks serve orders that the NPC has
 * itself; the third searches for the BrokenNeck order of an apprentice, so that the master can
 * help.
 */
#include "work/behaviours/apprentice_behaviours.h"

#include "practice/enums/gong_bottle_neck_type.h"
#include "practice/npc_practice.h"
#include "work/behaviours/find.h"
#include "work/jobs/apprentice_jobs.h"
#include "work/jobs/job_base.h"
#include "work/jobs/new_job.h"
#include "work/orders/command_mgr.h"
#include "work/orders/place_commands.h"

namespace Tolvaran {

Ref<JobBase> BehaviourReceiveApprentice::Check(Npc* npc, int, bool) {
  return jobForOwn(npc, {{"ReceiveApprentice", "JobReceiveApprentice"}});
}
Ref<JobBase> BehaviourTeachHim::Check(Npc* npc, int, bool) { return jobForOwn(npc, {{"TeachHim", "JobTeachHim"}}); }

Ref<JobBase> BehaviourMasterHelp::Check(Npc* npc, int, bool) {
  // Tested before the search, which would be in vain without apprentices.
  if (npc->get_Practice()->GodCount >= 1 || npc->get_Practice()->ApprenticeList.empty()) return nullptr;
  auto myApprentice = [npc](Command* c) {
    auto owner = as<Npc>(c->get_OwnerThing());
    // The owner must be an NPC, be held up by a neck of the kind Chance and stand in this master's
    // own list; another master's apprentice doesn't count.
    return owner && owner->get_Practice()->neckKind() == g_emGongBottleNeckType::Chance &&
           npc->get_Practice()->ApprenticeList.Contains(owner->ID);
  };
  Command* cmd =
      CommandMgr::Instance->FindCommand("BrokenNeck", npc->Key, 50, npc, myApprentice, {}, true, /*nocheckcould=*/true);
  return cmd ? newJob<JobMasterHelp>(as<CommandBrokenNeck>(cmd)) : nullptr;
}

}  // namespace Tolvaran

#include "work/behaviours/apprentice_behaviours.inc"
