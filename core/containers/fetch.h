#pragma once

namespace Tolvaran {

// Asks for an object's memory before it is needed: what isn't in the processor's cache comes meanwhile.
template <class T>
void fetch(const T* object) {
  constexpr size_t Line = 64;
  const auto begin = uintptr_t(object);  // as a number, since nothing may be counted from a null pointer
  for (size_t at = 0; at < sizeof(T); at += Line) __builtin_prefetch(reinterpret_cast<const void*>(begin + at));
}

}  // namespace Tolvaran
