#pragma once
#include <map>

#include "engine/scene/scene_object.h"

namespace Tolvaran::RemoteDebugger {

// The objects and components that the tool knows, by number. Destroyed ones are no longer found.
struct GameRunTimeDataSet {
  using SceneObject = Engine::SceneObject;
  using Component = Engine::Component;

  static inline std::map<int, Engine::Handle<SceneObject>> ms_gameObjectDict;
  static inline std::map<int, Engine::Handle<Component>> ms_componentDict;

  static void InitDataSet() {
    ms_gameObjectDict.clear();
    ms_componentDict.clear();
  }
  // Null if it isn't there.
  static SceneObject* gameObject(int nInstanceID) { return find(ms_gameObjectDict, nInstanceID); }
  static Component* component(int nInstanceID) { return find(ms_componentDict, nInstanceID); }

 private:
  template <class T>
  static T* find(const std::map<int, Engine::Handle<T>>& all, int id) {
    auto found = all.find(id);
    return found == all.end() ? nullptr : found->second.get();
  }
};

}  // namespace Tolvaran::RemoteDebugger
