#pragma once
// Waits of tasks for something to appear in the scene.
#include "core/tasks/task.h"
#include "engine/scene/scenes.h"

namespace Tolvaran::Engine {

inline Wait KWaitForNamedObject(const Str& name) {
  return Wait(std::function<bool()>([name] { return Scenes::find(name) != nullptr; }));
}

template <class T>
Wait KWaitForComponent() {
  return Until([] { return Scenes::find<T>() != nullptr; });
}

}  // namespace Tolvaran::Engine
