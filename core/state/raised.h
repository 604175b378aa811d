#pragma once
#include "core/state/puts_back.h"

namespace Tolvaran {

// Holds a switch on, or off, until the end of a scope, however that is left.
struct Raised : Meanwhile<bool> {
  explicit Raised(bool& flag, bool value = true) : Meanwhile(flag, value) {}
};

}  // namespace Tolvaran
