#pragma once
#include <utility>

#include "core/object/value.h"

namespace Tolvaran {

template <class F, size_t... I>
constexpr bool takesValues(std::index_sequence<I...>) {
  return requires(F & f, const Value* values) { f(values[I]...); };
}
template <class F, size_t... I>
void applyFirst(F& f, const List<Value>& list, std::index_sequence<I...>) {
  f(list[int(I)]...);  // throws if one is missing
}

// Calls a function with the values of a list: with as many as there are, and as it takes. Each is converted to the type
// of its parameter; what the function has defaults for may be missing.
template <class F, size_t N = 8>
void applyList(F&& f, const List<Value>& list) {
  constexpr bool takesThese = takesValues<F>(std::make_index_sequence<N>());
  if constexpr (N == 0) {
    static_assert(takesThese, "the function takes no values of a list");
    f();
  } else {
    constexpr bool takesFewer = takesValues<F>(std::make_index_sequence<N - 1>());
    if constexpr (takesThese)
      if (list.Count() >= int(N) || !takesFewer) return applyFirst(f, list, std::make_index_sequence<N>());
    if constexpr (!takesThese || takesFewer) applyList<F, N - 1>(std::forward<F>(f), list);
  }
}

}  // namespace Tolvaran
