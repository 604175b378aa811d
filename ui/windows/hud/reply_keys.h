#pragma once
#include "uikit/list_view.h"

namespace Tolvaran {

// Keys choose among replies, at first the digits. While one is held, the reply's gauge fills.
class ReplyKeys {
 public:
  void step(UI::ListView& replies);
  void reset() { held_ = -1; }

 private:
  int held_ = -1;
};

}  // namespace Tolvaran
