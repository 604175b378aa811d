#pragma once
#include <cstddef>
#include <new>
#include <stdexcept>

namespace Tolvaran {

// The machine has refused memory. Whatever fails then is sound, and will succeed later. So who leaves out what fails,
// and keeps the rest, looks here at the end: a save, or a game that is loaded, is whole or fails as a whole.
class MemoryShortage {
 public:
  // Since this one was made, on its thread
  bool hasCome() const { return times_ != before_; }
  void check() const {
    if (hasCome()) throw std::bad_alloc();
  }

  static void note() { ++times_; }
  [[noreturn]] static void refuse(size_t size) {
    constexpr size_t Largest = 1 << 30;  // beyond it a number is spoilt, and would be refused each time
    if (size > Largest) throw std::length_error("nothing in the game is as large");
    note();
    throw std::bad_alloc();
  }

 private:
  static inline thread_local constinit int times_ = 0;
  int before_ = times_;
};

}  // namespace Tolvaran
