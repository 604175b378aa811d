/*
 * Runs a hand-to-hand fight as a chain of short toils. Whenever one ends, OnToilFinish first lets
 * orders, following, bad cells and target checks have their way, then asks CheckState for the next
 * move and adds the toil for it. A blow sets BodyFightNeedBack, which turns the next move into a
 * leap back unless defence comes first; the end of that leap clears it. OnStepJob can cut a leap
 * short when a special cast is waiting.
 */
#include "work/jobs/body_fight.h"

#include "assets/tf_mgr.h"
#include "fight/fight_skill_def.h"
#include "game/world.h"
#include "map/areas/area_mgr.h"
#include "map/enums/path_end_mode.h"
#include "map/map.h"
#include "practice/body_defs.h"
#include "practice/body_practice.h"
#include "practice/npc_practice.h"
#include "work/enums/body_attack_state.h"
#include "work/enums/job_toil_state.h"
#include "work/jobs/job_func.h"
#include "work/toils/body_fight_toils.h"
#include "work/toils/idle_toils.h"
#include "work/toils/toil_goto.h"

namespace Tolvaran {

using State_ = g_emBodyAttackState;
using Toil_ = g_emJobToilState;
using Mode_ = g_emPathEndMode;

// Farther than Reach he must walk up before he strikes; nearer than SafeDistance he backs off
// before he defends.
static constexpr float Reach = 10, SafeDistance = 5;

// --- Which move comes next ---

State_ JobBodyFighting::CheckState() const {
  if (mustDefend(Worker)) return State_::Def;
  if (Worker->BodyFightNeedBack) return State_::Back;
  auto attitude = attitudeOf(Worker);
  if (attitude && attitude->NoAtk > 0) return State_::Def;
  if (attitude && Worker->FightBody->FB_LockCount < attitude->AtkFabaoCount) return State_::AtkBody;
  for (int id : Worker->FightBody->FBLockList)
    if (ToilBodyAttackFabao::attacks(id)) return State_::AtkFabao;
  return State_::AtkBody;
}

void JobBodyFighting::OnStepJob(float dt, KStateQUnit* unit) {
  JobFighting::OnStepJob(dt, unit);
  auto body = bodyOf(Worker);
  // Once nextpart holds the cast, this test keeps later steps from cutting the leap again.
  if (!body || body->SpecialCast.empty() || body->SpecialCast == nextpart) return;
  Worker->BodyFightNeedBack = false;
  nextpart = body->SpecialCast;
  // The end of the leap decides the next move.
  if (ToilBase* toil = GetCurToil(); toil && toil->Flag == "Back") toil->FinishToil(true);
}

void JobBodyFighting::OnToilFinish(ToilBase* toil, Toil_ how) {
  // An interrupted toil must not add a successor.
  if (how == Toil_::Interrupt) return;
  if (toil && toil->Flag == "Back") Worker->BodyFightNeedBack = false;
  if (obeysOrder() || JobFunc::RPG_FightFollow(this) || leavesBadCell() || !keepsTarget()) return;
  if (Worker->FightBody->WaitCast) return shiftsAfterCast(toil) ? void() : cast();
  Thing* target = Worker->FightBody->get_Target();
  float far = distance(target->Pos, Worker->Pos);
  State_ state = CheckState();
  // At distance 3 he leaps away first, at 5 he defends where he stands. NoSpace lets him defend
  // even when close; otherwise he would leap on the spot for ever.
  if (state == State_::Def && (far >= SafeDistance || NoSpace)) {
    waitidle = 0;
    NoSpace = false;
    AddToil(new ToilBodyDefense);
  } else if (state == State_::Def || state == State_::Back) {
    leapBack(target, state == State_::Back);
  } else if (state == State_::AtkBody && far > Reach) {
    AddToil(ToilGoto::GotoAndSeeThing(target, Reach))->SetFogFind(false);
  } else {
    if (state == State_::AtkBody)
      AddToil(new ToilBodyAttack(nextpart));
    else
      AddToil(new ToilBodyAttackFabao(nextpart));
    // The special cast is spent together with the blow, and nextpart is emptied so that the
    // following blow is free again.
    if (!nextpart.empty() && bodyOf(Worker)) bodyOf(Worker)->DoSpecialCast();
    nextpart = {};
    Worker->BodyFightNeedBack = true;
  }
}

// A body cultivator strikes with his hands, so a bow is of no help against those who fly.
bool JobBodyFighting::IsTargetIllegal(Thing* thing) const {
  auto him = as<Npc>(thing);
  return (him && him->IsFlying && !Worker->get_CanFly()) || JobFighting::IsTargetIllegal(thing);
}

// To a free cell around the enemy, in the same room.
void JobBodyFighting::leapBack(Thing* target, bool tired) {
  auto map = Worker->get_map();
  auto fits = [&](int key) {
    return AreaMgr::Instance->roomAt(key) == target->AtRoom &&
           map->CheckPath(key, Worker->Key, Mode_::OnPos, {.seen = false});
  };
  int key = map->GetRandomGrid(target->Key, 8, 2, true, 0, fits);
  // Each search that fails counts up waitidle and idles briefly. After three of them, the fourth
  // failure takes the enemy's own cell, so the fight cannot hang for want of room.
  if (!key && waitidle >= 3) key = target->Key;
  if (key < 1) {
    ++waitidle;
    return void(AddToil(new ToilIdle(0.1f, false, TFMgr::Get("待机"))));
  }
  waitidle = 0;
  // The cell found is the one he stands on: the next defence must not wait for more distance.
  NoSpace = key == Worker->Key;
  auto leap = ToilGoto::GotoGrid(key, Mode_::Immediately)->SetFogFind(false);
  leap->bodyback = tired;
  // OnStepJob and OnToilFinish know the leap by this flag.
  AddToil(leap->SetFlag("Back"));
}

// A skill's own range counts only if it is above zero; otherwise the general rule of JobFighting
// holds.
float JobBodyFighting::rangeOf(const FightSkillDef& skill) const {
  return skill.AttackRange > 0 ? skill.AttackRange : JobFighting::rangeOf(skill);
}

}  // namespace Tolvaran

#include "work/jobs/body_fight.inc"
