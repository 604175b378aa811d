#pragma once
#include <cstdlib>

namespace Tolvaran {

// A reference to an element holds until its container changes. Mostly it holds longer, by luck. Under the address
// sanitizer small containers move at every change, so that it finds who keeps one; TOLVARAN_AT_REST=1 keeps them still.
#if __has_feature(address_sanitizer)
inline const bool movesElements = !std::getenv("TOLVARAN_AT_REST");
template <class Vector>
void moveElements(Vector& items) {
  if (!movesElements || items.size() > 32) return;
  Vector moved;
  moved.reserve(items.capacity());
  for (auto& item : items) moved.push_back(std::move(item));
  items.swap(moved);
}
#else
constexpr bool movesElements = false;
template <class Vector>
void moveElements(Vector&) {}
#endif

}  // namespace Tolvaran
