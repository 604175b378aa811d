/*
 * Chooses jobs for formations, for waiting in fights and for adventures. In an adventure, the
 * selected player NPC follows the option picked by the player, and the others move along; NPCs
 * that don't belong to the player act by their RPGAiMoveType. A chosen option passes through
 * several checks before it becomes a job, and whatever fails there ends in giving the option up.
 */
#include "work/behaviours/fight_behaviours.h"

#include "assets/tf_mgr.h"
#include "game/stage/stage.h"
#include "map/map.h"
#include "npc/enums/rpg_npc_ai_move_type.h"
#include "npc/npc.h"
#include "practice/formations/zhen.h"
#include "things/thing.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "work/behaviours/art_behaviours.h"
#include "work/behaviours/find.h"
#include "work/jobs/adventure_moves.h"
#include "work/jobs/adventure_options.h"
#include "work/jobs/formation_jobs.h"
#include "work/jobs/free_jobs.h"
#include "work/jobs/job_base.h"
#include "work/jobs/new_job.h"
#include "work/jobs/simple_action_jobs.h"
#include "world/rpg/rpg_defs.h"
#include "world/rpg/rpg_elements.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

// --- Formations and fights ---

Ref<JobBase> BehaviourInZhen::Check(Npc* npc, int, bool) {
  Zhen* formation = formationOf(npc);
  // The NPC at the core gets no job here; only the other members are told to stay.
  return formation && formation->coreNpc != npc ? newJob<JobStayInZhen>() : nullptr;
}

Ref<JobBase> BehaviourZhenAction::Check(Npc* npc, int seachr, bool) {
  if (npc->get_IsVistor()) return nullptr;
  Command* cmd = nearestOrder(npc, seachr, "ZhenAction", {.inStories = true});
  // The alarm bell is looked at only if there is no ZhenAction order.
  if (!cmd) cmd = nearestOrder(npc, seachr, "AlarmbellAction", {.inStories = true});
  return cmd ? newJobFor<JobSimpleAction>(cmd) : nullptr;
}

Ref<JobBase> BehaviourFightWait::Check(Npc*, int, bool) {
  return newJob<JobWaitCMD>(1.f, "Idle", TFMgr::Get("等候命令"));
}

// What the player has told the leader to do. An order to move goes first if he can get there, except before a talk.
static Ref<JobBase> chosenOption(Npc* leader) {
  auto& adventure = *RPGMapMgr::Instance;
  Ref chosen = adventure.FindRPGOpt(leader);
  RPG_InteractiveOpt* opt = chosen ? chosen->opt.get() : nullptr;
  bool talk = opt && (opt->templateName == RPGMapMgr::DIALOG_OPT || opt->templateName == RPGMapMgr::DIALOG_OPT_NOTNPC);
  // Without a chosen option talk is false, so a MoveTo order leads to the rollback then too. The
  // null makes BehaviourRPGNpcAI go on to its other jobs.
  if (!talk && ownOrder(leader, "MoveTo")) return adventure.RollbackDoingOpt(), nullptr;  // also what was broken off
  if (!chosen) return nullptr;
  Thing* thing = ThingMgr::Instance->FindThingByID(chosen->thingid);
  // Flying leaders skip this test. For others a result of 0 or less means that no grid next to the
  // thing can be walked to.
  if (!leader->IsFlying && thing->GetWalkAbleTouchGrid(leader, {.any = true}) <= 0)
    return Stage::Get().ShowTip(TFMgr::Get("走不到那里。")), nullptr;
  RPGOptDef* def = opt->templateName.empty() ? nullptr : RPGMapMgr::Opts.get(opt->templateName).get();
  // A template bound to a system option names its job directly and needs no JobRPGOpt.
  if (def && !def->BindSystemOpt.empty()) return newJob(def->BindSystemOpt, nullptr, {thing});
  if (!def && opt->scripttemplate.empty() && !opt->custom) return nullptr;
  // A known template wins over a script template, and that over a custom option. An option with
  // both a known template and a script template therefore runs as Template.
  int kind = def ? JobRPGOpt::Template : opt->scripttemplate.empty() ? JobRPGOpt::Custom : JobRPGOpt::ScriptTemplate;
  return newJob<JobRPGOpt>(opt, thing->ID, kind);
}

Ref<JobBase> BehaviourRPGNpcAI::Check(Npc* npc, int, bool) {
  using Move = g_emRPGNpcAIMoveType;
  if (npc->get_IsPlayerThing()) {
    if (!npc->get_IsSelectInRPG()) return newJob<JobRPGPlayerMove>();
    if (Ref<JobBase> job = chosenOption(npc)) return job;
    // Reached whenever chosenOption gave no job, so an option that can't be carried out is not
    // tried again and again.
    RPGMapMgr::Instance->GiveupDoingOpt();
    if (Ref<JobBase> magic = make<BehaviourAbsorbLing>()->Check(npc, 0, false)) return magic;  // ordered from the bar
    return newJob<JobRPGPlayerMove>();
  }
  switch (npc->RPGAiMoveType) {
    case Move::Free: return newJob<JobFree>();
    case Move::Patrol: return newJob<JobRPGAIPatrol>();
    // A route without points can't be walked, so the NPC stays where it is.
    case Move::Route: return newJob(npc->RoutePath.empty() ? "JobRPGAIStay" : "JobRPGAIRoute");
    default: return newJob<JobRPGAIStay>();
  }
}

}  // namespace Tolvaran

#include "work/behaviours/fight_behaviours.inc"
