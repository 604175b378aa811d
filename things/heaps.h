#pragma once
#include "defs/thing_def.h"
#include "things/thing.h"

namespace Tolvaran::Heaps {

// In the open, where each heap goes by its material
inline bool areAlike(const Thing& one, const Thing& other) {
  return one.def == other.def && one.StuffDef == other.StuffDef && one.get_CanStack() && other.get_CanStack();
}
inline bool fitTogether(const Thing& heap, const Thing& more) {
  return areAlike(heap, more) && heap.Count + more.Count <= heap.def->MaxStack;
}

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
