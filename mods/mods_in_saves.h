#pragma once
#include "core/object/list.h"

namespace Tolvaran {

// Whether all mods that a save names are there and switched on.
bool areAllInUse(const List<Str>& modsOfSave);

// Whether mods of the save that was loaded last are gone or switched off. What their scripts left in it doesn't run
// then.
inline bool modsHaveGone = false;

}  // namespace Tolvaran
