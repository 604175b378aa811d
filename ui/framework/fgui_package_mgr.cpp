/*
 * Keeps the set of loaded component packages in step with the mods in use. LoadUIPackage first
 * drops all but the game's own package, then reads what each mod's UIPackage lists, and last looks
 * for package files which that list leaves out. Faults go to the log, and those about a mod's
 * files mostly to ModFaults as well, under the path of the file at fault.
 */
#include "ui/framework/fgui_package_mgr.h"

#include <filesystem>

#include "core/files/listing.h"
#include "core/files/there.h"
#include "core/script/allowance.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "engine/app/folders.h"
#include "mods/mod_faults.h"
#include "mods/mods_at_work.h"
#include "uikit/added_packages.h"
#include "uikit/package.h"

namespace Tolvaran {

static Str fileOf(const Str& package, const Str& modpath) { return modpath + "/" + package + "_fui.bytes"; }

void FguiPackageMgr::AddPackageAsync(const Str& name) {
  if (name == InGame && _uiPackages.insert(name.str()).second)
    UI::Package::loadLayouts(Engine::Folders::data() + "/ui");
}

void FguiPackageMgr::RemovePackage(const Str& name) {
  // A name that isn't in the set is passed over, so a second removal does nothing.
  if (_uiPackages.erase(name.str())) UI::AddedPackages::remove(name.str());
}

// The game's own package goes too, after which AddPackageAsync loads the layouts again.
void FguiPackageMgr::RemovePackages() {
  while (!_uiPackages.empty()) RemovePackage(*_uiPackages.begin());
}

static void tellOfUnread(const ModData& mod) {
  constexpr std::string_view Ending = "_fui.bytes";
  const auto read = splitText(mod.UIPackage, ",");
  for (auto& entry : entriesIn(mod.Path.str())) {
    const std::string file = entry.path().filename().string(), name = file.substr(0, file.find(Ending));
    // Without the ending, `find` gives npos and the name stays the whole file name: "Info.json" is
    // skipped, while "Shop_fui.bytes" gives "Shop" and is looked up in the list.
    if (file.starts_with('.') || name == file || std::ranges::find(read, name) != read.end()) continue;
    const std::string fault = formatText("{0}: Info.json doesn't name it: \"UIPackage\": \"{1}\"", file, name);
    KLog::Err("{0}/{1}", mod.Path, fault);
    ModFaults::forget(mod.Path.str() + "/" + file);
    ModFaults::note(mod.Path.str() + "/" + file, fault);
  }
}

void FguiPackageMgr::LoadUIPackage() {
  // Goes over a copy, since RemovePackage erases from the set itself.
  for (const std::string& name : std::set(_uiPackages))
    if (name != InGame) RemovePackage(name);
  for (auto& mod : modsAtWork()) {
    for (auto name : splitText(mod->UIPackage, ",")) {
      if (name.empty()) continue;
      if (Str file = fileOf(Str(name), mod->Path); isThere(file.str())) {
        LoadUIPackage(Str(name), mod->Path);
      } else {
        KLog::Dbg("Mod: {0} UI file is null {1}", mod->DisplayName, file);
        ModFaults::note(mod->Path.str() + "/Info.json", formatText("UIPackage: there is no {0}_fui.bytes", name));
      }
    }
    tellOfUnread(*mod);
  }
}

void FguiPackageMgr::LoadUIPackage(const Str& name, const Str& modpath) {
  Str file = fileOf(name, modpath);
  bool isRead = false;
  ModFaults::forget(file.str());
  const auto tell = [&](const std::string& fault) {
    KLog::Err("{0}", fault);
    ModFaults::note(file.str(), fault);
  };
  // The file name of "UIData/InGame" is "InGame", which a mod's package must not take.
  if (name.str() == std::filesystem::path(InGame).filename())  // as in ui://InGame/WndBnt
    return tell(formatText("{0}: the game's own package is called {1}", file, name));
  try {
    Allowance::use(file.str(), [&] { isRead = UI::AddedPackages::add(name.str(), file.str(), tell); });
  } catch (const std::exception& e) { return KLog::Err("{0}", e.what()); }
  if (!isRead) return KLog::Err("{0}:{1}", "cannot be read", file);
  // Entered only after a successful read, so the set names nothing that failed to load.
  _uiPackages.insert(name.str());
  KLog::Dbg("Mod {0} load UIPackage {1}", modpath, name);
}

}  // namespace Tolvaran
