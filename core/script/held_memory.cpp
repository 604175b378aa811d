#include "core/script/held_memory.h"

#include <random>

namespace Tolvaran {

// By lot, or a script could keep all but that piece.
bool HeldMemory::draw() {
  static thread_local std::minstd_rand lots;
  untilNext_ = int64_t(lots() % (2 * Share));
  return true;
}

void HeldMemory::add(const ScriptAccount* whose, const void* place, size_t size) {
  const size_t slot = slotOf(place);
  if (places_[slot]) {
    untilNext_ = 0;  // the next piece stands for this one, too
    return;
  }
  pieces_[slot] = {whose, std::max(size, Share)};
  places_[slot] = place;
}

size_t HeldMemory::bytesOf(const ScriptAccount* whose) {
  size_t bytes = 0;
  for (size_t slot = 0; slot < std::size(pieces_); ++slot)
    if (pieces_[slot].whose == whose && places_[slot]) bytes += pieces_[slot].bytes;
  return bytes;
}

void HeldMemory::forget(const ScriptAccount* whose) {
  for (size_t slot = 0; slot < std::size(pieces_); ++slot)
    if (pieces_[slot].whose == whose) places_[slot] = nullptr;
}

}  // namespace Tolvaran
