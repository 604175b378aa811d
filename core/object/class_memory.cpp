/*
 * Hands out fixed-size places for objects and keeps each place with its class once it has been
 * given up. take() prefers a given up place that nobody holds, and otherwise cuts the next one
 * from pages that addPages() maps. giveUp() zeroes a place and lists it; returnPages() later lets
 * whole pages of listed places go back, without unmapping them.
 */
#include "core/object/class_memory.h"

#include <sys/mman.h>

#include <algorithm>
#include <cstring>

#include "core/object/object_table.h"
#include "core/script/limits.h"
#include "core/system/memory_shortage.h"

namespace Tolvaran {

namespace {

constexpr size_t Alignment = 16, Page = 4096;
constexpr size_t roundUp(size_t size, size_t unit) { return (size + unit - 1) / unit * unit; }

std::vector<ClassMemory*>& all() {
  static auto& memories = *new std::vector<ClassMemory*>;
  return memories;
}

}  // namespace

ClassMemory::ClassMemory(size_t size) : size_(roundUp(size, Alignment)) { all().push_back(this); }

ClassMemory& ClassMemory::derived(size_t size) {
  // Sizes are compared after rounding, so 40 and 48 bytes share one memory.
  for (ClassMemory* memory : derived_)
    if (memory->size_ == roundUp(size, Alignment)) return *memory;
  return *derived_.emplace_back(new ClassMemory(size));
}

void* ClassMemory::take() {
#if __has_feature(address_sanitizer)  // it finds who still has a pointer
  return ::operator new(size_);
#endif
  ScriptLimits::checkGame(size_);
  char* place = nullptr;
  while (!place && !free_.empty()) {
    // One that somebody holds stays empty: he would end whatever came to lie there.
    if (!ObjectTable::count(reinterpret_cast<const Object*>(free_.back()))) place = free_.back();
    free_.pop_back();
  }
  if (!place) {
    if (size_t(end_ - next_) < size_) addPages();
    place = std::exchange(next_, next_ + size_);
  }
  ScriptLimits::noteGiven(place, size_);
  return place;
}

void ClassMemory::addPages() {
  constexpr size_t Most = 1 << 18;
  // With places of 48 bytes the first call maps 4096 bytes, which is 85 places; later calls about
  // double the total until Most caps the step.
  const size_t size = roundUp(std::max(size_, std::min(places_ * size_, Most)), Page);  // as much again
  free_.reserve(places_ += size / size_);  // whoever gives one up must not fail
  void* pages = mmap(nullptr, size, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0);
  if (pages == MAP_FAILED) MemoryShortage::refuse(size);
  madvise(pages, size, MADV_NOHUGEPAGE);  // they would be mostly empty
  next_ = static_cast<char*>(pages);
  end_ = next_ + size;
}

void ClassMemory::giveUp(void* place) noexcept {
  HeldMemory::letGo(place);
  // staying is reset by every call, and the place it names is neither zeroed nor listed.
  if (std::exchange(ObjectTable::staying, nullptr) == place) return;
#if __has_feature(address_sanitizer)
  return ::operator delete(place);
#endif
  // MADV_DONTNEED leaves zeros as well, so a listed place reads the same before and after its page
  // has gone.
  std::memset(place, 0, size_);
  givenUp_ += size_;
  free_.push_back(static_cast<char*>(place));
}

void ClassMemory::returnPages() {
  constexpr size_t Worthwhile = 1 << 26;
  if (givenUp_ < Worthwhile) return;
  givenUp_ = 0;
  for (ClassMemory* memory : all()) {
    auto& free = memory->free_;
    std::sort(free.begin(), free.end(), std::greater());  // the lowest are taken first, so that the last pages empty
    for (size_t first = 0, next; first < free.size(); first = next) {
      for (next = first + 1; next < free.size() && free[next] + memory->size_ == free[next - 1];) ++next;
      // Only pages wholly inside the run may go: of 0x1010 to 0x4020, that is 0x2000 to 0x4000.
      const size_t begin = roundUp(size_t(free[next - 1]), Page),
                   end = size_t(free[first] + memory->size_) / Page * Page;
      if (begin < end) madvise(reinterpret_cast<void*>(begin), end - begin, MADV_DONTNEED);
    }
  }
}

}  // namespace Tolvaran
