#pragma once
#include "npc/property_def.h"

namespace Tolvaran {

class RaceDef;

// Mods may write properties that are worked out from themselves, or from each other. Nobody could move or eat then. The
// link that closes such a ring is left out when definitions are read; the rest of the property stays.
struct PropertyRings {
  static void forget();
  // Those of mods, in the order of reading, and what the game has of that name.
  static void note(PropertyDef* def, OrNull<PropertyDef> usual);
  // Some races have a property of their own in place of the usual one, which can close a ring for them alone.
  static void end(RaceDef* race = nullptr);
};

}  // namespace Tolvaran
