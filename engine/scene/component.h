#pragma once
#include "engine/scene/entity.h"

namespace Tolvaran::Engine {

class SceneObject;

// A part of a scene object. Classes override the callbacks that they need, and never call the base's version of them:
// that one tells the frame loop that the class has nothing to do there.
class Component : public Entity {
  GAME_CLASS(Component)
 public:
  SceneObject* object() const { return object_; }
  bool enabled() const { return enabled_; }
  void setEnabled(bool enabled);
  // Enabled, on an object that is active with all its parents. Other components still answer calls.
  bool running() const { return running_; }

 protected:
  Component() = default;
  Component(const Component& other) : Entity(other), enabled_(other.enabled_) {}

  virtual void onCreate() {}   // at once when added
  virtual void onEnable() {}   // begins to run
  virtual void onDisable() {}  // stops running; also before the end
  virtual void onDestroy() {}
  virtual void onParentChange() {}
  virtual void onFirstFrame() {}  // once, before the first of the following
  virtual void onFrame();
  virtual void onAnimate();    // with the tweens, after the tasks
  virtual void onLateFrame();  // sees and may overwrite animated places
  virtual void onFixedStep();
  // A message by name, sent to all components of an object. Calls the method of this name, if there is one.
  virtual void onMessage(const Str& name, const Value& value);
  // The object was copied with everything below it. Members that point into the original get the matching copies.
  virtual void onCopy(const class CopiedObjects& copies);

 private:
  void refreshRunning();
  void end();

  friend class SceneObject;
  friend class Callbacks;
  friend class CopiedObjects;

  Ref<Component> (*copy_)(const Component&) = nullptr;
  BORROWED SceneObject* object_ = nullptr;
  bool enabled_ = true;
  bool running_ = false;
  bool waiting_ = false;  // for its first frame
  bool started_ = false;
  uint8_t idle_ = 0;  // callbacks that the class doesn't have
};

}  // namespace Tolvaran::Engine
