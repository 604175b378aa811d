#include "work/jobs/body_fight.h"

#include "assets/tf_mgr.h"
#include "fight/enums/fabao_state.h"
#include "fight/fabao_mgr.h"
#include "fight/fight_mgr.h"
#include "game/world.h"
#include "map/areas/area_mgr.h"
#include "map/enums/path_end_mode.h"
#include "map/map.h"
#include "npc/enums/npc_specail_flag.h"
#include "practice/body_defs.h"
#include "practice/body_practice.h"
#include "practice/npc_practice.h"
#include "work/enums/body_attack_state.h"
#include "work/enums/job_toil_state.h"
#include "work/jobs/job_func.h"
#include "work/toils/idle_toils.h"
#include "work/toils/toil_goto.h"

namespace Tolvaran {

using State_ = g_emBodyAttackState;
using Toil_ = g_emJobToilState;
using Mode_ = g_emPathEndMode;

static constexpr float Reach = 10, SafeDistance = 5;

static BodyPractice* bodyOf(Npc* npc) {
  return npc->get_Practice() ? npc->get_Practice()->BodyPracticeData.get() : nullptr;
}
static BPAttitudeDef* attitudeOf(Npc* npc) { return bodyOf(npc) ? bodyOf(npc)->CurAttitudeDef.get() : nullptr; }
static bool mustDefend(Npc* npc) {
  return (bodyOf(npc) && bodyOf(npc)->WaitFull) || npc->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_BODY_FORCE_DEF);
}
static FabaoBase* treasureOf(int id) { return FightMgr::Instance->FabaoMgr->GetFaBao(id); }

// --- Which move comes next ---

State_ JobBodyFighting::CheckState() const {
  if (mustDefend(Worker)) return State_::Def;
  if (Worker->BodyFightNeedBack) return State_::Back;
  auto attitude = attitudeOf(Worker);
  if (attitude && attitude->NoAtk > 0) return State_::Def;
  if (attitude && Worker->FightBody->FB_LockCount < attitude->AtkFabaoCount) return State_::AtkBody;
  for (int id : Worker->FightBody->FBLockList)
    if (ToilBodyAttackFabao::attacks(treasureOf(id))) return State_::AtkFabao;
  return State_::AtkBody;
}

void JobBodyFighting::OnStepJob(float dt, KStateQUnit* unit) {
  JobFighting::OnStepJob(dt, unit);
  auto body = bodyOf(Worker);
  if (!body || body->SpecialCast.empty() || body->SpecialCast == nextpart) return;
  if (ToilBase* toil = GetCurToil(); toil && toil->Flag == "Back") toil->FinishToil(true);
  Worker->BodyFightNeedBack = false;
  nextpart = body->SpecialCast;
}

void JobBodyFighting::OnToilFinish(ToilBase* toil, Toil_ how) {
  if (how == Toil_::Interrupt) return;
  if (toil && toil->Flag == "Back") Worker->BodyFightNeedBack = false;
  if (obeysOrder() || JobFunc::RPG_FightFollow(this) || leavesBadCell() || !keepsTarget()) return;
  if (Worker->FightBody->WaitCast) return cast();
  Thing* target = Worker->FightBody->get_Target();
  float far = distance(target->Pos, Worker->Pos);
  State_ state = CheckState();
  if (state == State_::Def && (far >= SafeDistance || NoSpace)) {
    waitidle = 0;
    NoSpace = false;
    AddToil(new ToilBodyDefense);
  } else if (state == State_::Def || state == State_::Back) {
    leapBack(target, state == State_::Back);
  } else if (state == State_::AtkBody && far > Reach) {
    AddToil(ToilGoto::GotoAndSeeThing(target, Reach)->SetFogFind(false));
  } else {
    if (state == State_::AtkBody)
      AddToil(new ToilBodyAttack(nextpart));
    else
      AddToil(new ToilBodyAttackFabao(nextpart));
    if (!nextpart.empty() && bodyOf(Worker)) bodyOf(Worker)->DoSpecialCast();
    nextpart = {};
    Worker->BodyFightNeedBack = true;
  }
}

// To a free cell around the enemy, in the same room.
void JobBodyFighting::leapBack(Thing* target, bool tired) {
  auto map = Worker->get_map();
  auto fits = [&](int key) {
    return AreaMgr::Instance->roomAt(key) == target->AtRoom &&
           map->CheckPath(key, Worker->Key, Mode_::OnPos, false, false);
  };
  int key = map->GetRandomGrid(target->Key, 8, 2, true, 0, fits);
  if (!key && waitidle >= 3) key = target->Key;
  if (key < 1) {
    ++waitidle;
    return void(AddToil(new ToilIdle(0.1f, false, TFMgr::Get("待机"))));
  }
  waitidle = 0;
  NoSpace = key == Worker->Key;
  auto leap = ToilGoto::GotoGrid(key, Mode_::Immediately)->SetFogFind(false);
  leap->bodyback = tired;
  AddToil(leap->SetFlag("Back"));
}

