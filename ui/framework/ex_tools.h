#pragma once
#include "uikit/element.h"

namespace Tolvaran {

class ExTools : public Object {
  GAME_CLASS(ExTools)
 public:
  static bool IsEmpty(OrNull<UI::Element> obj) { return !obj || obj->get_disposed(); }
  // Calls back after some seconds, or once `check` says so; ends with the element.
  static void Wait(OrNull<UI::Element> target, float duration, const Action<>& onComplete);
  static void Wait(OrNull<UI::Element> target, const Fn<bool()>& check, const Action<>& onComplete);
  // A click shows a scrolling tip, which stays until the pointer presses elsewhere.
  static void AddSpecialWinTips(UI::Element* item, const Str& tips, int tipsStyle, bool hidCurTips);
};

}  // namespace Tolvaran
