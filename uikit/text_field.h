#pragma once
#include "uikit/element.h"

namespace Tolvaran::UI {

enum class AutoSize : uint8_t { None, Both, Height, Shrink };
enum class Align : uint8_t { Left, Center, Right };
enum class VerticalAlign : uint8_t { Top, Middle, Bottom };

class TextField : public Element {
  GAME_CLASS(TextField)
 public:
  Color get_color() const;
  void set_color(const Color& v);
  int get_fontSize() const;
  void set_fontSize(int v);
  bool get_bold() const;
  void set_bold(bool v);
  Align get_align() const;
  void set_align(Align v);
  VerticalAlign get_verticalAlign() const;
  void set_verticalAlign(VerticalAlign v);
  float get_lineSpacing() const;
  void set_lineSpacing(float v);
  AutoSize get_autoSize() const;
  void set_autoSize(AutoSize v);
  bool get_singleLine() const;
  void set_singleLine(bool v);
  float get_maxWidth() const;
  void set_maxWidth(float v);
  float get_textWidth() const;  // of the laid-out text, right after setting it
  float get_textHeight() const;
};

// The same, with links.
class RichTextField : public TextField {
  GAME_CLASS(RichTextField)
 public:
  Listeners& onClickLink() { return on(EventType::ClickLink); }
};

}  // namespace Tolvaran::UI
