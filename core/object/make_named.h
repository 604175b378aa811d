#pragma once
#include "core/object/class.h"

namespace Tolvaran {

// An object of a class that data name; null if that is no T. Some classes take the place of what there is only one of,
// such as the world, as soon as one is made.
template <class T>
Ref<T> makeNamed(const Class* named) {
  return named && named->isA(T::classInfo()) ? static_cast<T*>(named->create().get()) : nullptr;
}

}  // namespace Tolvaran
