/*
 * Moves body cultivators through a fight: a leap that ends in a blow, a leap back to a cell, and a
 * stand in defence. BodyBlow holds the phases of an attack, Leaping, Striking and Recovering, and
 * asks its subclasses where the target is, how high the figure rises and what the blow does. Each
 * leap draws its height through a FigureLift, which is set back to zero when the toil is left,
 * however it ends.
 */
#include "work/toils/body_fight_toils.h"

#include "assets/tf_mgr.h"
#include "core/text/name_hash.h"
#include "defs/enums/npc_specail_flag.h"
#include "fight/enums/fabao_state.h"
#include "fight/fabao_mgr.h"
#include "fight/fight_body.h"
#include "fight/fight_mgr.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/stage/npc_picture.h"
#include "map/grid_mgr.h"
#include "npc/leap_modifier.h"
#include "npc/npc.h"
#include "practice/body_defs.h"
#include "practice/body_practice.h"
#include "practice/npc_practice.h"

namespace Tolvaran {

BodyPractice* bodyOf(Npc* npc) { return npc->get_Practice() ? npc->get_Practice()->BodyPracticeData.get() : nullptr; }
BPAttitudeDef* attitudeOf(Npc* npc) { return bodyOf(npc) ? bodyOf(npc)->CurAttitudeDef.get() : nullptr; }
// Either a full wait in the body practice or the forcing flag is enough; a person without body
// practice can still be forced.
bool mustDefend(Npc* npc) {
  return (bodyOf(npc) && bodyOf(npc)->WaitFull) || npc->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_BODY_FORCE_DEF);
}
static FabaoBase* treasureOf(int id) { return FightMgr::Instance->FabaoMgr->GetFaBao(id); }

// Fast at first, then slower.
static float eased(float way) { return 1 - (1 - way) * (1 - way) * (1 - way); }
// Up to this height in the first part of the way, and down again.
static float arc(float top, float way, float turn) {
  // With a top of 3 and a turn at 0.5, a quarter of the way gives 3 * 0.875 = 2.625, the middle
  // gives 3 and the end 0. The turn must lie strictly between 0 and 1.
  return way < turn ? top * eased(way / turn) : top * (1 - eased((way - turn) / (1 - turn)));
}

// --- Leaping and striking ---

static constexpr float LeapSpeed = 30;

void BodyBlow::leap(Vec3 at) {
  npc->PlayAnimation("jumpfly_begin");
  npc->Face2Pos(at, true);
}

void BodyBlow::strike(Vec3 at) {
  step = Striking;
  const Vec3 seen = at + Vec3{0, lift_.get(), 0};
  // hit() carries out the attack as well as naming the part, so this must run only once in each
  // leap.
  stepkeep = showBlow(npc, hit(), seen, seen + npc->get_Forword(), longestBlow());
  // A part without a movement of its own gets the common blow and a fixed 0.2 seconds.
  if (stepkeep > 0) return;
  npc->PlayAnimation("bodyAtk");
  stepkeep = 0.2f;
}

void BodyBlow::OnStepToil(float dt, KStateQUnit* unit) {
  constexpr float LungeSpeed = 5, Rest = 0.2f;
  Vec3 at;
  if (step == Leaping) {
    // The target is looked up anew at each step, so the leap follows one that moves and ends if it
    // is gone.
    if (!aim(at)) return end(unit, true);
    Vec3 way = at - npc->Pos;
    // Measured once, at the first step: 15 units at speed 30 take half a second. It is not saved,
    // so a loaded leap measures what is left of the way.
    if (whole_ <= 0) whole_ = std::max(way.length() / LeapSpeed, dt);
    lift_.set(npc, height(std::min(unit->keeptime / whole_, 1.f)));
    const float length = way.length();
    // On the very spot of the target there is no direction to divide by, so the blow follows at
    // once.
    if (length > 0.00001f) {
      const float far = length - 1;  // to a place just before him, which may lie behind the fighter
      // From 4 units away with a step of 0.05 seconds, 3 are to go and 1.5 are covered. From 0.5
      // units away the fighter moves back by 0.5.
      const float move = std::clamp(far, -LeapSpeed * dt, LeapSpeed * dt);
      npc->SetPostion(npc->Pos + way * (move / length));
      if (std::abs(far - move) >= 0.5f) return;
    }
    strike(at);
  } else if (step == Striking) {
    npc->SetPostion(npc->Pos + npc->get_Forword() * (LungeSpeed * dt));
    if ((stepkeep -= dt) > 0) return;
    step = Recovering;
    // Striking counts this down, Recovering counts it up, so it has to start again from zero.
    stepkeep = 0;
  } else {
    stepkeep += dt;
    // The factor falls with time and works on the height already lowered, reaching zero when the
    // rest is over.
    lift_.set(npc, lift_.get() * std::max(0.f, 1 - stepkeep / Rest));
    if (stepkeep >= Rest) end(unit, true);
  }
}
void BodyBlow::OnLeaveToil(KStateQUnit*) { lift_.set(npc, 0); }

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
// Needs a target, so it may only be called after aim() has found one in the same step.
float ToilBodyAttack::height(float way) const {
  constexpr float Flying = 1.6f, OverThings = 3;
  auto him = as<Npc>(npc->FightBody->get_Target());
  if (!him) return arc(OverThings, way, 0.5f);
  if (him->get_IsPart()) return (him->get_ViewPos() - him->Pos).y * eased(way);
  // The figure rises to a flying enemy only if the fighter is not already aloft himself.
  auto aloft = [](Npc* who) { return who->IsFlying && who->rises(); };
  return aloft(him) && !aloft(npc) ? Flying * eased(way) : 0;
}
Str ToilBodyAttack::hit() {
  auto body = bodyOf(npc);
  return body ? body->DoAttack(npc->FightBody->get_Target(), nullptr, atkpart) : Str();
}
Str ToilBodyAttack::GetDesc() { return TFMgr::Get("进攻"); }

