#pragma once
#include <cstddef>
#include <cstring>
#include <memory>
#include <type_traits>

namespace Tolvaran {

// The memory of lists and dictionaries. The game may be in the middle of one while it asks a function of a script, and
// that changes whatever it likes. So what they give up meanwhile isn't used again before the end of the step, as with
// objects: whoever still looks there finds an element, or nothing but zeros, which every element takes for null.
class ElementMemory {
 public:
  static inline thread_local constinit bool isKept = false;  // while a script runs
  static void giveUp(void* block, size_t size) noexcept;
  static void freeKept();  // at the end of a step
};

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
  void deallocate(T* block, size_t count) noexcept { ElementMemory::giveUp(block, count * sizeof(T)); }

  template <class U>
  requires(!std::is_trivially_destructible_v<U>) void destroy(U* element) noexcept {
    element->~U();
    std::memset(static_cast<void*>(element), 0, sizeof(U));
  }
};

}  // namespace Tolvaran
