#pragma once
// Tells at the edge of the screen what the cell under the pointer is like, while GameMain.ShowDebug is on.
#include "uikit/text_field.h"

namespace Tolvaran {

class TestOverlay : public Object {
  GAME_CLASS(TestOverlay)
 public:
  void update();
  void close();
  static Str text();  // several lines; null while there is nothing to tell

 private:
  Ref<UI::TextField> field_;
};

}  // namespace Tolvaran
