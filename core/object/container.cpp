#include "core/object/dict.h"
#include "core/object/list.h"

#include <algorithm>
#include <cstring>
#include <random>
#include <stdexcept>

namespace Tolvaran {

void throwOutOfRange(int64_t index, size_t count) {
  throw std::out_of_range("index " + std::to_string(index) + " in a list of " + std::to_string(count));
}

HashSecret::HashSecret() {
  // Ids follow one another. With most other ends of the factor, tables of some size would heap them up at a few places.
  constexpr uint64_t EvenSteps = 0xBCC0630AF9;
  std::random_device chance;
  before = uint64_t(chance()) << 32 | chance();
  factor = uint64_t(chance()) << 40 | EvenSteps;
}
[[gnu::init_priority(101)]] const HashSecret TodaysHash;  // before any dictionary of a static object

// Texts with one std::hash are easily made, so the secret goes into each step.
uint32_t hashText(std::string_view s) {
  uint64_t sum = s.size(), part = 0;
  for (; s.size() > sizeof part; s.remove_prefix(sizeof part)) {
    std::memcpy(&part, s.data(), sizeof part);
    sum = mixHash(sum ^ part);
  }
  part = 0;
  std::copy(s.begin(), s.end(), reinterpret_cast<char*>(&part));
  return mixHash(sum ^ part);
}

void throwNoKey() { throw std::out_of_range("the key is not in the dictionary"); }

#define ONCE(T)                                        \
  template class ListData<T>;                          \
  template class DictData<int, T>;                     \
  template class DictData<Str, T>;                     \
  template Container* createList<T>(const Type*);      \
  template Container* createDict<int, T>(const Type*); \
  template Container* createDict<Str, T>(const Type*);
COMMON_ELEMENTS(ONCE)
#undef ONCE

}  // namespace Tolvaran
