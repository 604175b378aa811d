#pragma once
#include <cstddef>
#include <vector>

namespace Tolvaran {

// Where the objects of one class lie. Nothing else ever does: scripts can end whatever they like, and whoever still has
// a plain pointer then finds an object of the same class, or an empty one, and never numbers or letters that a script
// has put in its place.
class ClassMemory {
 public:
  // Classes without a description of their own share their base's, one for each size.
  template <class C>
  static ClassMemory& of(size_t size) {
    static ClassMemory& own = *new ClassMemory(sizeof(C));  // as long as the program runs
    return size == sizeof(C) ? own : own.derived(size);
  }

  void* take();
  void giveUp(void* place) noexcept;
  // After many objects have ended: whole pages without any go back to the system. They stay places of this class.
  static void returnPages();

 private:
  explicit ClassMemory(size_t size);
  ClassMemory& derived(size_t size);
  void addPages();

  static inline size_t givenUp_ = 0;  // since pages were returned

  const size_t size_;
  size_t places_ = 0;
  char *next_ = nullptr, *end_ = nullptr;  // what was never used
  std::vector<char*> free_;
  std::vector<ClassMemory*> derived_;
};

}  // namespace Tolvaran

#define OWN_MEMORY(CLASS)                                                                            \
  static void* operator new(size_t size) { return ::Tolvaran::ClassMemory::of<CLASS>(size).take(); } \
  static void operator delete(void* place, size_t size) { ::Tolvaran::ClassMemory::of<CLASS>(size).giveUp(place); }
