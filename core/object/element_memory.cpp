#include "core/object/element_memory.h"

#include <cstdlib>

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
  if (void* note = std::malloc(sizeof(Block))) kept = new (note) Block{kept, place, size};
}

void ElementMemory::freeKept() {
  isKept = false;  // a script that was left by a jump hasn't put it back
  while (Block* block = kept) {
    kept = block->next;
    ::operator delete(block->place, block->size);
    std::free(block);
  }
}

}  // namespace Tolvaran
