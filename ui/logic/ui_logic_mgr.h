#pragma once
#include "ui/framework/window.h"

namespace Tolvaran {

// Keeps the windows of which there is only one.
class UILogicMgr : public Object {
  GAME_CLASS(UILogicMgr)
 public:
  static inline Ref<UILogicMgr> Instance;
  Dict<Str, Ref<Window>> Windows;  // by the full name of their class

  // The window of this class, made when it is first asked for. Null while no game's interface exists.
  template <class T>
  static T* GetWindow() {
    if (!Instance) return nullptr;
    auto& window = Instance->Windows[T::classInfo()->name];
    if (!window) window = new T;
    return static_cast<T*>(window.get());
  }
  template <class T>
  static bool HasWindow() {
    return Instance && Instance->Windows.find(T::classInfo()->name);
  }
  void RemoveWindow(Window* w) { Windows.Remove(w->getClass()->name); }
};

}  // namespace Tolvaran
