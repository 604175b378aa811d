#pragma once
#include "uikit/component.h"

namespace Tolvaran::UI {

// A component whose title and icon are set as a whole.
class Label : public Component {
  GAME_CLASS(Label)
 public:
  Str get_title() const { return get_text(); }
  void set_title(const Str& v) { set_text(v); }
};

}  // namespace Tolvaran::UI
