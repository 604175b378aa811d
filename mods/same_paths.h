#pragma once
#include "mods/mods_mgr.h"

namespace Tolvaran {

// Who makes a mod from another one's folder keeps its names, and two mods have a picture "Example/bell.png". What the
// files of a mod call so is marked as its own while they are read, as "~123/Example/bell.png", and so are components of
// windows. Paths that no two mods have stay as they are.
struct SamePaths {
  static void forget();  // other mods may be in use
  static std::string mark(std::string text, const std::string& file);
  static std::string marked(const std::string& package, const std::string& file);  // empty if no other mod has its name

  // Takes the mark out of "Resources/~123/Example/bell.png" and tells whose it is. Null if there is none, or if that
  // mod isn't in use any more.
  static const ModData* takeMark(std::string& localpath);
  // Leaves the places of the mod itself and of those that bring other pictures for it, else those of the mods that it
  // needs, else all.
  static void choose(ModsMgr::Places& places, const ModData& mod);
};

}  // namespace Tolvaran
