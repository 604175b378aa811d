/*
 * Brings the leader to the chosen target, performs the last step on the ground and then applies
 * the effect. The base class asks plan() for the toils and flags the last one; that flag makes
 * OnToilBegin land the worker and lets OnToilFinish call done(). A kind of option therefore
 * supplies a plan and an effect, and the effect runs after success only, with the target still
 * valid. RPGMapMgr holds the state of the adventure and is told when a completed job is left.
 */
#include "work/jobs/adventure_options.h"

#include "assets/tf_mgr.h"
#include "game/game_time.h"
#include "game/stage/stage.h"
#include "map/grid_mgr.h"
#include "npc/npc.h"
#include "story/events/map_story_mgr.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/thing.h"
#include "things/thing_mgr.h"
#include "work/enums/job_toil_state.h"
#include "work/jobs/job_base.h"
#include "work/toils/carry_toils.h"
#include "work/toils/idle_toils.h"
#include "work/toils/toil_base.h"
#include "work/toils/toil_goto.h"
#include "world/rpg/adventure_screen.h"
#include "world/rpg/dlg_mgr.h"
#include "world/rpg/rpg_defs.h"
#include "world/rpg/rpg_elements.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

using Toils = JobBase::Toils;

// Without a plan the worker idles for 0.3 seconds. That toil carries no flag, so done() isn't
// reached and may rely on what plan() has checked.
Toils JobRPGOptBase::GetToilList() {
  Toils toils = target && target->IsValid ? plan() : nullptr;
  if (toils.empty()) return {new ToilIdle(0.3f)};
  toils.last()->SetFlag(NOFLY);
  return toils;
}

Toils JobRPGOptBase::approach() const {
  Toils toils{ToilGoto::GotoThing(target)};
  // While InWhoseBag is above 0, walking up to the item isn't enough; it has to be picked out as
  // well.
  if (auto item = as<ItemThing>(target); item && item->InWhoseBag > 0) toils.Add(new ToilItemShelfPick(item));
  return toils;
}

void JobRPGOptBase::OnToilBegin(ToilBase* toil) {
  // The way there may be flown; the flagged toil brings the worker down. A jump in progress is
  // left alone. The -1 stands until OnToilFinish or OnLeaveJob replaces it.
  if (toil->Flag != NOFLY || !Worker->IsFlying || Worker->get_JumpMove()) return;
  Worker->LeaveFlying();
  Worker->NoSwitchFlyS = -1;
}

void JobRPGOptBase::OnToilFinish(ToilBase* toil, g_emJobToilState how) {
  if (toil->Flag != NOFLY) return;
  Worker->NoSwitchFlyS = 2;
  if (how == g_emJobToilState::Succeeded && toil == m_lisToils.last() && target && target->IsValid) done();
}

void JobRPGOptBase::OnLeaveJob(KStateQUnit*) {
  // A last toil that was broken off could leave its -1 behind; the 2 of a finished one is kept.
  if (Worker->NoSwitchFlyS < 0) Worker->NoSwitchFlyS = 0;
  if (Did && RPGMapMgr::Instance) RPGMapMgr::Instance->GiveupDoingOpt();
}

// --- Scripts and talks ---

void JobRPGOpt::given(RPG_InteractiveOpt* option, int thing, int kind) {
  opt = option;
  target = ThingMgr::Instance->FindThingByID(thing);
  type = kind;
}

// Time and animation come from the option itself, its script template or the shared definitions. A
// time of 0 is raised to StepSeconds.
Toils JobRPGOpt::plan() {
  auto wait = [&](float seconds, const Str& animation) {
    return Toils{ToilGoto::GotoThing(target),
                 new ToilIdle(std::max(seconds, StepSeconds), false, {}, animation, false, 0, target->Key)};
  };
  auto& adventure = *RPGMapMgr::Instance;
  if (type == Custom) return wait(opt->custom->needt, opt->custom->ani);
  if (type == ScriptTemplate) {
    float seconds = adventure.GetOptScriptTemplateNeedt(target, opt->scripttemplate, Worker);
    return wait(seconds, adventure.GetOptScriptTemplateAni(target, opt->scripttemplate, Worker));
  }
  // An unknown name gives no plan, which is why done() can use the definition without a check.
  RPGOptDef* def = RPGMapMgr::Opts.get(opt->templateName);
  return def ? wait(def->Needt, def->Ani) : nullptr;
}

// A custom script wins over a custom story: the story starts only if the script is empty.
void JobRPGOpt::done() {
  auto& adventure = *RPGMapMgr::Instance;
  if (type == ScriptTemplate)
    adventure.DoOpt_ScriptTemplate(target, opt->scripttemplate, Worker);
  else if (type == Template)
    adventure.run(RPGMapMgr::Opts.get(opt->templateName)->Lua, {Worker, target});
  else if (!opt->custom->script.empty())
    adventure.run(opt->custom->script, {Worker, target});
  else if (!opt->custom->mapstory.empty())
    MapStoryMgr::Instance->TriggerStorySelection(opt->custom->mapstory, Worker, {}, nullptr, {}, target);
}

Toils JobRPGDialog::plan() {
  constexpr int EarshotSquared = 5;
  // The leader needs a cell beside the target to stand on; if there is none, no talk takes place.
  int cell = target->GetWalkAbleTouchGrid(Worker.get(), {.seen = true});
  if (cell <= 0) return nullptr;
  auto toils = Toils::make();
  auto& grid = *GridMgr::Inst;
  // The nearer of the two distances counts. One cell along and one across make 2, so he talks from
  // where he is; two along and one across make 5, so he walks.
  if (std::min(grid.sqrDistance(Worker->Key, cell), grid.sqrDistance(Worker->Key, target->Key)) >= EarshotSquared) {
    constexpr float UntilHeIsThere = 9999;
    // Comes before the walk, so that the other is held while the leader approaches. Somebody who
    // can't act, fights or is inside a building isn't held.
    if (auto npc = as<Npc>(target); npc && npc->get_CanDoAction() && !npc->InBuilding && !npc->isFighting())
      toils.Add(
          new ToilFaceIdle(npc->ID, Worker->ID, UntilHeIsThere, TFMgr::Get("交流"), false, {}, {}, /*nomove=*/true));
    toils.Add(ToilGoto::GotoGrid(cell));
  }
  toils.Add(new ToilIdle(0.2f, false, TFMgr::Get("对话"), {}, false, 0, target->Key));
  return toils;
}

void JobRPGDialog::done() {
  auto object = RPGMapMgr::Instance->GetRPGObjByThingID(target->ID);
  if (!object || !object->talk) return;
  // The talk's own mod is asked first, then the plain key. If neither has a definition, no dialog
  // opens.
  DlgDef* def = DlgMgr::Instance->GetDef(object->talk->key, object->talk->get_TalkFromMod());
  if (!def) def = DlgMgr::Instance->GetDef(object->talk->key);
  if (!def) return;
  Worker->Face2Pos(target->get_ViewPos());  // he may have walked on
  if (auto npc = as<Npc>(target)) npc->Face2Pos(Worker->Pos);
  AdventureScreen::Get().ShowDialog(def, Worker, target);
}

}  // namespace Tolvaran

#include "work/jobs/adventure_options.inc"
