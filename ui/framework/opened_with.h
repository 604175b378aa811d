#pragma once
// What a window was opened with, typed as its opensWith declares it. What is missing is null, 0 or empty:
//   Npc* npc = openedWith<Wnd_NpcSetting>(objs);
//   auto [npc, type] = openedWith<Wnd_BrokenNeck>(objs);
#include "core/object/values_as.h"

namespace Tolvaran {

template <class W>
auto openedWith(const List<Value>& objs) {
  auto values = [&]<class... P>(void (*)(P...)) { return valuesAs<std::decay_t<P>...>(objs); };
  return values(static_cast<decltype(&W::opensWith)>(nullptr));  // which is only declared
}

}  // namespace Tolvaran
