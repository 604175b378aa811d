// How a treasure flies: 15 steps a second.
#include "defs/enums/npc_specail_flag.h"
#include "fight/enums/fabao_mode.h"
#include "fight/enums/fabao_p.h"
#include "fight/enums/fabao_state.h"
#include "fight/enums/fabao_target_type.h"
#include "fight/fabao_base.h"
#include "fight/fabao_data.h"
#include "fight/fight_body.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/game_main.h"
#include "game/stage/fabao_picture.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "npc/enums/npc_health_state.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

using State = g_emFaBaoState;
using Mode_ = g_emFaBaoMode;

namespace {

// Degrees in one radian, for going between the angles kept here and the functions of the library.
constexpr float Degrees = 57.29578f;

float random(float a, float b) { return World::RandomRange(a, b); }
float square(float x) { return x * x; }
float planeSquare(Vec3 a, Vec3 b) { return square(a.x - b.x) + square(a.y - b.y); }
// Angle 0 points along y, and angles grow to the left: 90 gives (-1, 0). This is why heading takes
// 90 off the usual angle.
Vec3 direction(float angle) { return {-std::sin(angle / Degrees), std::cos(angle / Degrees), 0}; }

// The shorter way round, in degrees.
float turn(float from, float to) {
  // From 350 to 10 the raw difference of -340 becomes 20, and from 10 to 350 it becomes -20.
  float d = to - from;
  d = std::clamp(d - std::floor(d / 360) * 360, 0.f, 360.f);
  return d > 180 ? d - 360 : d;
}

}  // namespace

// A point straight to the right gives -90. So does a point right where the treasure is, since
// there is no direction to take.
float FabaoBase::heading(Vec3 to) const {
  Vec3 d = to - Pos;
  return std::hypot(d.x, d.y) <= 1e-5f ? -90 : std::atan2(d.y, d.x) * Degrees - 90;
}
// Distance from the owner doesn't call such a treasure in, and while it is still on its way home
// it may already resume the fight.
bool FabaoBase::staysOut() const { return keepsNoLock() || Mode == Mode_::JointFabao; }
float FabaoBase::centreRadius() const {
  return OwnerNpc && OwnerNpc->HasSpecialFlag(g_emNpcSpecailFlag::Is_ZhenCore) ? 100 : 50;
}
bool FabaoBase::targetIsValid() {
  return target_ && target_->FB_IsVaild(OwnerNpc, target_->get_FB_ID() != (OwnerNpc ? OwnerNpc->KillNpc : 0));
}

// The order counts: a cloud has its own step, a treasure without a guide falls before anything
// else, and the time to live runs on even while it is held. Only after all that does it move.
void FabaoBase::Step(float dt, bool clearFbPropertyCache, int frame) {
  // Several of the steps may end the flight, and this reference keeps the object alive until the
  // method is done.
  Ref<FabaoBase> keep = this;
  if (clearFbPropertyCache) FromItem->Fabao->ClearPropertyCache();
  if (JieCloudStep(dt) || CheckDrop()) return;
  stepAbilities(dt);
  if (StepLive(dt) || StepFreeze(dt)) return;

  Vec3 before = Pos;
  // A state that has moved the treasure by itself returns false, so that fly doesn't move it a
  // second time.
  if (stateStep(dt, frame)) fly(dt);
  // Having come to its height it picks a new one now and then, so that it bobs up and down.
  if (std::abs(Height - TargetHeight) < 0.1f && World::RandomRate(0.3f)) TargetHeight = random(1, 5);
  if (fabaohelper) {
    if (state_ != State::KnockBack && LastFixFrame) {
      Vec3 way = Pos - before;
      float length = way.length();
      // The picture aims 10 units ahead along the way just flown, or at the old place if there was
      // no movement.
      fabaohelper->SetTarget(before + (length > 1e-5f ? way * (10 / length) : Vec3{}));
    }
    fabaohelper->SetLineEnable(!NeedLing);
  }
  if (LastFixFrame && Mode == Mode_::None && Height < 2 && World::RandomRate(0.005f)) HitGround(get_FB_Key());
  // The small cost leads through AddLing, which sends an empty treasure to refill, or recalls it
  // if the owner has nothing to give.
  if (state_ != State::Idle && get_Ling() <= 0) AddLing(-0.1f);
}

