#pragma once
// What the events share, for their source files.
#include "core/text/convert.h"
#include "core/text/string_util.h"
#include "defs/enums/thing_dir.h"
#include "game/world.h"
#include "map/map.h"

namespace Tolvaran::EventTools {

inline Map& map() { return *World::Instance->map; }
inline g_emThingDir anySide() { return g_emThingDir(World::RandomRange(1, 5)); }
inline Str raceOr(const Str& race) { return race.empty() ? Str("Human") : race; }
inline int between(float min, float max) { return World::RandomRange(int(min), int(max) + 1); }

// Draws one of the values that bars separate
template <class T = Str>
T anyOf(const Str& list) {
  auto parts = splitText(list, "|");
  return toValue<T>(parts[World::RandomRange(0, int(parts.size()))]);
}

}  // namespace Tolvaran::EventTools
