#pragma once
#include "core/object/list.h"

namespace Tolvaran {

// Those of a save's mods that aren't there or are switched off, as players know them
std::vector<std::string> modsNotInUse(const List<Str>& modsOfSave);

// Whether mods of the save that was loaded last are gone or switched off. What their scripts left in it doesn't run
// then.
inline bool modsHaveGone = false;
inline std::vector<std::string> goneMods;

}  // namespace Tolvaran
