/*
 * Turns a local path into the places where it may be found, in a fixed order: the path itself, its
 * twin under Settings, then mods. Callers after folders take the list as it is, while the file
 * lookups walk it backwards, so a later place wins over an earlier one.
 */
#include <filesystem>

#include "core/files/file_util.h"
#include "core/text/format.h"
#include "lua/mods_mgr.h"

namespace Tolvaran {

namespace fs = std::filesystem;

Str ModsMgr::PathData::flag() const { return mod.empty() ? Str() : Str(formatText("{0}|{1}", mod, version)); }

// Texts in the player's language may come from mods that are switched off, too.
static bool isLanguagePath(std::string_view path) {
  // The config file is left out, so it comes from active mods only.
  return path.starts_with("Language/") && path != "Language/Config.xml";
}

ModsMgr::Places ModsMgr::GetPath(std::string_view localpath, bool check) {
  Places places;
  const std::string own = GFileUtil::FindFile(localpath);
  // Without check this place is added even when missing, which keeps it at index 0.
  if (!check || fs::is_directory(own)) places.push_back({own});
  const std::string settings = GFileUtil::FindFile("Settings/" + std::string(localpath));
  if (fs::exists(settings)) places.push_back({settings});
  const auto addMod = [&](const ModData& mod) {
    const std::string path = GFileUtil::Join(mod.Path, localpath);
    if (!check || fs::is_directory(path)) places.push_back({path, mod.Name, mod.Version});
  };
  if (isLanguagePath(localpath)) {
    for (auto& [key, mod] : AllMods) addMod(*mod);
  } else {
    for (auto& [name, mod] : Mods) {
      if (mod->get_IsActive()) addMod(*mod);
    }
  }
  return places;
}

ModsMgr::Places ModsMgr::GetAllExistPath(std::string_view localpath) {
  Places places = GetPath(localpath, false);
  std::erase_if(places, [](const PathData& place) { return !fs::is_directory(place.path); });
  return places;
}

static Str lastFile(const ModsMgr::Places& places, size_t from) {
  // With three places and from 1 this tries 2, then 1.
  for (size_t i = places.size(); i-- > from;) {
    if (fs::is_regular_file(places[i].path)) return places[i].path;
  }
  return nullptr;
}

Str ModsMgr::GetFileExist(std::string_view localpath) { return lastFile(GetPath(localpath, false), 0); }
// Starting at 1 passes over the first place, so only Settings or a mod can answer.
Str ModsMgr::GetFilePathExiset(std::string_view localpath) { return lastFile(GetPath(localpath, false), 1); }

}  // namespace Tolvaran
