/*
 * Copies an object tree in two steps. The constructor builds all twins and notes in copies_ which
 * original each belongs to; finish() then attaches the tree and runs the callbacks, when each twin
 * can already be looked up.
 */
#include "engine/scene/copied_objects.h"

#include "engine/app/guarded.h"
#include "engine/scene/callbacks.h"

namespace Tolvaran::Engine {

// copyTree() fills copies_, which must therefore stay declared before root_.
CopiedObjects::CopiedObjects(const SceneObject& original) : root_(copyTree(original)) {}

Ref<SceneObject> CopiedObjects::copyTree(const SceneObject& original) {
  Ref<SceneObject> copy = new SceneObject;
  Callbacks::noteMade(copy);
  copies_[&original] = copy;
  copy->name = original.name;
  copy->tag = original.tag;
  copy->layer = original.layer;
  copy->active_ = original.active_;
  copy->position_ = original.position_;
  copy->rotation_ = original.rotation_;
  copy->scale_ = original.scale_;
  for (auto& component : original.components_) {
    // It gets no entry in copies_, so looking it up gives back the original component.
    if (!component->copy_) {
      warnOnce("A component can't be copied, on " + original.name.str());
      continue;
    }
    auto twin = component->copy_(*component);
    // The copy constructor of Component leaves this out; without it the twin couldn't be copied in
    // turn.
    twin->copy_ = component->copy_;
    twin->object_ = copy;
    copies_[component] = twin;
    copy->components_.push_back(twin);
  }
  for (auto& child : original.children_) {
    auto twin = copyTree(*child);
    twin->parent_ = copy;
    copy->children_.push_back(twin);
  }
  return copy;
}

SceneObject* CopiedObjects::finish(SceneObject* parent) {
  root_->checkPlace(parent);
  root_->attach(parent);
  // All onCopy calls come before the first onCreate, so that onCreate finds members already
  // pointing at the twins.
  for (auto component : root_->getAllBelow<Component>(true)) component->onCopy(*this);
  for (auto component : root_->getAllBelow<Component>(true)) Callbacks::call(*component, &Component::onCreate);
  root_->refreshActive();
  return root_;
}

}  // namespace Tolvaran::Engine
