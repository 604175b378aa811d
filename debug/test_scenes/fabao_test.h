#pragma once
#include "debug/enums/fabao_state.h"
#include "engine/scene/scene_object.h"

namespace Tolvaran {

// How a magic treasure could fly: it keeps near its owner, circles another treasure and dives at it, and both are flung
// past each other.
class FaBao : public Engine::Component {
  GAME_CLASS(FaBao)
 public:
  Engine::Handle<Engine::SceneObject> Owner;
  Engine::Handle<FaBao> Target;
  float MoveSpeed = 10;
  float RotSpeed = 360;  // degrees in a second
  float TargetAng = 0;
  emFaBaoState State = emFaBaoState::None;

  void BeHit(Vec3 pos);

 protected:
  void onFixedStep() override;

 private:
  using Act = bool (FaBao::*)(float dt);  // whether it then turns and moves as usual
  Act actOf(emFaBaoState state) const;
  bool IdleStep(float dt);
  bool WaitAtkStep(float dt);
  bool AtkStep(float dt);
  bool KnockBackStep(float dt);

  float heading() const { return object()->angles().z; }
  float headingTo(Vec3 place) const;
  Vec3 forward() const { return object()->rotation() * Vec3{0, 1, 0}; }
  void move(float dt) { object()->setPosition(object()->position() + forward() * (MoveSpeed * dt)); }
  void turnTo(float degrees) { object()->setAngles({0, 0, degrees}); }

  Vec3 knocktarget;
  float knockrot = 0, waitcd = 0;
};

}  // namespace Tolvaran
