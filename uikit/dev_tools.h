#pragma once
#include "uikit/element.h"

namespace Tolvaran::UI {

// For people who work on layouts: changed files are read again while the program runs, and F10 shows the element under
// the pointer with its line in the layout. There the wheel turns pages; with Shift it chooses another controller.
class DevTools {
 public:
  static void start(const std::string& layoutFolder);

 private:
  static void watch();
  static void drawOver(Engine::Canvas& canvas);
  static void turnPage(int steps, bool other);
};

}  // namespace Tolvaran::UI
