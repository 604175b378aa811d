#pragma once
#include <set>

namespace Tolvaran {

// The packages of components: the game's own, and those of the mods in use.
class FguiPackageMgr {
 public:
  static constexpr const char* InGame = "UIData/InGame";

  static void AddPackageAsync(const Str& name);  // the game's own; it is there at once, and a second call does nothing
  static void RemovePackage(const Str& name);
  static void RemovePackages();

  static void LoadUIPackage();  // those of the mods in use, in place of the former ones
  static void LoadUIPackage(const Str& name, const Str& modpath);

 private:
  static inline std::set<std::string> _uiPackages;
};

}  // namespace Tolvaran
