#pragma once
#include "uikit/controller.h"
#include "uikit/slider.h"

namespace Tolvaran {

// A row that changes a value up or down: a slider whose middle is no change, and the number beside it. A right click
// returns to no change, a click on the number asks for one.
struct ChangeRow {
  UI::Slider* slider;
  UI::Element* number;
  UI::Controller* colour;  // 1: a loss
  float most;              // either way
  int decimals = 0;
  const char* ofNothing = "0";

  void show(float change) const;
  void edit(const Action<float>& changed) const;

  static constexpr const char *Whole = "-|[0-9]", *Decimals = "-|[0-9]|[.,]";  // what can be typed
  // Nothing happens without an answer; what is no number counts as 0.
  static void askNumber(float present, const char* allowed, const Action<float>& take);
};

}  // namespace Tolvaran
