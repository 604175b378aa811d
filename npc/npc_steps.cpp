/*
 * Runs effects that last for a while on one NPC. OnStep gets the time passed and answers
 * emContinue to go on or emDestroySelf to end the step. OnEnter and OnLeave frame its life, and
 * OnAfterLoad restores what the NPC needs after a load. Progress, such as the stay left or the
 * sense gathered, lives in the step's saved fields.
 */
#include "npc/npc_steps.h"

#include "core/state/puts_back.h"
#include "defs/enums/fight_camp.h"
#include "engine/app/guarded.h"
#include "game/script_bearer.h"
#include "lua/lua_mgr.h"
#include "npc/enums/need_type.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc_property_mgr.h"
#include "story/events/event_ids.h"
#include "story/events/game_event_mgr.h"
#include "work/job_npc_engine.h"
#include "world/people/jianghu_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran::ThingStep {

using enum ThingStepRes;

// --- Away on a map of fights ---

void EnterFightMapRealStep::OnEnter(Npc* npc, const List<Value>&) { npc->EnterFightMapRealExplore(); }
void EnterFightMapRealStep::OnLeave(Npc* npc, const List<Value>&) { npc->LeaveFightMapRealExplore(); }
void EnterFightMapRealStep::OnAfterLoad(Npc* npc) { npc->EnterFightMapRealExplore(); }

ThingStepRes EnterFightMapRealStep::OnStep(Npc* npc, float dt) {
  if (npc->Camp != g_emFightCamp::Player) return emDestroySelf;
  FightMapStayTime -= dt;
  return FightMapStayTime <= 0 ? emDestroySelf : emContinue;
}

// --- Feeling at home: a mood of 120 neither helps nor harms ---

ThingStepRes BelongSenseStep::OnStep(Npc* npc, float dt) {
  if (!npc->get_CanDoAction()) return emContinue;
  if (npc->Camp != g_emFightCamp::Player) return emDestroySelf;
  // A mood of 150 adds 60 per unit of dt, one of 100 takes 40. From 0, a steady 150 needs about
  // 1167 units to reach 70000.
  sense = std::max(sense + (npc->PropertyMgr->MoodData->get_CurMoodValue() - 120) * 2 * dt, -30000.f);
  if (sense < 70000) return emContinue;
  GameEventMgr::Instance->TriggerEvent(EventId::FeelsAtHome, npc);
  SchoolMgr::Instance->UnLockGong(gong, true);
  JianghuMgr::Instance->KnowNpcAllData(npc);
  return emDestroySelf;
}

// --- Small ones ---

void AddModifierStep::OnEnter(Npc*, const List<Value>&) { Bearer = bearerAtWork(); }

ThingStepRes AddModifierStep::OnStep(Npc* npc, float) {
  if (rests) return emContinue;
  // In force before AddModifier, so the bearer noted on entering covers both the modifier and the
  // script.
  const Meanwhile its(scriptBearer, Bearer);
  ModifierBase* modifier = npc->AddModifier(modifierName);
  if (!afterAdd.isNull())  // whatever comes of it, the effect is added once
    Engine::guarded(modifierName.sv(), [&] { LuaMgr::Instance->NpcDoLua(npc, afterAdd, {{"m", Value(modifier)}}); });
  return emDestroySelf;
}

// Steps the job engine from here while he is hidden, and ends once he shows himself.
ThingStepRes RunJobWhenHide::OnStep(Npc* npc, float dt) {
  if (!npc->get_IsHide()) return emDestroySelf;
  npc->JobEngine->Step(dt);
  return emContinue;
}

ThingStepRes AutoAddFun_ForLingShou::OnStep(Npc* npc, float dt) {
  npc->Needs->AddNeedValue(g_emNeedType::Fun, speed * dt);
  return emContinue;
}

}  // namespace Tolvaran::ThingStep

#include "npc/npc_steps.inc"
