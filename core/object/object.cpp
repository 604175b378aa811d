#include <cstdio>
#include <cstdlib>
#include <thread>

#include "core/log/log.h"
#include "core/object/object_table.h"
#include "core/script/faults.h"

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

// Scripts can take away what an object needs at its end, as when it is held in a ring. The others end all the same.
void releaseEnded() {
  const Raised whole(ScriptLimits::mustFinish);  // a destructor must not fail
  ObjectTable& table = ObjectTable::get();
  table.made = 0;
  do {
    try {
      return Faults::contain([&] { table.releaseEnded(); });
    } catch (const std::exception& e) {
      KLog::Err("the end of an object: {0}", e.what());
      table.keepCurrent();
    }
  } while (!table.isReleased());
}

size_t objectCount() { return ObjectTable::get().all.size(); }

}  // namespace Tolvaran