// Turns towards its heading and goes on.
void FabaoBase::fly(float dt) {
  // An attack that goes on without a hit turns ever faster, so the treasure doesn't circle its
  // target for good. After 4 seconds the boost is 1.7 squared, or 2.89.
  float boost = atkkeep > 2 ? std::pow(1.7f, atkkeep - 2) : 1;
  float most = RotSpeed * boost * (state_ == State::Back ? 3 : 1) * dt, way = turn(Ang, TargetAng);
  // A rest smaller than one step's turn is taken at once, which avoids swinging to and fro. The
  // wobble comes on top.
  Ang = (std::abs(way) < most ? TargetAng : Ang + std::clamp(way, -most, most)) + AngOffset;
  // A long way up or down also quickens the flight: 15 units of height double it. A TargetHeight
  // of 0 turns this off.
  float climb = TargetHeight == 0 ? 1 : std::abs(Height - TargetHeight) / 15 + 1;
  Pos = Pos + direction(Ang) * (MoveSpeed * climb * dt);
  if (LastFixFrame) UpdateHitInfo();
}

bool FabaoBase::stateStep(float dt, int frame) {
  if (waitcd > 0) {
    waitcd -= dt;
    if (state_ != State::Back) WaitAtkStep(dt);
  }
  // The speed is capped at 200 before the slowing near the target, which in turn leaves at least
  // 10 in an attack.
  float speed =
      std::min(GetProperty(g_emFaBaoP::FlySpeed) * (1 + GetOwnerProperty("NpcFight_FabaoFlySpeedAddP")), 200.f);
  if (state_ == State::Atk) speed = std::max(speed * speedfix, 10.f);
  // The speed closes a share dt of the gap in each step. At 15 steps a second a gap of 30 shrinks
  // by 2.
  MoveSpeed += std::clamp(dt, 0.f, 1.f) * (speed - MoveSpeed);
  RotSpeed = GetProperty(g_emFaBaoP::RotSpeed) * (1 + GetOwnerProperty("NpcFight_FabaoTurnSpeedAddP"));
  if (state_ != State::Back && !NeedLing) reviewTarget(frame);
  AngOffset = 0;

  bool onward;
  bool waits = state_ == State::WaitAtk;
  // Being knocked away, flying home and passing by the target come before all bounds of distance.
  // The mark for passing by lasts one step unless WaitAtkStep sets it again.
  if (state_ == State::KnockBack || state_ == State::Back || atkleave) {
    atkleave = false;
    onward = act(state_, dt);
  } else if (NeedLing) {
    onward = IdleStep(dt);
  } else if (!waits && targetIsValid() && target_->get_FB_Type() == g_emFaBaoTargetType::FaBao &&
             planeSquare(Pos, (Owner->Pos + GetTargetPos(target_)) * 0.5f) > square(centreRadius() + 5)) {
    // Against another treasure it keeps near the middle between owner and target, within 55 units,
    // or 105 for an owner with Is_ZhenCore.
    onward = MoveCenterStep(dt);
  } else if (!staysOut() && !waits && NeedAdjustPosByDistance()) {
    // Too far from the owner, it turns home through IdleStep, although its state may still be
    // another one.
    onward = IdleStep(dt);
  } else {
    onward = act(state_, dt);
  }
  // The height changes by at most 10 units a second.
  Height += std::clamp(TargetHeight - Height, -10 * dt, 10 * dt);
  if (fabaohelper) {
    fabaohelper->SetNextAng(Ang);
    fabaohelper->SetNextPos(Pos);
    if (LastFixFrame) fabaohelper->SetHeight(Height);
  }
  return onward;
}

