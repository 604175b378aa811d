#pragma once
#include <map>
#include <set>

#include "core/object/list.h"

namespace Tolvaran {

// Those of a save's mods that aren't there or are switched off
struct GoneMods {
  std::vector<std::string> names;  // as players know them
  bool hadScripts = false;         // then what scripts have left in the save doesn't run by itself
  // Those of which an earlier form is back, after the scripts of a stranger's mod of that name, or of a later version
  std::set<Str> replaced;
  std::set<Str> changed;  // since the last evening with them

  // Whether a mod isn't there that has set something in the save. No name: it isn't known whose it is.
  bool haveLeft(const Str& mod) const;
};

// The head of a save remembers the scripts and definitions of mods that it was played with, also after their mod was
// switched off: by its name, its id and their digest, in the order in which they came. The last evening's stand once
// more at the end if others came later. Older heads have no digests.
List<Str> modsPlayedWith(const List<Str>& modsOfSave);  // all, as the oldest heads don't tell which changed the game

struct ModsSince {
  GoneMods gone;
  std::vector<std::string> added;  // which the save doesn't know, as players call them
  bool areAuthorsHere = false;     // some of the save's mods that have scripts are on, maybe with a new name
  bool areSomeChanged = false;     // by an update, or by another mod of the same name
  std::map<Str, Str> newNames;     // of mods that the save knows by others
};
// When a game begins, which reads all mods anew. Those are noted in `playedWith`.
ModsSince modsSince(const List<Str>& modsOfSave, List<Str>& playedWith);

inline GoneMods goneMods;                 // of the save that was loaded last
inline bool areAuthorsHere = false;       // likewise, and also on journeys of that game
inline std::map<Str, Str> newNames;       // likewise: ModsMgr::NameNow tells them
inline std::vector<std::string> newMods;  // which it is played with for the first time, until the player is told

}  // namespace Tolvaran