bool ToilBodyAttackFabao::attacks(int id) {
  FabaoBase* treasure = treasureOf(id);
  if (!treasure) return false;
  auto state = treasure->get_State();
  // Compares positions in the enum: the states from WaitAtk to Move2Center must stay next to each
  // other.
  return state >= g_emFaBaoState::WaitAtk && state <= g_emFaBaoState::Move2Center;
}
FabaoBase* ToilBodyAttackFabao::treasure() const { return fbid ? treasureOf(fbid) : nullptr; }

void ToilBodyAttackFabao::OnEnterToil(KStateQUnit* unit) {
  float nearest = std::numeric_limits<float>::max();
  for (int id : npc->FightBody->FBLockList) {
    if (!attacks(id)) continue;
    float far = distance(treasureOf(id)->Pos, npc->Pos);
    // The nearest attacking treasure wins, and of two equally near the first in the list. The
    // choice is kept in fbid for the whole leap.
    if (far >= nearest) continue;
    nearest = far;
    fbid = id;
  }
  if (!fbid) return end(unit, true);
  leap(treasure()->Pos);
}
bool ToilBodyAttackFabao::aim(Out<Vec3> at) {
  if (auto it = treasure()) at = it->Pos;
  return treasure();
}
float ToilBodyAttackFabao::height(float way) const { return treasure()->Height * eased(way); }
Str ToilBodyAttackFabao::hit() {
  auto body = bodyOf(npc);
  return body ? body->DoAttack(nullptr, treasure(), atkpart) : Str();
}
Str ToilBodyAttackFabao::GetDesc() { return TFMgr::Get("夺剑"); }

// --- Back again ---

void ToilBodyBack::OnEnterToil(KStateQUnit*) {
  npc->PlayAnimation("jumpfly_begin");
  npc->Face2Pos(key, true);
  npc->AddModifier(LeapModifier);
  // A way of 12 at speed 6 gives 2 seconds.
  kt = distance(npc->get_ViewPos(), GridMgr::Inst->Grid2Pos(key)) / npc->GetSpeed();
}
void ToilBodyBack::OnStepToil(float dt, KStateQUnit* unit) {
  constexpr float Top = 5;
  // Up to the top in the first third of the time, down in the other two. A leap of no length is
  // left on the ground, as it would divide by zero.
  if (kt > 0) lift_.set(npc, arc(Top, std::min(unit->keeptime / kt, 1.f), 1 / 3.f));
  Vec3 way = GridMgr::Inst->Grid2Pos(key) - npc->Pos;
  float far = way.length() - 1, step = npc->GetSpeed() * dt;
  if (far > 0) npc->SetPostion(npc->Pos + way * (std::min(far, step) / way.length()));
  // Time or arrival, whichever comes first, so a change of speed on the way cannot keep the leap
  // going for ever.
  if (unit->keeptime >= kt || far <= step) end(unit, true);
}
void ToilBodyBack::OnLeaveToil(KStateQUnit*) {
  lift_.set(npc, 0);
  npc->RemoveModifier(LeapModifier);
  npc->PlayAnimation("Idle");
  Thing* target = npc->FightBody ? npc->FightBody->get_Target() : nullptr;
  // The leap turned him towards the cell, so he has to be turned back to his enemy.
  if (target) npc->Face2Pos(target->Key, true);
}
Str ToilBodyBack::GetDesc() { return TFMgr::Get("进攻"); }

// --- Defence ---

void ToilBodyDefense::listen(bool on) {
  EventMgr::EventHandler handler = method(this, &ToilBodyDefense::OnBodyFightDef);
  if (on)
    EventMgr::Instance->RegisterEvent(g_emEvent::BodyFightDef, handler);
  else
    EventMgr::Instance->RemoveEvent(g_emEvent::BodyFightDef, handler);
}
void ToilBodyDefense::OnAfterLoad(SL_Toil*) {
  // A loaded stand is not entered again, so it has to register here.
  if (State == g_emJobToilState::Runing) listen(true);
}
void ToilBodyDefense::OnEnterToil(KStateQUnit*) {
  listen(true);
  npc->AddModifier("BodyPractice_DefenseDebuff");
  if (auto body = bodyOf(npc)) body->FreeAllCatch();
}
void ToilBodyDefense::OnBodyFightDef(Thing* thing, const List<Value>& objs) {
  // The event tells of other defenders too; the first value is the name of the part that guards.
  if (thing == npc) showGuard(npc, objs[0].toText());
}
void ToilBodyDefense::OnStepToil(float dt, KStateQUnit* unit) {
  auto body = bodyOf(npc);
  // With a maximum of 1000, a rate of 0.02 and a step of 0.5 seconds, 10 come back.
  if (body)
    body->AddZhenQi(body->get_MaxZhenQi() * dt * npc->GetPropertySecond(u"BodyPratice_DefenseRecoverZhenQi"_hash));
  auto attitude = attitudeOf(npc);
  // The stand lasts as long as defence is forced or the attitude forbids attacks.
  if (!mustDefend(npc) && !(attitude && attitude->NoAtk > 0)) end(unit, true);
}
void ToilBodyDefense::OnLeaveToil(KStateQUnit*) {
  listen(false);
  npc->RemoveModifier("BodyPractice_DefenseDebuff");
}
Str ToilBodyDefense::GetDesc() { return TFMgr::Get("防御"); }

}  // namespace Tolvaran

#include "work/toils/body_fight_toils.inc"
