#pragma once
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_SliderHComponet.h"
#include "ui/bindings/UI_SliderHCompont_Bar.h"

namespace Tolvaran {

// The horizontal slider with minus and plus buttons.
class Wnd_SliderHCommon : public Object {
  GAME_CLASS(Wnd_SliderHCommon)
 public:
  using Slider = UI::InGame::UI_SliderHComponet;
  // Told -1 or 1 for the direction, and whether the value can still move there.
  using ValueChange = Action<int, bool>;

  static void Init(Slider* slider, UI::ProgressTitle titleType, bool showTitle, float unit, const Str& tips,
                   bool wholeNumber);
  static void SetValueClick(Slider* slider, const ValueChange& valueChange);
};

}  // namespace Tolvaran
