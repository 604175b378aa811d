#pragma once
// What a window was opened with, typed as its opensWith declares it. What is missing is null, 0 or empty:
//   Npc* npc = openedWith<Wnd_NpcSetting>(objs);
//   auto [npc, type] = openedWith<Wnd_BrokenNeck>(objs);
#include <tuple>

#include "core/object/value.h"

namespace Tolvaran {

template <class W>
auto openedWith(const List<Value>& objs) {
  return [&]<class... P>(void (*)(P...)) {
    int at = 0;
    auto next = [&] { return at < objs.Count() ? objs[at++] : Value(); };
    if constexpr (sizeof...(P) == 1)
      return (next().template to<std::decay_t<P>>(), ...);
    else
      return std::tuple<std::decay_t<P>...>{next().template to<std::decay_t<P>>()...};
  }(static_cast<decltype(&W::opensWith)>(nullptr));  // which is only declared
}

}  // namespace Tolvaran
