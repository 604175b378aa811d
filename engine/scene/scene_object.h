#pragma once
#include "core/tasks/scheduler.h"
#include "engine/scene/component.h"
#include "engine/scene/placement.h"

namespace Tolvaran::Engine {

// A place in the tree of a scene, with the components that make it something.
class SceneObject : public Entity {
  GAME_CLASS(SceneObject)
 public:
  // Under the parent, or at the top of the scene that is open.
  static SceneObject* create(const Str& name, SceneObject* parent = nullptr);
  ~SceneObject() override;

  Str name;
  Str tag;
  int layer = 0;  // 0 to 31

  bool active() const { return active_; }
  bool activeInTree() const { return activeInTree_; }
  void setActive(bool active);

  // The tree
  SceneObject* parent() const { return parent_; }
  void setParent(OrNull<SceneObject> parent, bool keepWorldPlace = true);
  const std::vector<Ref<SceneObject>>& children() const { return children_; }
  SceneObject* child(std::string_view path) const;  // a name, or names with "/" between them
  int siblingIndex() const;
  void setSiblingIndex(int index);
  void persist();  // stays when the scene changes
  SceneObject* copy(SceneObject* parent = nullptr) const;

  // Placement, within the parent and in the world. Angles are in degrees.
  Vec3 localPosition() const { return position_; }
  Quat localRotation() const { return rotation_; }
  Vec3 localAngles() const { return rotation_.angles(); }
  Vec3 localScale() const { return scale_; }
  void setLocalPosition(Vec3 position);
  void setLocalRotation(Quat rotation);
  void setLocalAngles(Vec3 degrees) { setLocalRotation(Quat::fromAngles(degrees)); }
  void setLocalScale(Vec3 scale);
  void setLocalScale(float scale) { setLocalScale({scale, scale, scale}); }
  Vec3 position() const { return place().origin; }
  Quat rotation() const;
  Vec3 angles() const { return rotation().angles(); }
  Vec3 scale() const;
  void setPosition(Vec3 position);
  void setRotation(Quat rotation);
  void setAngles(Vec3 degrees) { setRotation(Quat::fromAngles(degrees)); }
  const Placement& place() const;  // of this object's space in the world

  // Components. The set-up function fills members before the component hears that it was created.
  template <class T>
  T* add() {
    return add<T>([](T&) {});
  }
  template <class T, class SetUp>
  T* add(SetUp&& setUp);
  template <class T>
  T* get() const;
  template <class T>
  T* getBelow(bool inactiveToo = false) const;  // this object first, then in the order of the tree
  template <class T>
  std::vector<T*> getAllBelow(bool inactiveToo = false) const;
  template <class T>
  T* getAbove() const;  // this object first
  const std::vector<Ref<Component>>& components() const { return components_; }
  void send(const Str& message, const Value& value = {});

  // Ends with the object, or when it is switched off.
  RoutineRef start(Task<> task);
  void stopTasks() { tasks_.stopTasks(); }

  void destroy();                        // at the end of this frame's update
  void destroyAfter(float gameSeconds);  // counts on while the game is paused
  void destroyNow();

 private:
  friend class Scenes;
  friend class CopiedObjects;

  SceneObject() = default;
  void checkPlace(const SceneObject* parent) const;
  void attach(SceneObject* parent);
  void detach();
  void adopt(Ref<Component> component);
  void refreshActive();
  void moved();
  template <class F>
  bool visit(bool inactiveToo, F&& visitor) const;  // until the visitor returns true

  std::vector<Ref<SceneObject>> children_;
  std::vector<Ref<Component>> components_;
  BORROWED SceneObject* parent_ = nullptr;
  TaskOwner tasks_;
  bool active_ = true;
  bool activeInTree_ = false;
  bool leaving_ = false;  // marked for destruction
  bool persistent_ = false;

  Vec3 position_;
  Quat rotation_;
  Vec3 scale_{1, 1, 1};
  mutable Placement place_;
  mutable bool placeIsKnown_ = false;
};

template <class T, class SetUp>
T* SceneObject::add(SetUp&& setUp) {
  auto component = make<T>();
  if constexpr (std::is_copy_constructible_v<T>)
    component->copy_ = [](const Component& original) -> Ref<Component> {
      return make<T>(static_cast<const T&>(original));
    };
  setUp(*component);
  adopt(component);
  return component;
}

template <class T>
T* SceneObject::get() const {
  for (auto& component : components_)
    if (auto found = dynamic_cast<T*>(component.get())) return found;
  return nullptr;
}

template <class F>
bool SceneObject::visit(bool inactiveToo, F&& visitor) const {
  if (!inactiveToo && !active_) return false;
  if (visitor(*this)) return true;
  for (auto& child : children_)
    if (child->visit(inactiveToo, visitor)) return true;
  return false;
}

template <class T>
T* SceneObject::getBelow(bool inactiveToo) const {
  T* found = nullptr;
  visit(inactiveToo, [&](const SceneObject& object) { return (found = object.get<T>()) != nullptr; });
  return found;
}

template <class T>
std::vector<T*> SceneObject::getAllBelow(bool inactiveToo) const {
  std::vector<T*> found;
  visit(inactiveToo, [&](const SceneObject& object) {
    for (auto& component : object.components_)
      if (auto match = dynamic_cast<T*>(component.get())) found.push_back(match);
    return false;
  });
  return found;
}

template <class T>
T* SceneObject::getAbove() const {
  for (auto object = this; object; object = object->parent_)
    if (auto found = object->get<T>()) return found;
  return nullptr;
}

}  // namespace Tolvaran::Engine
