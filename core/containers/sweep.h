#pragma once
#include <algorithm>
#include <iterator>
#include <vector>

namespace Tolvaran {

// Drops the elements for which `isOver` is true. It may tell scripts, which add to the list meanwhile.
template <class T, class F>
void sweep(std::vector<T>& list, F isOver) {
  auto all = std::exchange(list, {});
  std::erase_if(all, isOver);
  std::ranges::move(list, std::back_inserter(all));
  list = std::move(all);
}

}  // namespace Tolvaran
