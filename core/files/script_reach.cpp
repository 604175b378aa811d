#include "core/files/script_reach.h"

#include <algorithm>
#include <system_error>

#include "core/files/listing.h"
#include "core/files/made_folders.h"
#include "core/files/there.h"
#include "core/text/unicode.h"

namespace Tolvaran {

namespace fs = std::filesystem;

namespace {

// In the player's folder: his own copies of what the program ships, mods, and what the editors make
constexpr const char* Readable[] = {"Mods",    "Scripts",      "Settings",  "Assets",      "assets",   "ui",
                                    "Uploads", "FightMapTest", "TeachFile", "FromScripts", "Language", "Resources"};
// In a folder "Settings", the player's or the program's: these, and the folders that ship there. Anything else may hold
// the keys of the player's services: genv.txt, and the copies that editors and he himself make of it.
constexpr const char* OtherSettings[] = {"17property.txt", "CensorWords.txt", "Model", "NpcRolepaint", "font.txt"};

fs::path player;
std::vector<fs::path> shipped;

bool isMadeByPlayer(const fs::path& place) {
  const fs::path saves = resolved(player / "saves");
  if (!liesIn(place, saves)) return false;
  fs::path inside = place.lexically_relative(saves);
  auto part = inside.begin();
  auto isOne = [&] {
    return part != inside.end() &&
           std::ranges::any_of(MadeFolders::All, [&](auto& made) { return *part == made.name; });
  };
  return isOne() || (++part, isOne());
}

// Nobody notices when these change.
bool isHiddenIn(const fs::path& mod, const fs::path& place) {
  const fs::path inMod = place.lexically_relative(mod);
  return std::ranges::any_of(inMod, isHidden) || isNoteOfMod(inMod);
}

bool isHiddenInMod(const fs::path& place) {
  const fs::path mods = resolved(player / "Mods");
  return place != mods && liesIn(place, mods) && isHiddenIn(mods / *place.lexically_relative(mods).begin(), place);
}

// A mod may lie elsewhere, with a link to it in the folder of mods. Links to anything but a mod stay closed to scripts.
bool isInLinkedMod(const fs::path& place) {
  std::error_code missing;
  for (auto& entry : entriesIn(player / "Mods")) {
    if (!entry.is_symlink(missing) || !fs::exists(entry.path() / "Info.json", missing)) continue;
    if (const fs::path mod = resolved(entry.path()); liesIn(place, mod)) return !isHiddenIn(mod, place);
  }
  return false;
}

template <size_t N>
bool isInOneOf(const char* const (&folders)[N], const fs::path& place) {
  // A player may keep each on another disk.
  return std::ranges::any_of(folders, [&](auto name) { return liesIn(place, resolved(player / name)); });
}

bool isBesideSettings(const fs::path& place) {
  const auto isBeside = [&](const fs::path& settings) {
    if (place == settings || !liesIn(place, settings)) return false;
    const fs::path name = *place.lexically_relative(settings).begin();
    return std::ranges::count(OtherSettings, name) == 0 && std::ranges::none_of(shipped, [&](auto& folder) {
             return isFolder(folder / "Settings" / name) || isFolder(folder / name);
           });
  };
  return std::ranges::any_of(shipped, [&](auto& folder) { return isBeside(folder / "Settings"); }) ||
         isBeside(resolved(player / "Settings")) || isBeside(resolved(player / "Settings" / "Settings"));
}

}  // namespace

static std::string extensionOf(const fs::path& file) { return lowerCase(file.extension().string()); }

bool isReadAsText(const fs::path& file) {
  constexpr std::string_view Texts[] = {".lua", ".txt", ".xml", ".json", ".bytes", ""};  // a dictionary may have none
  return std::ranges::count(Texts, extensionOf(file)) > 0;
}

bool isNoteOfMod(const fs::path& inMod) { return !inMod.has_parent_path() && extensionOf(inMod) == ".txt"; }

bool liesIn(const fs::path& path, const fs::path& folder) {
  return std::mismatch(folder.begin(), folder.end(), path.begin(), path.end()).first == folder.end();
}

fs::path resolved(const fs::path& path) {
  fs::path place;
  for (auto& part : fs::absolute(path))
    if (!part.empty()) place = fs::weakly_canonical(place / part);
  return place.has_filename() ? place : place.parent_path();
}

bool liesHere(const fs::path& file) { return isFile(file) && liesIn(resolved(file), resolved(file.parent_path())); }

void setScriptReach(const std::string& playerFolder, const std::vector<std::string>& shippedFolders) {
  player = playerFolder.empty() ? fs::path() : resolved(playerFolder);
  shipped.clear();
  for (auto& folder : shippedFolders) shipped.push_back(resolved(folder));
}

bool scriptsMayWrite(const fs::path& place) { return isInOneOf(WritableByScripts, place); }

bool replaysMayWrite(const fs::path& place) {
  const bool isRecord = place.parent_path() == player || liesIn(place, resolved(player / "replay"));
  return isRecord || (liesIn(place, resolved(player / "saves")) && !isMadeByPlayer(place));
}

bool isOpenToMods(const std::string& path) {
  if (player.empty()) return true;
  if (path.empty() || path.find('\0') != path.npos) return false;
  const fs::path place = resolved(path);
  return !isBesideSettings(place) && !isHiddenInMod(place) &&
         (std::ranges::any_of(shipped, [&](auto& folder) { return liesIn(place, folder); }) ||
          isInOneOf(Readable, place) || isMadeByPlayer(place) || isInLinkedMod(place));
}

std::string readableForMods(std::string path) {
  if (isOpenToMods(path)) return path;
  throw std::system_error(std::make_error_code(std::errc::permission_denied), path + " is closed to scripts");
}

std::string readable(std::string path) { return ScriptActs::now() ? readableForMods(std::move(path)) : path; }

}  // namespace Tolvaran
