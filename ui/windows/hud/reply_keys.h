#pragma once
#include "uikit/list_view.h"

namespace Tolvaran {

// Keys choose among replies, at first the digits. While one is held, the reply's gauge fills.
class ReplyKeys {
 public:
  void step(UI::ListView& replies);
  // New replies take no click until they can have been read: `wait` counts that time down, and on below 0.
  void open(UI::ListView& replies, float& wait);
  static void keepWaiting(UI::ListView& replies, float& wait);

 private:
  int held_ = -1;
};

}  // namespace Tolvaran
