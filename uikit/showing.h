#pragma once
#include "core/script/own_step.h"

namespace Tolvaran::UI {

class Element;

// While one lives, the game lays out, updates or draws something that stands right on the screen. Scripts can lay more
// there than anybody can show, and it is the game that pays for it. What makes a few frames in a row last for seconds
// isn't shown any more.
class Showing : OwnStep {
 public:
  explicit Showing(Element* what);
  ~Showing() override;
  // Within a window, for a component that stands in a picture's place: it goes alone, and the window stays.
  struct Picture {
    Element* what;
  };
  explicit Showing(Picture picture) : Showing(picture.what) { isPicture_ = true; }

  static void nextFrame();
  static bool scriptsMayAdd();  // until much of theirs had to go

 private:
  const Ref<Element> what_;
  bool isPicture_ = false;
  double begun_;
  double ofPictures_ = 0;
  Showing* const outer_;
  static inline Showing* innermost_ = nullptr;
};

}  // namespace Tolvaran::UI
