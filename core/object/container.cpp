#include "core/object/dict.h"
#include "core/object/list.h"

#include <random>
#include <stdexcept>

namespace Tolvaran {

void throwOutOfRange(int64_t index, size_t count) {
  throw std::out_of_range("index " + std::to_string(index) + " in a list of " + std::to_string(count));
}

HashSecret::HashSecret() {
  std::random_device chance;
  before = uint64_t(chance()) << 32 | chance();
  factor = uint64_t(chance()) << 32 | chance() | 1;
}
[[gnu::init_priority(101)]] const HashSecret TodaysHash;  // before any dictionary of a static object

uint32_t hashText(std::string_view s) { return mixHash(std::hash<std::string_view>()(s)); }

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
