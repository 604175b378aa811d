#pragma once
#include <cstddef>
#include <cstring>
#include <memory>
#include <type_traits>

namespace Tolvaran {

// The memory of lists and dictionaries. Whoever still looks at what they gave up (core/object/step_memory.h) finds an
// element, or nothing but zeros, which every element takes for null.
template <class T>
struct ElementAllocator {
  using value_type = T;

  ElementAllocator() = default;
  template <class U>
  ElementAllocator(const ElementAllocator<U>&) noexcept {}
  bool operator==(const ElementAllocator&) const { return true; }

  T* allocate(size_t count) {
    void* block = ::operator new(count * sizeof(T));
    if constexpr (!std::is_trivially_destructible_v<T>) std::memset(block, 0, count * sizeof(T));
    return static_cast<T*>(block);
  }
  void deallocate(T* block, size_t count) noexcept { ::operator delete(block, count * sizeof(T)); }

  template <class U>
  requires(!std::is_trivially_destructible_v<U>) void destroy(U* element) noexcept {
    element->~U();
    std::memset(static_cast<void*>(element), 0, sizeof(U));
  }
};

}  // namespace Tolvaran
