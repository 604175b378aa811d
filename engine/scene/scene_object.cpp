/*
 * Keeps the tree of scene objects whole while it is built, rearranged, switched on and off and
 * taken down. A parent, or the list of roots, owns its children through counted references, while
 * the way up is a plain pointer that attach and detach keep in step. Callbacks run amid these
 * steps and may change the same lists, so the code walks over copies and holds a reference to the
 * object itself.
 */
#include "engine/scene/scene_object.h"

#include "core/files/script_reach.h"
#include "core/state/puts_back.h"
#include "engine/app/frame.h"
#include "engine/app/guarded.h"
#include "engine/scene/callbacks.h"
#include "engine/scene/copied_objects.h"
#include "engine/scene/scenes.h"
#include "engine/scene/work_through.h"

namespace Tolvaran::Engine {

constexpr int MostLevels = 200;  // drawing and ending a scene goes down through all of them

// Stops counting at most + 1 levels, so with most 2 a chain of five gives 3.
static int levelsOf(const SceneObject& object, int most) {
  int levels = 1;
  for (auto& child : object.children())
    if (levels <= most) levels = std::max(levels, 1 + levelsOf(*child, most - 1));
  return levels;
}

// Runs before the object is attached or moved, so a throw leaves the tree as it was. 150 levels
// below a parent on level 51 make 201, one too many.
void SceneObject::checkPlace(const SceneObject* parent) const {
  if (!ScriptActs::now()) return;
  Callbacks::checkRoom();
  int levels = levelsOf(*this, MostLevels);
  for (auto above = parent; above && levels <= MostLevels; above = above->parent_) ++levels;
  if (levels > MostLevels) throw std::invalid_argument(name.str() + " would lie too deep");
}

SceneObject* SceneObject::create(const Str& name, SceneObject* parent) {
  Ref<SceneObject> object = new SceneObject;
  Callbacks::noteMade(object);
  object->name = name;
  object->checkPlace(parent);
  object->attach(parent);
  object->refreshActive();
  return object;
}

SceneObject::~SceneObject() {
  // Others may hold components and children longer than this object lives, so their plain pointers
  // to it are cleared.
  for (auto& component : components_) component->object_ = nullptr;
  for (auto& child : children_) child->parent_ = nullptr;
}

void SceneObject::attach(SceneObject* parent) {
  parent_ = parent;
  leaving_ = false;
  (parent ? parent->children_ : Scenes::roots_).emplace_back(this);
}

void SceneObject::detach() {
  auto& siblings = parent_ ? parent_->children_ : Scenes::roots_;
  if (!leaving_) std::erase_if(siblings, [this](auto& object) { return object == this; });  // else it is out already
  parent_ = nullptr;
}

void SceneObject::setParent(SceneObject* parent, bool keepWorldPlace) {
  if (parent == parent_ || destroyed_ || (parent && parent->destroyed_)) return;
  for (auto above = parent; above; above = above->parent_)
    if (above == this) return KLog::Err("An object can't be moved below itself: {0}", name.sv());
  checkPlace(parent);
  Ref<SceneObject> held = this;
  // Read before the parent changes, as world values are computed through it.
  Vec3 position = this->position(), scale = this->scale();
  Quat rotation = this->rotation();
  detach();
  attach(parent);
  moved();
  if (keepWorldPlace) {
    Vec3 outer = parent ? parent->scale() : Vec3{1, 1, 1};
    // World scale 6 under an outer 2 becomes 3 here; under an outer 0 no factor could restore it,
    // so 6 stays.
    auto ratio = [](float a, float b) { return b == 0 ? a : a / b; };
    setPosition(position);
    setRotation(rotation);
    setLocalScale({ratio(scale.x, outer.x), ratio(scale.y, outer.y), ratio(scale.z, outer.z)});
  }
  refreshActive();
  for (auto component : getAllBelow<Component>(true)) Callbacks::call(*component, &Component::onParentChange);
}

SceneObject* SceneObject::child(std::string_view path) const {
  auto slash = path.find('/');
  // Siblings may share a name: when the first lacks the rest of the path, the next is tried.
  for (auto& child : children_)
    if (child->name == path.substr(0, slash)) {
      if (slash == path.npos) return child;
      if (auto found = child->child(path.substr(slash + 1))) return found;
    }
  return nullptr;
}

int SceneObject::siblingIndex() const {
  auto& siblings = parent_ ? parent_->children_ : Scenes::roots_;
  return std::find(siblings.begin(), siblings.end(), this) - siblings.begin();
}

void SceneObject::setSiblingIndex(int index) {
  auto& siblings = parent_ ? parent_->children_ : Scenes::roots_;
  auto from = std::find(siblings.begin(), siblings.end(), this);
  if (from == siblings.end()) return;
  auto to = siblings.begin() + std::clamp<int>(index, 0, siblings.size() - 1);
  // Those between move by one and keep their order: d moved to 1 in a, b, c, d gives a, d, b, c.
  if (to < from)
    std::rotate(to, from, from + 1);
  else
    std::rotate(from, from + 1, to + 1);
}

void SceneObject::persist() {
  // destroyScene looks at the mark on roots only, so the object has to become one.
  setParent(nullptr);
  persistent_ = true;
}

void SceneObject::setActive(bool active) {
  if (active_ == active || destroyed_) return;
  active_ = active;
  refreshActive();
}

void SceneObject::refreshActive() {
  bool active = active_ && !destroyed_ && (!parent_ || parent_->activeInTree_);
  if (active == activeInTree_) return;
  // Stored before the children are asked, as they read it from here.
  activeInTree_ = active;
  if (!active) tasks_.stopTasks();
  // Callbacks may add or remove components and children.
  Ref<SceneObject> held = this;
  for (auto& component : std::vector(components_)) component->refreshRunning();
  for (auto& child : std::vector(children_)) child->refreshActive();
}

void SceneObject::adopt(Ref<Component> component) {
  if (destroyed_) return KLog::Err("Component added to a destroyed object: {0}", name.sv());
  // The component has its object and its place in the list before onCreate, which may use both.
  component->object_ = this;
  components_.push_back(component);
  Callbacks::call(*component, &Component::onCreate);
  component->refreshRunning();
}

void SceneObject::send(const Str& message, const Value& value) {
  for (auto& component : std::vector(components_))
    guarded(message.c_str(), [&] { component->onMessage(message, value); });
}

RoutineRef SceneObject::start(Task<> task) { return tasks().start(std::move(task), &tasks_); }

SceneObject* SceneObject::copy(SceneObject* parent) const {
  CopiedObjects copies(*this);
  return copies.finish(parent);
}

void SceneObject::destroy() { Scenes::destroyLater(this, 0); }
void SceneObject::destroyAfter(float gameSeconds) { Scenes::destroyLater(this, gameSeconds); }

void SceneObject::destroyNow() {
  if (destroyed_) return;
  Ref<SceneObject> held = this;
  const AtEnd rest([&] {  // if the frame is left meanwhile, the next one goes on with it
    if (!destroyed_) destroy();
  });
  // Comes before destroyed_ is set, as setActive ignores destroyed objects; components and
  // children are thus switched off while the tree still stands.
  setActive(false);
  for (auto& component : std::vector(components_)) component->end();
  // Taken out, as each would look for itself among all, and there can be millions.
  workThrough(children_, [](auto& child) { child->destroyNow(); });
  tasks_.stopTasks();
  // Set after the steps that can be left early, so that a second run isn't turned away at the top.
  destroyed_ = true;
  detach();
  components_.clear();
}

}  // namespace Tolvaran::Engine
#include "engine/scene/scene_object.inc"
