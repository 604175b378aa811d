#pragma once
#include "uikit/progress_bar.h"

namespace Tolvaran::UI {

// Setting the value by code raises no change notice.
class Slider : public ProgressBar {
  GAME_CLASS(Slider)
 public:
  bool get_wholeNumbers() const;
  void set_wholeNumbers(bool v);
  Element* get_titleObject() const;
  void set_titleObject(Element* v);  // may stand outside the slider
  bool get_dragging() const;
};

}  // namespace Tolvaran::UI
