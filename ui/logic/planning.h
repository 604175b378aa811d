#pragma once
#include "core/state/puts_back.h"

namespace Tolvaran {

// While there is one, the game stands still. Where the land is laid out, the map lies in full light, too.
class Planning {
 public:
  explicit Planning(bool lit = false);

 private:
  AtEnd<> end_;
};

}  // namespace Tolvaran
