#include "core/object/list.h"

#include <numeric>

namespace Tolvaran {

void appendElement(std::vector<Ref<Object>>& items, Ref<Object>&& item) { items.push_back(std::move(item)); }
void appendElement(std::vector<Str>& items, Str&& item) { items.push_back(std::move(item)); }
void appendElement(std::vector<int>& items, int&& item) { items.push_back(item); }

void sortByIndex(int count, void* comparison, bool (*less)(void*, int, int), void* elements,
                 void (*swap)(void*, int, int)) {
  std::vector<int> source(count);
  std::iota(source.begin(), source.end(), 0);
  std::stable_sort(source.begin(), source.end(), [&](int a, int b) { return less(comparison, a, b); });
  // Each ring of places is walked once; a place that is done names itself.
  for (int start = 0; start < count; ++start) {
    int at = start;
    while (source[at] != start) {
      int from = std::exchange(source[at], at);
      swap(elements, at, from);
      at = from;
    }
    source[at] = at;
  }
}

}  // namespace Tolvaran
