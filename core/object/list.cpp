#include "core/object/list.h"

#include <numeric>

namespace Tolvaran {

void appendElement(ElementVector<Ref<Object>>& items, Ref<Object>&& item) { items.push_back(std::move(item)); }
void appendElement(ElementVector<Str>& items, Str&& item) { items.push_back(std::move(item)); }
void appendElement(ElementVector<int>& items, int&& item) { items.push_back(item); }

void sortByIndex(int count, void* comparison, bool (*less)(void*, int, int), void* list,
                 void (*swap)(void*, int, int)) {
  std::vector<int> source(count), merged(count);
  std::iota(source.begin(), source.end(), 0);
  // Only merged: other ways to sort leave the list at its start if the comparison answers differently each time.
  const auto isLess = [&](int a, int b) { return less(comparison, a, b); };
  for (int64_t width = 1; width < count; width *= 2) {
    for (int64_t from = 0; from < count; from += 2 * width) {
      const auto start = source.begin() + from, middle = source.begin() + std::min<int64_t>(from + width, count),
                 end = source.begin() + std::min<int64_t>(from + 2 * width, count);
      std::merge(start, middle, middle, end, merged.begin() + from, isLess);
    }
    source.swap(merged);
  }
  // Each ring of places is walked once; a place that is done names itself.
  for (int start = 0; start < count; ++start) {
    int at = start;
    while (source[at] != start) {
      int from = std::exchange(source[at], at);
      swap(list, at, from);
      at = from;
    }
    source[at] = at;
  }
}

}  // namespace Tolvaran
