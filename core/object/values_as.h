#pragma once
#include <tuple>

#include "core/object/value.h"

namespace Tolvaran {

// The values of a list by their types: auto [kind, cell, power] = valuesAs<g_emSpreadKind, int, int>(objs);
// What is missing is null, 0 or empty. One type gives the value itself.
template <class... T>
auto valuesAs(const List<Value>& list) {
  int at = 0;
  auto next = [&] { return at < list.Count() ? list[at++] : Value(); };
  if constexpr (sizeof...(T) == 1)
    return (next().template to<T>(), ...);
  else
    return std::tuple<T...>{next().template to<T>()...};
}

}  // namespace Tolvaran
