#pragma once
#include "core/object/list.h"

namespace Tolvaran {

// Whether all mods that a save names are there and switched on.
bool areAllInUse(const List<Str>& modsOfSave);

// Not so with the save that was loaded last: then nothing runs that the scripts of those mods have left in it.
inline bool modsHaveGone = false;

}  // namespace Tolvaran
