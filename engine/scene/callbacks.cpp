#include "engine/scene/callbacks.h"

#include "core/files/script_reach.h"
#include "core/script/piles.h"
#include "core/state/puts_back.h"
#include "engine/app/guarded.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/work_through.h"

namespace Tolvaran::Engine {

void Callbacks::call(Component& component, void (Component::*callback)()) {
  guarded(component.object() ? component.object()->name.c_str() : "component", [&] { (component.*callback)(); });
}

// The game pays for each of them, in every frame.
void Callbacks::checkRoom() {
  constexpr size_t Most = 5000;  // a sect of 1,000 people has 3,100
  // In their first frame they are in all lists.
  const size_t count = std::max({fixedStep_.size(), frame_.size(), animate_.size(), lateFrame_.size()});
  if (ScriptActs::now() && new_.size() + count > Most)
    throw std::runtime_error("scripts have put more into the scene than can be shown");
}

// Each takes memory, also an empty one that is never shown. Whatever a script has the game make brings its own along.
void Callbacks::noteMade(const SceneObject* object) { ScriptPiles::add(object, "objects of the scene", 200'000); }

void Callbacks::firstFrames() {
  // Components that begin to run meanwhile have their first frame in the next one.
  workThrough(new_, [](auto& component) {
    if (component->destroyed()) return;
    if (!component->running_) {
      component->waiting_ = false;
      return;
    }
    component->started_ = true;
    call(*component, &Component::onFirstFrame);
    for (auto list : {&fixedStep_, &frame_, &animate_, &lateFrame_}) list->push_back(component);
  });
}

void Callbacks::run(std::vector<Ref<Component>>& list, Idle kind, void (Component::*callback)()) {
  const size_t count = list.size();
  size_t i = 0, kept = 0;
  const AtEnd close([&] { list.erase(list.begin() + kept, list.begin() + i); });  // also if the frame is left meanwhile
  for (; i < count; ++i) {
    Ref<Component> component = list[i];
    if (component->running_) call(*component, callback);
    if (!component->destroyed() && !(component->idle_ & kind)) list[kept++] = std::move(component);
  }
}

}  // namespace Tolvaran::Engine
