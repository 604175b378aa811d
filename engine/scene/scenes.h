#pragma once
#include "engine/scene/scene_object.h"

namespace Tolvaran::Engine {

enum class SceneMode : uint8_t { Replace, Add };

// A scene change that was asked for.
class SceneRequest : public Object {
 public:
  Str name;
  SceneMode mode = SceneMode::Replace;
  bool done = false;
};

// The objects that exist, and the scenes that make them. Scenes change at the end of a frame, in this order: all
// objects of the old scene are destroyed, the listeners are told, the objects of the new scene are made.
class Scenes {
 public:
  static void define(const Str& name, std::function<void()> make);
  // A scene asked for in one frame stands in the next. An unknown one is logged and changes nothing.
  static SceneRequest* load(const Str& name, SceneMode mode = SceneMode::Replace);
  static const Str& active() { return active_; }
  static bool areChanging() { return !requests_.empty(); }
  static void onLoaded(std::function<void(const Str& name, SceneMode mode)> listener);
  static void onActiveChanged(std::function<void(const Str& from, const Str& to)> listener);

  static const std::vector<Ref<SceneObject>>& roots() { return roots_; }
  static SceneObject* find(std::string_view path);  // active objects only
  template <class T>
  static T* find(bool inactiveToo = false);
  template <class T>
  static std::vector<T*> findAll(bool inactiveToo = false);

  // For the frame loop.
  static void destroyMarked();
  static void change();
  static void destroyAll();  // the persistent objects last

 private:
  friend class SceneObject;
  struct Leaving {
    Ref<SceneObject> object;
    double time;
  };
  static void destroyLater(SceneObject* object, float gameSeconds);
  static void destroyScene();
  static void open(SceneRequest& request);

  static inline std::vector<Ref<SceneObject>> roots_;
  static inline std::vector<Leaving> leaving_;
  static inline std::vector<Ref<SceneRequest>> requests_;
  static inline Str active_;
};

template <class T>
T* Scenes::find(bool inactiveToo) {
  for (auto& root : roots_)
    if (auto found = root->getBelow<T>(inactiveToo)) return found;
  return nullptr;
}

template <class T>
std::vector<T*> Scenes::findAll(bool inactiveToo) {
  std::vector<T*> all;
  for (auto& root : roots_)
    for (auto found : root->getAllBelow<T>(inactiveToo)) all.push_back(found);
  return all;
}

}  // namespace Tolvaran::Engine
