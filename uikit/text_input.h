#pragma once
#include "uikit/text_field.h"

namespace Tolvaran::UI {

// Typed text is always taken literally. Code that sets the text raises no change notice.
class TextInput : public TextField {
  GAME_CLASS(TextInput)
 public:
  Str get_promptText() const;
  void set_promptText(const Str& v);
  int get_maxLength() const;  // 0: no limit
  void set_maxLength(int v);
  Str get_restrict() const;  // regular expression; only matching parts of inserted text are kept
  void set_restrict(const Str& v);
  bool get_multiLine() const;
  void set_multiLine(bool v);
  bool get_editable() const;
  void set_editable(bool v);
  bool get_focused() const;
  void requestFocus();
  void setSelection(int start, int length);  // length -1: to the end

  Listeners& onFocusIn() { return on(EventType::FocusIn); }
  Listeners& onFocusOut() { return on(EventType::FocusOut); }
  Listeners& onSubmit() { return on(EventType::Submit); }
};

}  // namespace Tolvaran::UI