// --- Leaping and striking ---

void BodyBlow::leap(Vec3 at) {
  npc->PlayAnimation("jumpfly_begin");
  npc->Face2Pos(at, true);
}

void BodyBlow::OnStepToil(float dt, KStateQUnit* unit) {
  constexpr float LeapSpeed = 30, LungeSpeed = 5, Rest = 0.2f;
  Vec3 at;
  if (step == Leaping) {
    if (!aim(at)) return end(unit, true);
    Vec3 way = at - npc->Pos;
    float far = way.length() - 1;  // it stops just before
    if (far > 0) npc->SetPostion(npc->Pos + way * (std::min(far, LeapSpeed * dt) / way.length()));
    if (far - LeapSpeed * dt > 0.5f) return;
    hit();
    npc->PlayAnimation("bodyAtk");
    step = Striking;
    stepkeep = 0.2f;
  } else if (step == Striking) {
    npc->SetPostion(npc->Pos + npc->get_Forword() * (LungeSpeed * dt));
    if ((stepkeep -= dt) > 0) return;
    step = Recovering;
    stepkeep = 0;
  } else if ((stepkeep += dt) >= Rest) {
    end(unit, true);
  }
}

void ToilBodyAttack::OnEnterToil(KStateQUnit* unit) {
  Vec3 at;
  if (!aim(at)) return end(unit, false);
  leap(at);
}
bool ToilBodyAttack::aim(Out<Vec3> at) {
  Thing* target = npc->FightBody ? npc->FightBody->get_Target() : nullptr;
  if (target) at = target->Pos;
  return target;
}
void ToilBodyAttack::hit() {
  if (auto body = bodyOf(npc)) body->DoAttack(npc->FightBody->get_Target(), nullptr, atkpart);
}
Str ToilBodyAttack::GetDesc() { return TFMgr::Get("进攻"); }

bool ToilBodyAttackFabao::attacks(FabaoBase* treasure) {
  if (!treasure) return false;
  auto state = treasure->get_State();
  return state >= g_emFaBaoState::WaitAtk && state <= g_emFaBaoState::Move2Center;
}
FabaoBase* ToilBodyAttackFabao::treasure() const { return fbid ? treasureOf(fbid) : nullptr; }

void ToilBodyAttackFabao::OnEnterToil(KStateQUnit* unit) {
  float nearest = std::numeric_limits<float>::max();
  for (int id : npc->FightBody->FBLockList) {
    FabaoBase* it = treasureOf(id);
    if (!attacks(it) || distance(it->Pos, npc->Pos) >= nearest) continue;
    nearest = distance(it->Pos, npc->Pos);
    fbid = id;
  }
  if (!fbid) return end(unit, true);
  leap(treasure()->Pos);
}
bool ToilBodyAttackFabao::aim(Out<Vec3> at) {
  if (auto it = treasure()) at = it->Pos;
  return treasure();
}
void ToilBodyAttackFabao::hit() {
  if (auto body = bodyOf(npc)) body->DoAttack(nullptr, treasure(), atkpart);
}
Str ToilBodyAttackFabao::GetDesc() { return TFMgr::Get("夺剑"); }

// --- Defence ---

void ToilBodyDefense::OnEnterToil(KStateQUnit*) {
  npc->AddModifier("BodyPractice_DefenseDebuff");
  if (auto body = bodyOf(npc)) body->FreeAllCatch();
}
void ToilBodyDefense::OnStepToil(float dt, KStateQUnit* unit) {
  auto body = bodyOf(npc);
  if (body) body->AddZhenQi(body->get_MaxZhenQi() * dt * npc->GetPropertySecond("BodyPratice_DefenseRecoverZhenQi"));
  auto attitude = attitudeOf(npc);
  if (!mustDefend(npc) && !(attitude && attitude->NoAtk > 0)) end(unit, true);
}
void ToilBodyDefense::OnLeaveToil(KStateQUnit*) { npc->RemoveModifier("BodyPractice_DefenseDebuff"); }
Str ToilBodyDefense::GetDesc() { return TFMgr::Get("防御"); }

}  // namespace Tolvaran

#include "work/jobs/body_fight.inc"
