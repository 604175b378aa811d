#include "core/object/element_memory.h"

#include <new>

#include "core/object/moving.h"

namespace Tolvaran {

namespace {

struct Block {
  Block* next;
  void* place;
  size_t size;
};
Block* kept = nullptr;

}  // namespace

void ElementMemory::giveUp(void* place, size_t size) noexcept {
  // Whoever looks for those who keep references wants them to fail.
  if (!isKept || movesElements) return ::operator delete(place, size);
  // Nothing may be refused here. Without memory for the note, the block stays for ever.
  if (auto note = new (std::nothrow) Block{kept, place, size}) kept = note;
}

void ElementMemory::freeKept() {
  isKept = false;  // a script that was left by a jump hasn't put it back
  while (Block* block = kept) {
    kept = block->next;
    ::operator delete(block->place, block->size);
    delete block;
  }
}

}  // namespace Tolvaran
