#pragma once
#include "core/object/list.h"

namespace Tolvaran {

// Those of a save's mods that aren't there or are switched off
struct GoneMods {
  std::vector<std::string> names;  // as players know them
  bool hadScripts = false;         // then what scripts have left in the save doesn't run by itself
};
GoneMods modsNotInUse(const List<Str>& modsOfSave);

// As the head of a save remembers those whose scripts have run in it, also after they were switched off: by name and
// id.
List<Str> modsPlayedWith(const List<Str>& modsOfSave);  // all, as older heads don't tell which had scripts
std::vector<std::string> addModsWithScripts(
    List<Str>& playedWith);  // those in use; gives what players call the new ones

inline GoneMods goneMods;                 // of the save that was loaded last
inline std::vector<std::string> newMods;  // whose scripts run in it for the first time, until the player is told

}  // namespace Tolvaran
