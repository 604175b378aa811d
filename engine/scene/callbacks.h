#pragma once
#include "engine/scene/component.h"

namespace Tolvaran::Engine {

// Calls the components of all scenes, in the order in which they began to run.
class Callbacks {
 public:
  static void fixedStep() { run(fixedStep_, FixedStep, &Component::onFixedStep); }
  static void firstFrames();
  static void frame() { run(frame_, Frame, &Component::onFrame); }
  static void animate() { run(animate_, Animate, &Component::onAnimate); }
  static void lateFrame() { run(lateFrame_, LateFrame, &Component::onLateFrame); }
  static void checkRoom();  // a script sets something going
  static void noteMade(const SceneObject* object);

 private:
  friend class Component;
  friend class SceneObject;
  friend class CopiedObjects;
  enum Idle : uint8_t { FixedStep = 1, Frame = 2, Animate = 4, LateFrame = 8 };

  static void add(Component* component) { new_.emplace_back(component); }
  static void run(std::vector<Ref<Component>>& list, Idle kind, void (Component::*callback)());
  static void call(Component& component, void (Component::*callback)());

  static inline std::vector<Ref<Component>> new_, fixedStep_, frame_, animate_, lateFrame_;
};

}  // namespace Tolvaran::Engine
