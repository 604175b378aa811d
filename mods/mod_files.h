#pragma once
// The rarer ways to find and read files of the game, its content packs and its mods. They stand apart from ModsMgr,
// which nearly every manager includes.
#include "core/json/json.h"
#include "mods/mods_mgr.h"

namespace Tolvaran {

struct ModFiles {
  using PathData = ModsMgr::PathData;
  using Places = ModsMgr::Places;
  template <class T>
  using Use = std::function<void(T*, const Str& flag)>;
  using Filter = std::function<void(std::vector<std::string>& files)>;  // may drop and reorder

  // Folders of content packs; their places lie between those of the game and of the mods.
  static inline std::vector<std::string> WgDlcPaths;
  static void AddWGDlcPath(std::string_view localpath, Places& rs);
  static Str GetFileInDlc(std::string_view file);

  // Then the mod of the player's language counts also while it is off, if there are only words.
  static bool IsLan(std::string_view localpath);
  static void forgetWords();  // their files are looked at anew
  static bool PathExist(const PathData& path);
  // What lies beside the folder of mods, such as a mod that was unpacked in the wrong place, is as strange as a mod.
  static bool isOfGame(const PathData& place);
  static bool othersTakePart();                                       // so the game can't rely on all that it has read
  static Places GetFilePaths(std::string_view filepath, bool check);  // data folder, mods, the game's settings
  // Of a file that mods have no part in: the game's, and then the player's own, which may lack or spoil anything.
  static Places placesOfGameAndPlayer(std::string_view file);
  static Str GetFilePathOnly(std::string_view localpath) { return ModsMgr::Instance->GetFileExist(localpath); }
  static std::optional<PathData> GetPathExisetData(std::string_view localpath);  // never the data folder's own
  // The folder or file of the named mod, else the game's; null if neither has it.
  static Str GetFolderPath(std::string_view folder, const Str& fromMod);
  static Str GetFilePath(std::string_view file, const Str& fromMod);
  static void GetFiles(std::string_view localpath, const std::function<void(const std::string&, const Str& mod)>& cb,
                       std::string_view extension);

  // The loaders tell whether the callback got anything. A file that can't be read is logged and left out.
  template <class T>
  static bool LoadJsonDefs(const Places& places, const Use<T>& cb, const Filter& filter = {}) {
    return eachFile(places, ".json", filter,
                    [&](auto& file, auto& flag) { return load<T>(file, flag, fromJson<T>, cb); });
  }
  template <class T>
  static bool LoadJsonDefs(std::string_view localpath, const Use<T>& cb, const Filter& filter = {}) {
    return LoadJsonDefs<T>(ModsMgr::Instance->GetPath(localpath, true), cb, filter);
  }
  template <class T>
  static bool LoadJsonDefsLanguage(std::string_view localpath, const Use<T>& cb) {
    return LoadJsonDefs<T>(languagePlaces(localpath), cb);
  }
  template <class T>
  static bool LoadJsonDefsLanguageOveride(std::string_view localpath, const Use<T>& cb) {
    return LoadJsonDefsLanguage<T>(localpath, cb) || LoadJsonDefs<T>(localpath, cb);
  }
  template <class T>
  static bool LoadXmlFile(const std::string& path, const Use<T>& cb, const Str& flag = {}) {
    return load<T>(
        path, flag, [](auto& text, auto& file) { return fromXml<T>(text, file); }, cb);
  }
  template <class T>
  static bool LoadXmlDefsByName(std::string_view localpath, const Use<T>& cb) {
    bool any = false;
    for (auto& place : GetFilePaths(localpath, true)) any |= LoadXmlFile<T>(place.path, cb, place.flag());
    return any;
  }

  // The copies in the player's language
  static bool translates();
  static std::string languagePath(std::string_view localpath);
  static Places languagePlaces(std::string_view localpath);
  static std::shared_ptr<const KTabObject> OpenTableLanguage(std::string_view file, bool withoutMods = false);
  static Str GetLanguageFile(std::string_view localpath);
  static std::shared_ptr<const KTabObject> tableOfPlayerOrGame(std::string_view file);
  // Translated or not
  static std::shared_ptr<const KTabObject> tableWithoutMods(std::string_view file);
  static Str textWithoutMods(std::string_view file);

  // Goes through the files for all loaders. The files of one place come in the order of their paths, definitions of
  // mods those in the deepest folders first.
  static bool eachFile(const Places& places, std::string_view extension, const Filter& filter,
                       const std::function<bool(const std::string& file, const Str& flag)>& use);
  static std::optional<std::string> read(const std::string& file, bool needed);  // needed: an empty one is a fault
  static std::string asUtf8(std::string_view bytes);
  static void reportBadFile(const std::string& file, const std::string& error);

 private:
  template <class T, class Parse>
  static bool load(const std::string& file, const Str& flag, Parse parse, const Use<T>& cb) {
    Ref<T> object;
    try {
      if (auto text = read(file, true)) object = parse(*text, file);
    } catch (const std::exception& e) { reportBadFile(file, e.what()); }
    if (object) cb(object, flag);
    return bool(object);
  }
};

}  // namespace Tolvaran
