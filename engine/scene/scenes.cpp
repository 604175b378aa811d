/*
 * Keeps the root objects, the marks for destruction and the scene requests, and works off the last
 * two when the frame loop calls. load and destroyLater only queue, while change and destroyMarked
 * act. What is queued while one of these works through its list waits for its next call, so
 * callbacks can ask for more meanwhile.
 */
#include "engine/scene/scenes.h"

#include <map>
#include <set>

#include "engine/app/guarded.h"
#include "engine/app/time.h"
#include "engine/scene/work_through.h"

namespace Tolvaran::Engine {

namespace {

std::map<Str, std::function<void()>>& definitions() {
  // Made on first use, so define can run while other static objects are still being set up.
  static std::map<Str, std::function<void()>> all;
  return all;
}
std::vector<std::function<void(const Str&, SceneMode)>> loadedListeners;
std::vector<std::function<void(const Str&, const Str&)>> activeListeners;

}  // namespace

void Scenes::define(const Str& name, std::function<void()> make) { definitions()[name] = std::move(make); }

void Scenes::onLoaded(std::function<void(const Str&, SceneMode)> listener) {
  loadedListeners.push_back(std::move(listener));
}

void Scenes::onActiveChanged(std::function<void(const Str&, const Str&)> listener) {
  activeListeners.push_back(std::move(listener));
}

SceneRequest* Scenes::load(const Str& name, SceneMode mode) {
  auto request = make<SceneRequest>();
  request->name = name;
  request->mode = mode;
  requests_.push_back(request);
  return request;
}

SceneObject* Scenes::find(std::string_view path) {
  auto slash = path.find('/');
  for (auto& root : roots_) {
    if (!root->active()) continue;
    if (root->name == path.substr(0, slash)) {
      if (slash == path.npos) return root;
      if (auto found = root->child(path.substr(slash + 1)); found && found->activeInTree()) return found;
    }
    // Failing that, the first active object in this tree with the whole text as its name is taken.
    SceneObject* found = nullptr;
    root->visit(false, [&](const SceneObject& object) {
      if (object.name == path) found = const_cast<SceneObject*>(&object);
      return found != nullptr;
    });
    if (found) return found;
  }
  return nullptr;
}

void Scenes::destroyLater(SceneObject* object, float gameSeconds) {
  // With 0 seconds the mark is due at the next destroyMarked. An object marked twice is destroyed
  // once, as destroyNow returns at once for the second mark.
  if (!object->destroyed()) leaving_.push_back({object, Time::game() + gameSeconds});
}

void Scenes::destroyMarked() {
  // Taken out together, as each would look for itself among all. They stay below their parents, which thus have to
  // live.
  std::set<Ref<SceneObject>> parents;
  // A null parent in the set stands for the list of roots.
  for (auto& [object, time] : leaving_)
    if (object->leaving_ = time <= Time::game(); object->leaving_) parents.insert(object->parent_);
  for (auto& parent : parents)
    std::erase_if(parent ? parent->children_ : roots_, [](auto& child) { return child->leaving_; });
  // Objects that are marked meanwhile are destroyed in the next frame.
  workThrough(leaving_, [](auto& marked) {
    auto& [object, time] = marked;
    // Marked at game time 10 with 5 seconds, an object goes back into the list until 15.
    if (time <= Time::game())
      object->destroyNow();
    else if (!object->destroyed())
      leaving_.push_back({object, time});
  });
}

void Scenes::destroyScene() {
  for (auto& root : roots_)
    if (!root->persistent_) root->destroy();
  destroyMarked();
}

void Scenes::destroyAll() {
  destroyScene();
  for (auto& root : std::vector(roots_)) root->destroyNow();
  // Cleared last, since callbacks of the objects just destroyed may have queued more.
  leaving_.clear();
  requests_.clear();
  active_ = {};
}

void Scenes::change() {
  // The list is emptied first, so a request made while these open waits for the next call.
  for (auto& request : std::exchange(requests_, {})) open(*request);
}

void Scenes::open(SceneRequest& request) {
  // Set for an unknown scene too, so that a wait for it ends.
  request.done = true;
  auto definition = definitions().find(request.name.sv());
  if (definition == definitions().end()) return KLog::Err("Unknown scene: {0}", request.name.sv());
  // Copied, as the listeners get the old name after active_ has changed.
  Str old = active_;
  if (request.mode == SceneMode::Replace) {
    destroyScene();
    active_ = request.name;
    Time::sceneLoaded();
  }
  for (auto& listener : loadedListeners) guarded("scene loaded", [&] { listener(request.name, request.mode); });
  if (request.mode == SceneMode::Replace)
    for (auto& listener : activeListeners) guarded("active scene changed", [&] { listener(old, active_); });
  guarded(request.name.c_str(), definition->second);
}

}  // namespace Tolvaran::Engine
