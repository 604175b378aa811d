#pragma once
// Copies of definitions that take over the named members only; all others stay as a new definition has them.
//   auto copy = copyOf(food, &FoodData::Nutrition, &FoodData::Water);
#include "core/object/list.h"

namespace Tolvaran {

template <class T, class... Members>
Ref<T> copyOf(const T* from, Members... members) {
  if (!from) return nullptr;
  auto copy = make<T>();
  ((copy.get()->*members = from->*members), ...);
  return copy;
}
template <class T, class... Members>
Ref<T> copyOf(const Ref<T>& from, Members... members) {
  return copyOf(static_cast<const T*>(from.get()), members...);
}

template <class T, class... Members>
List<Ref<T>> copiesOf(const List<Ref<T>>& from, Members... members) {
  if (!from) return nullptr;
  auto copies = List<Ref<T>>::make();
  for (auto& entry : from) copies.Add(copyOf(entry, members...));
  return copies;
}

template <class T>
List<T> copyOfList(const List<T>& from) {
  return from ? from.copy() : nullptr;
}

}  // namespace Tolvaran
