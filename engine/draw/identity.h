#pragma once

namespace Tolvaran::Engine {

// Numbers objects, pictures and materials. None is given twice.
inline int nextIdentity() {
  static int last = 0;
  return ++last;
}

}  // namespace Tolvaran::Engine
