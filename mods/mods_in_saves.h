#pragma once
#include "core/object/list.h"

namespace Tolvaran {

// Those of a save's mods that aren't there or are switched off, as players know them
std::vector<std::string> modsNotInUse(const List<Str>& modsOfSave);

// Of the save that was loaded last. If there are any, what scripts have left in it doesn't run.
inline std::vector<std::string> goneMods;

}  // namespace Tolvaran
