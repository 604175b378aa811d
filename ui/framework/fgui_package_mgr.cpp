#include "ui/framework/fgui_package_mgr.h"

#include "core/text/string_util.h"
#include "engine/app/folders.h"
#include "lua/mods_mgr.h"
#include "uikit/added_packages.h"
#include "uikit/package.h"

namespace Tolvaran {

void FguiPackageMgr::AddPackageAsync(const Str& name) {
  if (name == InGame && _uiPackages.insert(name.str()).second)
    UI::Package::loadLayouts(Engine::Folders::data() + "/ui");
}

void FguiPackageMgr::RemovePackage(const Str& name) {
  if (_uiPackages.erase(name.str())) UI::AddedPackages::remove(name.str());
}

void FguiPackageMgr::RemovePackages() {
  while (!_uiPackages.empty()) RemovePackage(*_uiPackages.begin());
}

void FguiPackageMgr::LoadUIPackage() {
  for (const std::string& name : std::set(_uiPackages))
    if (name != InGame) RemovePackage(name);
  for (auto& [key, mod] : ModsMgr::Instance->Mods) {
    if (!mod->get_IsActive() || mod->UIPackage.empty()) continue;
    for (auto name : splitText(mod->UIPackage, ",")) LoadUIPackage(Str(name), mod->Path);
  }
}

void FguiPackageMgr::LoadUIPackage(const Str& name, const Str& modpath) {
  std::string file = modpath.str() + "/" + name.str() + "_fui.bytes";
  if (!UI::AddedPackages::add(name.str(), file)) return KLog::Warn("Mod: {0} UI file is null {1}", modpath, file);
  _uiPackages.insert(name.str());
  KLog::Dbg("Mod {0} load UIPackage {1}", modpath, name);
}

}  // namespace Tolvaran
