/*
 * Lets two flying swords fight. In each fixed step the state picks an action, which sets the angle
 * to aim at; the common end of the step then turns the sword towards it at a limited speed and
 * moves it forward. An action that has moved the sword itself returns false to skip that end. The
 * states go round from waiting to attack to knock-back and to waiting again, and the sword that
 * touches the other sends both into knock-back.
 */
#include "debug/test_scenes/fabao_test.h"

#include "debug/test_scenes/test_scene.h"
#include "engine/app/random.h"
#include "engine/app/time.h"
#include "engine/visual/sprite_renderer.h"

namespace Tolvaran {

using namespace Engine;

namespace {

constexpr float Degrees = 57.29578f;

// Takes the shorter way round, from -180 to 180: from 350 to 10 it is 20, not -340.
float turnBetween(float from, float to) { return std::remainder(to - from, 360.f); }
float squaredDistance(Vec3 a, Vec3 b) { return (a - b).dot(a - b); }

// A spring that comes to rest at the target without swinging past it.
template <class T>
T spring(T at, T target, T speed, float seconds, float dt) {
  // The distance fades by a formula that holds for a step of any length. Without speed, 10 units
  // over 0.1 seconds' settling become about 9.4 after a step of 0.02.
  float stiffness = 2 / seconds;
  T away = at - target;
  return target + (away + (speed + away * stiffness) * dt) * std::exp(-stiffness * dt);
}

const TestScene faBaoScene("FaBao", [](Wnd_TestScene& window) {
  auto show = [&](const char* picture, Vec3 place) {
    SceneObject* object = window.addPicture(picture, place)->object();
    object->setLocalScale(2);
    return object;
  };
  FaBao* treasures[2];
  for (int i = 0; i < 2; ++i) {
    float side = i == 0 ? -6 : 6;
    SceneObject* sword = show("res/sprs/item/sword", {side, 2});
    treasures[i] = sword->add<FaBao>();
    treasures[i]->Owner = show("icon/meditation", {side, -6});
    treasures[i]->State = emFaBaoState::WaitAtk;
  }
  treasures[0]->Target = treasures[1];
  treasures[1]->Target = treasures[0];
  window.camera().object()->setParent(treasures[0]->object(), false);  // they wander far
});

}  // namespace

float FaBao::headingTo(Vec3 place) const {
  Vec3 way = (place - object()->position()).normalized();
  // Forward is up at angle 0, while atan2 counts from the right, hence the 90: a place straight
  // above gives 0, one to the right -90.
  return std::atan2(way.y, way.x) * Degrees - 90;
}

FaBao::Act FaBao::actOf(emFaBaoState state) const {
  switch (state) {
    case emFaBaoState::None: return nullptr;
    case emFaBaoState::Idle: return &FaBao::IdleStep;
    case emFaBaoState::WaitAtk: return &FaBao::WaitAtkStep;
    case emFaBaoState::Atk: return &FaBao::AtkStep;
    case emFaBaoState::KnockBack: return &FaBao::KnockBackStep;
  }
  return nullptr;
}

void FaBao::onFixedStep() {
  constexpr float Leash = 50;
  if (!Owner) return;
  float dt = Time::delta();
  bool strayed = squaredDistance(object()->position(), Owner->position()) > Leash * Leash;
  // Beyond the leash it flies home whatever it was doing, but State stays, so it takes up its task
  // again once back. A knock-back is finished first.
  Act act = strayed && State != emFaBaoState::KnockBack ? &FaBao::IdleStep : actOf(State);
  if (act && !(this->*act)(dt)) return;
  // At 360 degrees a second, a step of 0.02 seconds turns it by 7.2 at most.
  float turn = turnBetween(heading(), TargetAng), most = RotSpeed * dt;
  turnTo(heading() + std::clamp(turn, -most, most));
  move(dt);
}

bool FaBao::IdleStep(float dt) {
  constexpr float Near = 10;
  TargetAng = headingTo(Owner->position());
  if (squaredDistance(object()->position(), Owner->position()) >= Near * Near) return true;
  // Near the owner it turns by a share of what is left, 3.6 of 90 degrees in a step of 0.02. The
  // limit of 1 keeps a long step from turning too far.
  turnTo(heading() + turnBetween(heading(), TargetAng) * std::min(2 * dt, 1.f));
  move(dt);
  return false;
}

bool FaBao::WaitAtkStep(float dt) {
  if (!Target) return true;
  waitcd -= dt;
  // By default half a turn takes 5 units. Nearer than that it wanders at random, so an attack
  // begins with room to come round.
  float halfTurn = 180 / RotSpeed * MoveSpeed;  // the way covered meanwhile
  if (squaredDistance(object()->position(), Target->object()->position()) < halfTurn * halfTurn)
    TargetAng += Random::range(-5.f, 5.f);
  else if (waitcd <= 0)
    State = emFaBaoState::Atk;
  else
    TargetAng = headingTo(Target->object()->position());
  return true;
}

bool FaBao::AtkStep(float) {
  if (!Target) return true;
  Vec3 there = Target->object()->position();
  TargetAng = headingTo(there);
  turnTo(heading() + Random::range(-1.f, 1.f));
  if (squaredDistance(object()->position(), there) > 1) return true;
  // BeHit turns a sword but doesn't move it, so the second call still gets the place of the blow.
  BeHit(there);
  Target->BeHit(object()->position());
  return true;
}

void FaBao::BeHit(Vec3 pos) {
  waitcd = Random::range(2.f, 5.f);
  turnTo(headingTo(pos) + Random::range(-30.f, 30.f));
  knockrot = 2000;
  // Must follow the turn, since forward() reads it. The goal lies roughly towards the other sword,
  // so the two pass each other.
  knocktarget = object()->position() + forward() * 10;
  State = emFaBaoState::KnockBack;
}

bool FaBao::KnockBackStep(float dt) {
  constexpr float Settling = 0.1f;
  Vec3 at = spring(object()->position(), knocktarget, Vec3{1, 1, 1}, Settling, dt);
  object()->setPosition(at);
  knockrot = spring(knockrot, 0.f, 0.f, Settling, dt);
  turnTo(heading() + knockrot * dt);
  // Ends about 3.2 units short of the goal, as the distance is squared.
  if (squaredDistance(at, knocktarget) <= 10) State = emFaBaoState::WaitAtk;
  return false;
}

}  // namespace Tolvaran

#include "debug/test_scenes/fabao_test.inc"
