#pragma once
#include "core/math/rect.h"

namespace Tolvaran::Engine {

// The program's window on the desktop. Without one nothing happens.
struct WindowsTools {
  static void SetMinWindows();
  // Where the window stands and how large it is, without or with its frame.
  static void SetNoFrameWindow(const Rect& place);
  static void SetFrameWindow(const Rect& place);
};

}  // namespace Tolvaran::Engine