// While it circles a fighter it looks out for other treasures.
void FabaoBase::reviewTarget(int frame) {
  bool valid = targetIsValid();
  // In an attack, or against another treasure, a valid target isn't given up for a new one.
  if (valid && (state_ == State::Atk || target_->get_FB_Type() == g_emFaBaoTargetType::FaBao)) return;
  Object* found = FindTarget(frame, valid);
  // If nothing is found, a valid target is kept and an invalid one is cleared.
  if (found || !valid) SetTarget(found);
  // A treasure that mustn't attack also waits, since WaitAtkStep then lets it circle its owner.
  set_State(target_ || CantAttack > 0 ? State::WaitAtk : State::Idle);
}

bool FabaoBase::act(g_emFaBaoState state, float dt) {
  switch (state) {
    case State::Idle: return IdleStep(dt);
    case State::Move2Center: return MoveCenterStep(dt);
    case State::WaitAtk: return WaitAtkStep(dt);
    case State::Atk: return AtkStep(dt);
    case State::KnockBack: return KnockBackStep(dt);
    case State::Back: return BackStep(dt);
    default: return true;
  }
}

bool FabaoBase::NeedAdjustPosByDistance() const { return planeSquare(Pos, Owner->Pos) > square(centreRadius()); }

// True means that it is still 10 units or more from the owner and fly has to bring it in. Nearer
// than that it circles, moves itself and returns false.
bool FabaoBase::orbit(float dt) {
  TargetHeight = 0;
  Vec3 home = Owner->get_ViewPos();
  TargetAng = heading(home);
  if (planeSquare(Pos, home) >= 100) return true;
  Ang += std::clamp(4 * dt, 0.f, 1.f) * turn(Ang, TargetAng);
  Pos = Pos + direction(Ang) * ((keepsNoLock() ? random(30, 50) : 10) * dt);
  return false;
}

// Takes up the fight with whatever Ling there is, full or not.
void FabaoBase::resume() {
  if (get_Ling() <= 0) return Recall();
  if (!targetIsValid()) return;
  NeedLing = false;
  set_State(State::WaitAtk);
}

bool FabaoBase::IdleStep(float dt) {
  // In practice, or when the owner of an ordinary treasure has stopped fighting, there is nothing
  // to wait for. An owner with the BrokenNeck flag is the exception.
  if (Mode == Mode_::Practice ||
      (Mode == Mode_::None && (!OwnerNpc || (!OwnerNpc->FightBody->IsFighting &&
                                             !OwnerNpc->HasSpecialFlag(g_emNpcSpecailFlag::BrokenNeck))))) {
    set_State(State::Back);
    return true;
  }
  FristHit = true;
  LastLingCost = 0;
  if (orbit(dt)) {
    if (staysOut()) resume();
    return true;
  }
  if (Mode == Mode_::JointFabao) resume();
  if (Mode == Mode_::None) recharge(dt);
  return false;
}

void FabaoBase::recharge(float dt) {
  float price = GetOwnerProperty("NpcFight_FabaoLingRecoverK");
  // Small gains gather in addl until they reach 0.1, and never to more than is lacking.
  addl += GetProperty(g_emFaBaoP::LingRecover) * (1 + GetOwnerProperty("NpcFight_FabaoLingRecoverAddP")) * dt;
  addl = addl < 0 ? 0 : std::min(addl, get_MaxLing() - get_Ling());
  if (addl >= 0.1f && Owner->get_LingV() > addl / price && get_Ling() < get_MaxLing()) {
    float gain = std::exchange(addl, 0.f);
    AddLing(gain);
    // The price says how much the treasure gains from one Ling of the owner: at a price of 2, a
    // gain of 6 costs him 3.
    Owner->AddLing(-gain / price);
    return;
  }
  // No gain in this step ends the waiting. It fights on with what it has, or is recalled if that
  // is nothing.
  if (!NeedLing) return;
  NeedLing = false;
  if (get_Ling() <= 0)
    Recall();
  else if (targetIsValid())
    set_State(State::WaitAtk);
}

