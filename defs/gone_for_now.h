#pragma once
#include <algorithm>

#include "defs/stand_ins.h"
#include "defs/thing_def.h"

namespace Tolvaran {

// Whether it only stands in for one whose mod is off. Its numbers mean nothing, so what is under way with such a thing
// rests until the mod is back.
inline bool isGoneForNow(const ThingDef* def) {
  return std::ranges::any_of(StandIn::withNames<ThingDef>(), [def](auto& known) { return known.second == def; });
}

}  // namespace Tolvaran
