#pragma once
#include <set>

#include "core/object/list.h"

namespace Tolvaran {

// Those of a save's mods that aren't there or are switched off
struct GoneMods {
  std::vector<std::string> names;  // as players know them
  bool hadScripts = false;         // then what scripts have left in the save doesn't run by itself
  // Those of which an earlier form is back, after the scripts of a stranger's mod of that name, or of a later version
  std::set<Str> replaced;
  std::set<Str> laterForms;  // than those that are there: what their scripts have set in the save waits for them

  // Whether a mod has gone since the last evening. No name: it isn't known whose it is.
  bool haveLeft(const Str& mod) const { return mod.empty() ? hadScripts : replaced.contains(mod); }
};

// The head of a save remembers the scripts and definitions of mods that it was played with, also after their mod was
// switched off: by its name, its id and the digest that tells its form. Older heads have no digests. Each form stands
// behind the one that it followed, and takes over what that has set; the last evening's stands once more at the end.
List<Str> modsPlayedWith(const List<Str>& modsOfSave);  // all, as the oldest heads don't tell which changed the game

struct ModsSince {
  GoneMods gone;
  std::vector<std::string> added;  // which the save doesn't know, as players call them
  bool areSomeChanged = false;     // by an update, or by another mod of the same name
};
// When a game begins, which reads all mods anew. Those are noted in `playedWith`.
ModsSince modsSince(const List<Str>& modsOfSave, List<Str>& playedWith);

// Of a mod that is there, as its files were when the scripts were read
Str formOf(const Str& mod);
void forgetForms();

inline GoneMods goneMods;                 // of the save that was loaded last
inline std::vector<std::string> newMods;  // which it is played with for the first time, until the player is told

}  // namespace Tolvaran
