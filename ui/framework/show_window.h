#pragma once
// Opens a window, or updates it if it is showing: showWindow<Wnd_SchoolInfo>(school).
// A window that takes arguments declares them, and they reach its OnShowUpdate in this order:
//   HIDDEN static void opensWith(int school);
#include "ui/framework/window.h"

namespace Tolvaran {

// The one window of this class; null if there is no interface to show it in.
Window* theWindowOf(const Class& window);

template <class W, class... Arguments>
W* showWindow(const Arguments&... arguments) {
  if constexpr (sizeof...(Arguments) > 0) {
    static_assert(
        requires { W::opensWith(arguments...); }, "the window does not open with such arguments");
  }
  Window* window = theWindowOf(*W::classInfo());
  if (window) window->ShowOrUpdate(Window::Objects{Value(arguments)...});
  return static_cast<W*>(window);
}

// For tables of buttons and the windows that they lead to.
struct WindowOpener {
  const Class* window = nullptr;

  explicit operator bool() const { return window; }
  void operator()() const {
    if (Window* shown = window ? theWindowOf(*window) : nullptr) shown->ShowOrUpdate();
  }
};
template <class W>
WindowOpener opener() {
  return {W::classInfo()};
}

}  // namespace Tolvaran
