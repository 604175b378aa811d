#pragma once
#include <csetjmp>

namespace Tolvaran {

// Where the game goes on after a fault (core/script/faults.h)
struct WayBack {
  WayBack* outer;
  bool isLeaving;  // already then
  sigjmp_buf place;
};

}  // namespace Tolvaran
