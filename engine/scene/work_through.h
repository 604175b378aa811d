#pragma once
#include "core/state/puts_back.h"

namespace Tolvaran::Engine {

// Takes all out of a list, which may get others meanwhile, and does something with each. If the frame is left before
// the end, those that had no turn are in the list again.
template <class T, class Act>
void workThrough(std::vector<T>& list, Act act) {
  auto taken = std::exchange(list, {});
  size_t done = 0;
  const AtEnd rest([&] { list.insert(list.end(), taken.begin() + done, taken.end()); });
  while (done < taken.size()) act(taken[done++]);
}

}  // namespace Tolvaran::Engine
