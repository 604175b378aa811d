#pragma once
#include "uikit/component.h"

namespace Tolvaran::UI {

enum class ButtonMode : uint8_t { Common, Check, Radio };

class Button : public Component {
  GAME_CLASS(Button)
 public:
  Str get_title() const { return get_text(); }
  void set_title(const Str& v) { set_text(v); }
  ButtonMode get_mode() const;
  void set_mode(ButtonMode v);
  bool get_selected() const;
  void set_selected(bool v);  // raises no change notice
  void click(bool pressedLook = true, bool callHandlers = true);
};

}  // namespace Tolvaran::UI
