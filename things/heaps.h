#pragma once
#include "things/thing.h"

namespace Tolvaran::Heaps {

// What was made of different materials may lie in one heap. It then goes by the name of its kind.
inline void add(Thing& heap, int count, ThingDef* material) {
  if (heap.StuffDef != material) {
    heap.StuffDef = nullptr;
    heap.m_szName = nullptr;
  }
  heap.ChangeCount(heap.Count + count);
}

// The caller removes what is added.
inline void add(Thing& heap, const Thing& more) {
  add(heap, more.Count, more.StuffDef);
  heap.AddLing(more.get_LingV());
}

}  // namespace Tolvaran::Heaps
