#pragma once
#include "defs/thing_def.h"

namespace Tolvaran {

// Whether all things of a kind carry this tag. What a single one carries is in its TagData.
inline bool hasTag(const ThingDef& def, std::string_view name) {
  return std::ranges::any_of(def.Tags, [&](auto& tag) { return tag->Name == name; });
}

}  // namespace Tolvaran
