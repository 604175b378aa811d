#include <cstdio>
#include <cstdlib>
#include <thread>

#include "core/object/object_table.h"

namespace Tolvaran {

#ifdef TOLVARAN_CHECK_THREADS
void checkMainThread() {
  static const std::thread::id mainThread = std::this_thread::get_id();  // first called while the program starts
  if (std::this_thread::get_id() == mainThread) return;
  std::fputs("a reference to an object or text was copied outside of the main thread\n", stderr);
  std::abort();
}
static const bool mainThreadKnown = (checkMainThread(), true);
#endif

Object::Object() { ObjectTable::get().add(this); }
// If a constructor fails after others have taken references to the object, an empty object stays for them until the
// program ends.
Object::~Object() {
  if (count_ == 0) {
    ObjectTable::get().remove(this);
    return;
  }
  constexpr int32_t ForEver = 1 << 30;
  count_ += ForEver;
  ObjectTable::staying = this;
}

void endLater(const Object* object) { ObjectTable::get().end(object); }
void releaseEnded() { ObjectTable::get().releaseEnded(); }
size_t objectCount() { return ObjectTable::get().all.size(); }

}  // namespace Tolvaran
