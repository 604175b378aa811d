#pragma once
#include "uikit/element.h"

namespace Tolvaran::UI {

enum class FillMethod : uint8_t { None, Horizontal, Vertical, Radial };

class Image : public Element {
  GAME_CLASS(Image)
 public:
  Color get_color() const;
  void set_color(const Color& v);
  float get_fillAmount() const;  // 0 to 1
  void set_fillAmount(float v);
  FillMethod get_fillMethod() const;
  void set_fillMethod(FillMethod v);
  void setFlip(bool x, bool y);
};

// An endlessly playing picture.
class MovieClip : public Image {
  GAME_CLASS(MovieClip)
 public:
  bool get_playing() const;
  void set_playing(bool v);
};

}  // namespace Tolvaran::UI
