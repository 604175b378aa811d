#pragma once
#include "engine/scene/scene_object.h"

namespace Tolvaran::Engine {

// A copy of an object with everything below it, in the making.
class CopiedObjects {
 public:
  explicit CopiedObjects(const SceneObject& original);
  SceneObject* finish(SceneObject* parent);

  // The copy of an object or component of the original. Anything outside the original is returned unchanged.
  template <class T>
  T* operator()(T* original) const {
    auto found = copies_.find(original);
    return found == copies_.end() ? original : static_cast<T*>(found->second);
  }

 private:
  Ref<SceneObject> copyTree(const SceneObject& original);

  std::unordered_map<const Entity*, Entity*> copies_;
  Ref<SceneObject> root_;
};

}  // namespace Tolvaran::Engine
