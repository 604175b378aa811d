#pragma once
#include "core/state/puts_back.h"

namespace Tolvaran {

// A note over the game while the player waits for a service. It goes with this object; the newest one speaks.
class WaitingBox {
 public:
  explicit WaitingBox(const Str& text);
  void say(const Str& text);

 private:
  static void show();
  static std::vector<WaitingBox*>& all();

  Str text_;
  AtEnd<> end_{[this] {
    std::erase(all(), this);
    show();
  }};
};

}  // namespace Tolvaran
