#pragma once
#include "engine/scene/scene_object.h"

namespace Tolvaran::Engine {

// Object trees by logical path, each built by a function. A path that ends in "/" serves everything below it that has
// no template of its own.
class Templates {
 public:
  using Build = std::function<void(SceneObject& root, const Str& path)>;

  static void define(const Str& path, Build build);
  static bool exists(const Str& path) { return find(path) != nullptr; }
  // Named like the last part of its path. None, and one line in the log, for an unknown path.
  static SceneObject* create(const Str& path, SceneObject* parent = nullptr);

 private:
  static const Build* find(const Str& path);
};

}  // namespace Tolvaran::Engine
