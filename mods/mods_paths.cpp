/*
 * Turns a path inside the game's folder layout into the real places where it may lie, and picks
 * the file or folder that counts. GetPath collects candidates in rising order of rank: the shipped
 * folder, the player's folder, the same two below "Settings/", the DLC packs, then the mods that
 * addMods lets in. The lookups that want a single answer walk this list from its end, so the order
 * of the push_back calls decides which copy wins. Mods are read from ModsMgr::Instance, which must
 * be set before the first call.
 */
#include <filesystem>

#include "assets/tf_mgr.h"
#include "core/files/file_util.h"
#include "core/files/made_folders.h"
#include "core/files/script_reach.h"
#include "core/files/there.h"
#include "core/text/format.h"
#include "mods/made_by_player.h"
#include "mods/mod_files.h"
#include "mods/script_texts.h"
#include "mods/translations.h"

namespace Tolvaran {

namespace fs = std::filesystem;
using Fits = std::function<bool(const std::string& path)>;

// Null for a place without a mod, so that a definition from there carries no mod's name.
Str ModsMgr::PathData::flag() const { return mod.empty() ? Str() : Str(formatText("{0}|{1}", mod, version)); }

bool ModFiles::PathExist(const PathData& path) { return isFolder(path.path); }

// The configuration file lies in the language folder but is looked up like an ordinary file,
// without the rules for translations in addMods.
bool ModFiles::IsLan(std::string_view localpath) {
  return localpath.starts_with("Language/") && localpath != "Language/Config.xml";
}

// By each path that is asked for in a mod that is off: whether it holds words alone
static std::unordered_map<std::string, bool>& areWords() {
  // Answers stay until forgetWords, so it has to be called when files in a mod's language folder
  // change.
  static auto& all = *new std::unordered_map<std::string, bool>;
  return all;
}
void ModFiles::forgetWords() { areWords().clear(); }

// The player has chosen his language by this mod: that is still understood when he switches it off, but for what has a
// script among its words. Null if it is on, or another one that is on has the language.
static const ModData* speakerThatIsOff(std::string_view localpath) {
  const LanguageDef* language = TFMgr::Instance->CurDef;
  if (!language || !isOfModThatIsOff(language->FromMod)) return nullptr;
  const ModData* mod = LanguageChoice::modOf(language->Name);
  if (!mod || mod->get_IsActive() || mod->damaged) return nullptr;
  // The entry goes in as false before the folder is searched, so the search runs once for a path.
  // holdsScripts gets the path below the language folder: "Language/English/Texts" becomes
  // "English/Texts".
  const auto [words, isNew] = areWords().try_emplace(GFileUtil::Join(mod->Path, localpath), false);
  if (isNew) words->second = !holdsScripts(mod->Path.str() + "/Language", localpath.substr(localpath.find('/') + 1));
  return words->second ? mod : nullptr;
}

// In the folders of what the player makes, only that is read. Whatever else lies there came from somebody else, and
// nobody has switched it on.
static bool isOfEditors(const Str& made, std::string_view localpath) {
  // A kind fits if the path asked for is a parent of its folder, or lies in it. "Settings" fits
  // each kind, while a path in "Language/" fits none. The last character of the folder is cut off
  // so that the folder's name without it still matches.
  const auto holds = [&](const char* kind) {
    const std::string folder = std::string("Settings") + kind;
    return folder.starts_with(localpath) || localpath.starts_with(folder.substr(0, folder.size() - 1));
  };
  return std::ranges::any_of(MadeFolders::All,
                             [&](auto& one) { return one.path() == made && std::ranges::any_of(one.kinds, holds); });
}

// Appends the mods' places behind those already in the list. With a fits that accepts everything,
// paths come in that may not exist.
static void addMods(std::string_view localpath, ModsMgr::Places& places, const Fits& fits) {
  const auto add = [&](const ModData& mod) {
    if (MadeByPlayer::holds(mod.Path.sv()) && !isOfEditors(mod.Path, localpath)) return;
    const std::string path = GFileUtil::Join(mod.Path, localpath);
    if (fits(path)) places.push_back({path, mod.Name, mod.Version});
  };
  // What the callers have put in so far is kept out of the reordering below, which moves only the
  // mods' places and keeps their order within both groups.
  const auto before = std::ptrdiff_t(places.size());
  const bool translates = ModFiles::IsLan(localpath);
  // It goes in ahead of the mods that are on, so their words outrank its own.
  if (const ModData* mod = translates ? speakerThatIsOff(localpath) : nullptr) add(*mod);
  // A definition knows by its mod's name who may translate it: a namesake would speak for another one.
  for (auto& [name, mod] : ModsMgr::Instance->Mods)
    if (mod->get_IsActive() && (!translates || name == mod->Name)) add(*mod);
  // Of two things with the same name, the player's own counts.
  std::stable_partition(places.begin() + before, places.end(),
                        [](auto& place) { return !MadeByPlayer::holds(place.path); });
}

// Files and folders both pass here, and a path that doesn't exist is left out whatever the
// caller's check says.
void ModFiles::AddWGDlcPath(std::string_view localpath, Places& rs) {
  for (auto& pack : WgDlcPaths)
    if (auto path = GFileUtil::Join(pack, localpath); isThere(path)) rs.push_back({path});
}

// Here the first pack that has the file wins, unlike in the searches that go from the end.
Str ModFiles::GetFileInDlc(std::string_view file) {
  Places places;
  AddWGDlcPath(file, places);
  return places.empty() ? Str() : Str(places[0].path);
}

// The player's folder adds to the one that ships.
static void addFolderOfPlayer(std::string_view localpath, ModsMgr::Places& places) {
  // Both lookups may give the same folder. The comparison keeps it from being listed and read
  // twice.
  if (auto own = GFileUtil::LocateFile(localpath); isFolder(own) && own != GFileUtil::FindFile(localpath))
    places.push_back({own});
}

// With the game in "/game/" and the player's folder in "/game/user/", "/game/user/Settings" begins
// with both, and the longer one decides: it is the player's. If instead the player's folder is
// "/game/" and the game's "/game/data/", "/game/data/Settings" counts as the game's.
static bool isBesideMods(std::string_view path) {
  const std::string own = GFileUtil::LocateFile(""), shipped = GFileUtil::FindFile("");
  // Either folder may lie in the other one.
  return path.starts_with(own) && (!path.starts_with(shipped) || own.size() > shipped.size());
}
bool ModFiles::isOfGame(const PathData& place) { return place.mod.empty() && !isBesideMods(place.path); }

// A listed mod is enough, even if it isn't active at the moment.
bool ModFiles::othersTakePart() {
  constexpr const char* Own[] = {"Settings", "Scripts", "Assets"};
  return !ModsMgr::Instance->Mods.empty() ||
         std::ranges::any_of(Own, [](auto name) { return isFolder(GFileUtil::LocateFile(name)); });
}

// Without check the first place is the data folder's own, whether it exists or not.
// GetFilePathExiset and GetPathExisetData rely on this when they leave out index 0.
ModsMgr::Places ModsMgr::GetPath(std::string_view localpath, bool check) {
  const auto fits = [&](const std::string& path) { return !check || isFolder(path); };
  const std::string inSettings = "Settings/" + std::string(localpath);
  Places places;
  if (auto own = GFileUtil::FindFile(localpath); fits(own)) places.push_back({own});
  addFolderOfPlayer(localpath, places);
  // This place has to exist even without check, so the length of the list varies. Mods are asked
  // for the plain path alone, not for one below "Settings/".
  if (auto settings = GFileUtil::FindFile(inSettings); isThere(settings)) places.push_back({settings});
  addFolderOfPlayer(inSettings, places);
  ModFiles::AddWGDlcPath(localpath, places);
  ModFiles::AddWGDlcPath(inSettings, places);
  addMods(localpath, places, fits);
  return places;
}

// Looks for files, not folders, and has another order than GetPath: the copy in "Settings/" comes
// last, behind the mods. DLC packs and the player's own folder aren't added here.
ModsMgr::Places ModFiles::GetFilePaths(std::string_view filepath, bool check) {
  const auto fits = [&](const std::string& path) { return !check || isFile(path); };
  Places places;
  if (auto own = GFileUtil::FindFile(filepath); fits(own)) places.push_back({own});
  addMods(filepath, places, fits);
  if (auto settings = GFileUtil::FindFile("Settings/" + std::string(filepath)); fits(settings))
    places.push_back({settings});
  return places;
}

// Mods and DLC packs take no part. The player's file comes second, and is left out if both paths
// are the same.
ModsMgr::Places ModFiles::placesOfGameAndPlayer(std::string_view file) {
  const std::string shipped = GFileUtil::Join(GFileUtil::FindFile(""), file), own = GFileUtil::LocateFile(file);
  Places places;
  if (isFile(shipped)) places.push_back({shipped});
  if (own != shipped && isFile(own)) places.push_back({own});
  return places;
}

// Gives the folder of highest rank together with its mod. The loop ends before index 0, so the
// data folder's own place is never the answer.
std::optional<ModsMgr::PathData> ModFiles::GetPathExisetData(std::string_view localpath) {
  Places places = ModsMgr::Instance->GetPath(localpath, false);
  for (size_t i = places.size(); i-- > 1;)
    if (PathExist(places[i])) return places[i];
  return {};
}

// The mod's copy goes first. If the mod isn't listed, lacks the path, has something of another
// type there, or isOpenToMods refuses it, the game's copy is tried under the same conditions. Null
// if that fails too.
static Str ofModOrGame(std::string_view localpath, const Str& fromMod, fs::file_type type) {
  const auto fits = [&](const std::string& path) { return fs::status(path).type() == type && isOpenToMods(path); };
  if (auto mod = fromMod.empty() ? nullptr : ModsMgr::Instance->Mods.get(fromMod))
    if (auto path = GFileUtil::Join(mod->Path, localpath); fits(path)) return path;
  const std::string own = GFileUtil::FindFile(localpath);
  return fits(own) ? Str(own) : Str();
}

Str ModFiles::GetFolderPath(std::string_view folder, const Str& fromMod) {
  return ofModOrGame(folder, fromMod, fs::file_type::directory);
}
Str ModFiles::GetFilePath(std::string_view file, const Str& fromMod) {
  return ofModOrGame(file, fromMod, fs::file_type::regular);
}

// Filters afterwards instead of passing check, since GetPath lets files through in "Settings/" and
// in DLC packs even with check.
ModsMgr::Places ModsMgr::GetAllExistPath(std::string_view localpath) {
  Places places = GetPath(localpath, false);
  std::erase_if(places, [](const PathData& place) { return !isFolder(place.path); });
  return places;
}

// A file that isn't open to mods is passed over, and the next lower one gets its turn. From is the
// lowest index that is looked at.
static Str lastFile(const ModsMgr::Places& places, size_t from) {
  for (size_t i = places.size(); i-- > from;) {
    if (isFile(places[i].path) && isOpenToMods(places[i].path)) return places[i].path;
  }
  return nullptr;
}

Str ModsMgr::GetFileExist(std::string_view localpath) { return lastFile(GetPath(localpath, false), 0); }
// Starting from 1 is right only because GetPath is called without check: with it, a missing first
// place would shift the others down.
Str ModsMgr::GetFilePathExiset(std::string_view localpath) { return lastFile(GetPath(localpath, false), 1); }

}  // namespace Tolvaran
