#pragma once
#include "core/state/raised.h"

namespace Tolvaran {

class Thing;

// Tells whether things are still there for orders. While one of these lives, nothing changes, and what was found out of
// a thing holds for its other orders: thousands are checked in each step, and five of them lie on each person.
class StandingOwners : Raised {
 public:
  StandingOwners();
  static bool has(Thing* owner);
};

}  // namespace Tolvaran
