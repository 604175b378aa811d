/*
 * Takes a component through its life. refreshRunning() compares what should be with running_,
 * calls onEnable or onDisable on a change and queues a new component with Callbacks for its first
 * frame. end() stops it for good.
 */
#include "engine/scene/component.h"

#include "core/script/before_call.h"
#include "core/state/puts_back.h"
#include "engine/app/guarded.h"
#include "engine/scene/callbacks.h"
#include "engine/scene/scene_object.h"

namespace Tolvaran::Engine {

[[maybe_unused]] static const auto Told = hasEnded = [](const Object* object, const ClassDef& owner) {
  auto part = as<Component>(const_cast<Object*>(object));
  return part && part->destroyed() && owner.base()->isA(Component::classInfo());
};

// Callbacks::run() reads this bit after the call, so a class without the callback is called once
// and then dropped from that list.
void Component::onFrame() { idle_ |= Callbacks::Frame; }
void Component::onAnimate() { idle_ |= Callbacks::Animate; }
void Component::onLateFrame() { idle_ |= Callbacks::LateFrame; }
void Component::onFixedStep() { idle_ |= Callbacks::FixedStep; }

void Component::onMessage(const Str& name, const Value& value) {
  Value results[MostResults];
  if (auto method = getClass()->findMethod(name)) method->call(this, &value, 1, results);
}

void Component::onCopy(const CopiedObjects&) {}

void Component::setEnabled(bool enabled) {
  enabled_ = enabled;
  refreshRunning();
}

void Component::refreshRunning() {
  bool running = enabled_ && object_ && object_->activeInTree() && !destroyed_;
  if (running == running_) return;
  // This may throw, so it comes before any change of state.
  if (running && !started_) Callbacks::checkRoom();
  running_ = running;
  Callbacks::call(*this, running ? &Component::onEnable : &Component::onDisable);
  // onEnable may have switched it off again, so running_ is read anew. waiting_ prevents a second
  // place in the queue when it goes off and on before its first frame.
  if (running_ && !started_ && !waiting_) {
    waiting_ = true;
    Callbacks::add(this);
  }
}

void Component::end() {
  if (destroyed_) return;
  if (std::exchange(running_, false)) Callbacks::call(*this, &Component::onDisable);
  // object_ is cleared only after onDestroy, which can still reach its object.
  const AtEnd ended([this] { destroyed_ = true, object_ = nullptr; });  // also if the frame is left meanwhile
  Callbacks::call(*this, &Component::onDestroy);
}

}  // namespace Tolvaran::Engine
#include "engine/scene/component.inc"
