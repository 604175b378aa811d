/*
 * Gives out jobs for actions, rituals and studies, mostly by turning the nearest order of one kind
 * into its job. BehaviourSimpleAction is choosier: it filters orders by camp and by story, and
 * falls back on two further kinds of order. The last two behaviours need no order and let the NPC
 * follow or patrol.
 */
#include "work/behaviours/ritual_behaviours.h"

#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "npc/npc.h"
#include "practice/formations/zhen_mgr.h"
#include "things/thing.h"
#include "things/thing_mgr.h"
#include "work/behaviours/find.h"
#include "work/jobs/follow_jobs.h"
#include "work/jobs/job_base.h"
#include "work/jobs/new_job.h"
#include "work/jobs/simple_action_jobs.h"
#include "work/orders/base_commands.h"
#include "world/rpg/rpg_defs.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

using Flag = g_emNpcSpecailFlag;

// --- Actions, rituals, stories ---

Ref<JobBase> BehaviourSimpleAction::Check(Npc* npc, int seachr, bool) {
  if (npc->get_IsVistor()) return nullptr;
  // In fight mode only those who belong to the player take up such actions.
  if (GameWatch::Instance()->Mode == g_emGameMode::Fight && !npc->get_IsPlayerThing()) return nullptr;
  // Orders of a story, or without an owner, pass at once. Otherwise the player's side leaves an
  // enemy's orders alone, and nobody takes one whose owner has a StoryCMD.
  auto mine = [npc](Command* c) {
    if (as<CommandSimpleAction>(c)->Flag == "ThingStory") return true;
    Thing* owner = c->get_OwnerThing();
    if (!owner) return true;
    bool hostile = npc->Camp == g_emFightCamp::Player && owner->Camp == g_emFightCamp::Enemy;
    return !hostile && owner->StoryCMD == 0;
  };
  Command* cmd = nearestOrder(npc, seachr, "SimpleAction", {.test = mine, .inStories = true});
  // Each further kind is looked for only if the one before gave nothing, and the filter above
  // doesn't apply to it.
  if (!cmd) cmd = nearestOrder(npc, seachr, "MibaoChoosesAction", {.inStories = true});
  if (!cmd) cmd = nearestOrder(npc, seachr, "Linhunkaowen", {.inStories = true});
  return cmd ? newJobFor<JobSimpleAction>(cmd) : nullptr;
}

Ref<JobBase> BehaviourSimpleCMDAction::Check(Npc* npc, int seachr, bool) {
  return jobForNearest(npc, seachr, "GoWishDimu", "JobDiMuWish");
}

Ref<JobBase> BehaviourJGTunShi::Check(Npc* npc, int seachr, bool) {
  return jobForNearest(npc, seachr, "JGTunShi", "JobJGTunShi");
}

Ref<JobBase> BehaviourSacrifice::Check(Npc* npc, int seachr, bool) {
  return jobForNearest(npc, seachr, "Sacrifice", "JobSacrifice");
}

Ref<JobBase> BehaviourStudyThing::Check(Npc* npc, int, bool) {
  return npc->get_ThinkableAnimal() && healthy(npc) ? jobForOwn(npc, {{"StudyThing", "JobStudyThing"}}) : nullptr;
}

// There is always a job here, so the engine doesn't reach any behaviour that comes after this one.
Ref<JobBase> BehaviourNY_Jingguai::Check(Npc*, int, bool) { return newJob<JobFreeFollow>(); }

Ref<JobBase> BehaviourNY_Zhuyao::Check(Npc* npc, int, bool) {
  return npc->HasSpecialFlag(Flag::FLAG_NYFOLLOW) ? newJob<JobFreePatrol>() : nullptr;
}

}  // namespace Tolvaran

#include "work/behaviours/ritual_behaviours.inc"
