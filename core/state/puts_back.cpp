#include "core/state/puts_back.h"

#include "core/script/limits.h"
#include "core/state/raised.h"

namespace Tolvaran {

void PutsBack::leave(const void* from, const void* to) noexcept {
  for (PutsBack* one = newest_; one;) {
    if (std::less()(one, from) || !std::less()(one, to)) {
      one = one->older_;
      continue;
    }
    forget(one);  // first: if it fails as well, the next one takes its turn
    one->~PutsBack();
    one = newest_;
  }
}

// If it fails half-way, it isn't done again, and its place may hold another one later. So it is forgotten first: what
// an AtEnd does stands right behind this part of it.
void PutsBack::finish(void (*act)(void*), void* what) {
  forget(static_cast<PutsBack*>(what) - 1);
  const Raised whole(ScriptLimits::mustFinish);
  act(what);
}

}  // namespace Tolvaran
