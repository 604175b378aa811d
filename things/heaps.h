#pragma once
#include "defs/thing_def.h"
#include "things/thing.h"

namespace Tolvaran {
class ItemThing;
}

namespace Tolvaran::Heaps {

// What lies there keeps its definition when the console has them read anew.
inline bool isSame(const ThingDef* one, const ThingDef* other) {
  return one == other || (one && other && one->Type == other->Type && one->Name == other->Name);
}

// In the open, where each heap goes by its material
inline bool areAlike(const Thing& one, const Thing& other) {
  return isSame(one.def, other.def) && isSame(one.StuffDef, other.StuffDef) && one.get_CanStack() &&
         other.get_CanStack();
}
inline bool fitTogether(const Thing& heap, const Thing& more) {
  return areAlike(heap, more) && heap.Count + more.Count <= heap.def->MaxStack;
}

bool goesAsWhole(Thing& heap);  // it will be melted or sold
// Whatever joins a heap shares its lot. So nothing joins one that is forbidden, or goes as a whole.
bool takesMore(Thing& heap);

float freshFor(const ThingDef& def);  // seconds until a new one begins to rot

// What was made of different materials may lie in one heap. It then goes by the name of its kind.
void addNew(ItemThing& heap, int count);
void add(Thing& heap, Thing& more);  // the caller removes what is added

}  // namespace Tolvaran::Heaps
