#pragma once
#include "core/object/list.h"

namespace Tolvaran {

// Those of a save's mods that aren't there or are switched off
struct GoneMods {
  std::vector<std::string> names;  // as players know them
  bool hadScripts = false;         // then what scripts have left in the save doesn't run by itself
};
GoneMods modsNotInUse(const List<Str>& modsOfSave);

inline GoneMods goneMods;  // of the save that was loaded last

}  // namespace Tolvaran