bool FabaoBase::WaitAtkStep(float dt) {
  if (CantAttack >= 1) {
    if (!orbit(dt)) return false;
    if (staysOut()) resume();
    return true;
  }
  if (!targetIsValid()) {
    SetTarget(nullptr);
    return true;
  }
  Vec3 aim = GetTargetPos(target_), way = aim - Pos;
  // The way flown during half a turn: at 90 degrees and 20 units a second this is 2 seconds, or 40
  // units. Nearer than that it couldn't come round to the target.
  float needed = 180 / RotSpeed * GetProperty(g_emFaBaoP::FlySpeed);
  if (way.x * way.x + way.y * way.y + way.z * way.z >= needed * needed) {
    TargetAng = heading(aim);
    if (waitcd <= 0) set_State(State::Atk);
  } else {
    atkleave = true;  // too near to turn: past it, and back
    AngOffset = random(-8, 8);
  }
  return true;
}

bool FabaoBase::AtkStep(float dt) {
  if (!target_) return true;
  atkkeep += dt;
  TargetHeight = target_->get_FB_TargetHeight();
  Vec3 aim = GetTargetPos(target_);
  TargetAng = heading(aim);
  AngOffset = random(-1, 1);
  // This is a distance squared, so the 100 below stands for 10 units.
  float away = planeSquare(Pos, aim);
  if (away <= 100) warn();
  if (away <= std::max(MoveSpeed * dt, 1.f)) {
    HitTarget();
    atkkeep = 0;
  } else if (away < 100) {
    // It slows down close to the target to turn more tightly: 5 units away the square is 25, and
    // the speed falls to 0.25 * 0.6 + 0.4 = 0.55.
    speedfix = std::min(away / 100, 1.f) * 0.6f + 0.4f;
  }
  return true;
}

// The target notices the treasure before it hits, and fights back if it can use magic.
void FabaoBase::warn() {
  // Only a fighter can be warned. Other targets, such as treasures, have no npc behind this cast.
  auto body = dynamic_cast<FightBody*>(target_);
  Npc* him = body ? body->Npc.get() : nullptr;
  if (!OwnerNpc || !him) return;
  if (!body->IsFighting && him->Camp != OwnerNpc->Camp && him->get_CanDoMagic()) him->FightWith(OwnerNpc);
  // The same npc is told once, until another one has been warned in between.
  if (LastWarning == him->ID) return;
  LastWarning = him->ID;
  him->raise(g_emEvent::WillFightBodyBeHit, {false, Vec3{}, OwnerNpc});
}

void FabaoBase::KnockBack(Vec3 dir, float dis, float r, float t) {
  knocktarget = Pos + dir * dis;
  knocktarget.z = 0;
  knockrot = r;
  // Not a duration but a rate: with 3 and 15 steps a second, a fifth of the remaining way is
  // covered in each step.
  knocktime = t;
  set_State(State::KnockBack);
}

bool FabaoBase::KnockBackStep(float dt) {
  if (knocktarget == Vec3{} || knocktime == 0) {
    set_State(State::WaitAtk);
    return true;
  }
  Pos = Pos + (knocktarget - Pos) * std::clamp(knocktime * dt, 0.f, 1.f);
  float x = 2 / 0.3f * dt;  // the spin dies away
  // In a step of 1/15 second x is about 0.44 and the bracket about 0.074, so a spin of 100 falls
  // to about 92.6.
  knockrot += turn(knockrot, 0) * (1 - (1 + x) / (1 + x + 0.48f * x * x + 0.235f * x * x * x));
  Ang += knockrot * dt;
  if (planeSquare(Pos, knocktarget) <= 1) set_State(State::WaitAtk);
  // The position is already set here, and fly would carry it off the line of the blow.
  return false;
}

bool FabaoBase::MoveCenterStep(float) {
  // Needs a target, which stateStep has made sure of before it calls this.
  TargetAng = heading((Owner->get_ViewPos() + GetTargetPos(target_)) * 0.5f);
  AngOffset = random(-5, 5);
  return true;
}

bool FabaoBase::BackStep(float dt) {
  TargetHeight = 0;
  backt += dt;
  TargetAng = heading(Owner->get_ViewPos());
  // After 5 seconds it ends wherever it is, so that an owner who keeps moving away can't hold it
  // in flight.
  if (planeSquare(Pos, Owner->get_ViewPos()) <= 1 || backt > 5) KillSelf();
  return true;
}

// --- Ling, time, and being held ---

void FabaoBase::AddLing(float v) {
  // With GodFabao on, costs are dropped while gains still count.
  if (v < 0 && GameMain::Instance && GameMain::Instance->GodFabao) return;
  set_Ling(get_Ling() + v);
  if (v < 0) LastLingCost -= v;
  // A cloud neither refills nor is recalled. strikeOwner looks at its Ling and ends it.
  if (get_IsJieCloud()) return;
  // NeedLing keeps this from starting over with each further cost. If the owner has no Ling to
  // refill it, waiting would be useless.
  if (!NeedLing && get_Ling() <= 0) {
    if (Owner->get_LingV() <= 0) return Recall();
    NeedLing = true;
    set_State(State::Idle);
  } else if (get_Ling() >= get_MaxLing()) {
    // Full again, it goes back to the fight as if it were fresh, with its first hit and its costs
    // reset.
    NeedLing = false;
    if (!targetIsValid()) return;
    set_State(State::WaitAtk);
    FristHit = true;
    LastLingCost = 0;
  }
}

void FabaoBase::Freezen(float keep, int catchNpc) {
  freezn = keep;
  catchNpcID = catchNpc;
  aim(false);
  // Only a treasure held by somebody hides its picture. StepFreeze brings it back by the same test
  // of the id.
  if (catchNpc <= 0 || !fabaohelper) return;
  fabaohelper->SetTrailLength(0.01f);
  fabaohelper->HideSpr();
}

bool FabaoBase::StepFreeze(float dt) {
  if (freezn <= 0) return false;
  freezn -= dt;
  if (freezn > 0) {
    Thing* holder = catchNpcID > 0 ? ThingMgr::Instance->FindThingByID(catchNpcID) : nullptr;
    // While held it goes along with its holder, as long as he is on the map.
    if (holder && holder->AtG) SetPos(holder->get_ViewPos(), true);
    return true;
  }
  if (catchNpcID > 0) RevertView();
  aim(true);
  // The hold has just ended, so the treasure flies on within the same step.
  return false;
}

bool FabaoBase::StepLive(float dt) {
  // A LiveTime of 0 or less from the start means no limit, so only a countdown that reaches 0 here
  // ends the flight.
  if (LiveTime <= 0) return false;
  LiveTime -= dt;
  if (LiveTime > 0) return false;
  KillSelf();
  return true;
}

// Without somebody to guide them, treasures fall to the ground.
bool FabaoBase::CheckDrop() {
  // With an npc as owner, his being able to act decides. Any other owner has to be valid, alive
  // and on the map.
  bool held =
      Owner && (OwnerNpc ? OwnerNpc->get_CanDoActionNoMagic() : Owner->AtG && Owner->IsValid && !Owner->get_IsDeath());
  if (held) return false;
  // Who sets out on a journey takes along what still flies behind.
  const bool goesAlong = OwnerNpc && OwnerNpc->IsValid && OwnerNpc->get_IsHide() && !OwnerNpc->get_IsDeath() &&
                         OwnerNpc->HealthState == g_emNpcHealthState::Normal;
  // The treasure is taken from the owner's slots and can't be used by others at once. Gods,
  // bosses, those who drop nothing at death and travellers keep theirs.
  if (!goesAlong && OwnerNpc && OwnerNpc->Equip && !OwnerNpc->IsGod && !OwnerNpc->get_IsBoss() &&
      !OwnerNpc->get_NoDeathDrop())
    for (auto slot : GameDefine::get_AtkFabaoEquipTypes())
      if (Ref<ItemThing> item = OwnerNpc->Equip->UnEquipItem(slot, true, get_FB_Key())) item->SetActable(false);
  // The flight ends in either case, whether the item was dropped or goes along.
  KillSelf();
  return true;
}

}  // namespace Tolvaran
