#pragma once
#include <set>

#include "core/files/tab_table.h"
#include "core/log/log.h"
#include "core/xml/xml.h"
#include "mods/mod_data.h"

namespace Tolvaran {

class DefBase;

// Every settings file, script and text may exist in several places: the game's folders, then each enabled mod.
// ModsMgr knows the places, later ones going before earlier ones, and reads the files of a folder from all of them.
class ModsMgr : public Object {
  GAME_CLASS(ModsMgr)
 public:
  using ModData = Tolvaran::ModData;
  struct PathData {
    std::string path;
    Str mod;  // null for the game's own places
    float version = 0;

    Str flag() const;  // "name|version" of the mod, which definitions remember
  };
  using Places = std::vector<PathData>;

  static Ref<ModsMgr> Instance;

  Dict<Str, Ref<ModData>> Mods;              // the enabled ones in the order of loading
  Dict<int, Ref<ModData>> AllMods;           // by their key
  static inline List<uint64_t> ErrModsList;  // ids of those that the makers know to be faulty
  List<uint64_t> waitActiveMods;             // ids of those that are switched on when they are found
  bool inited = false;
  bool OpenMod = true;
  int close = 0;  // 2: mods are found, but none is on; any other but 0: none is looked for

  // The catalogue (mods_catalogue.cpp): the folders in "Mods", and those of the player's own making.
  void Init(bool reload);
  void SaveWorkShopInfos();                                 // keeps Enable and Sort of all mods for the next reading
  static Ref<ModData> GetModDataFromPath(const Str& mdir);  // null if it holds none
  HIDDEN static void checkFilesOf(const std::string& mod);  // throws if it isn't safe to read and write them
  ModData* FindMod(const Str& name, const Str& id, bool checkactive) const {
    return FindMod(name, id, checkactive, {});
  }
  HIDDEN ModData* FindMod(const Str& name, const Str& id, bool checkactive,
                          const std::set<const ModData*>& except) const;
  ModData* GetModForID(int key) const { return AllMods.get(key); }
  static void InitErr();  // fetches ErrModsList, once
  void ShowMsg() const;   // which are in use, and which lack others

  // The list of mods in the head of a save (mods_in_saves.cpp). The check answers with a report for the player.
  void SetupSaveData(Out<List<Str>> mods) const;
  Str CheckMods(const List<Str>& mods, Out<bool> ok, Out<List<Str>> lostmods) const;
  static Str NameNow(const Str& former);  // of a mod that the loaded save may know by another name

  // Places of a file or folder; with `check` only folders that exist.
  Places GetPath(std::string_view localpath, bool check);
  Places GetAllExistPath(std::string_view localpath);  // existing folders
  Str GetFileExist(std::string_view localpath);        // the file that counts, or null
  Str GetFilePathExiset(std::string_view localpath);   // the same, leaving out the data folder's own place

  // The loaders hand every file of a folder to the callback, with the flag of its place, and tell whether there was
  // any. A file that can't be read is logged and left out, and so is a mod's file whose callback throws.
  using TableCallback =
      std::function<void(std::shared_ptr<const KTabObject>, const Str& flag, const std::string& file)>;
  bool LoadTable(std::string_view localpath, const TableCallback& cb);
  bool LoadTxts(std::string_view localpath, const std::function<void(const std::string&, const Str& flag)>& cb,
                std::string_view extension = ".txt");
  template <class T>
  bool LoadXmlDefs(std::string_view localpath, const std::function<void(T*, const Str& flag)>& cb) {
    return loadXml<T>(GetPath(localpath, true), cb);
  }

  // The same for the copies in the player's language only, and for these or else the originals.
  bool LoadTableLanguage(std::string_view localpath, const TableCallback& cb);
  bool LoadTableLanguageOveride(std::string_view localpath, const TableCallback& cb);
  template <class T>
  bool LoadXmlDefsLanguage(std::string_view localpath, const std::function<void(T*, const Str& flag)>& cb) {
    return loadXml<T>(languagePlaces(localpath), cb);
  }
  template <class T>
  bool LoadXmlDefsLanguageOveride(std::string_view localpath, const std::function<void(T*, const Str& flag)>& cb) {
    return LoadXmlDefsLanguage<T>(localpath, cb) || LoadXmlDefs<T>(localpath, cb);
  }
  // Puts translated texts into definitions that are loaded already.
  using FindDef = std::function<DefBase*(const Str& name)>;
  bool DoXmlDefsLanguage(std::string_view localpath, const FindDef& find);
  template <class V>
  bool DoXmlDefsLanguage(std::string_view localpath, const Dict<Str, Ref<V>>& data) {
    return DoXmlDefsLanguage(localpath, [&](const Str& name) -> DefBase* { return data.get(name); });
  }

  // Single files: the translated copy if there is one. Null if there is no file.
  std::shared_ptr<const KTabObject> OpenTableLanguageOveride(std::string_view file);
  std::shared_ptr<const KTabObject> OpenTable(std::string_view file);
  Str OpenTextLanguageOveride(std::string_view file);

 private:
  using TextCallback = std::function<void(const std::string& text, const Str& flag, const std::string& file)>;
  static bool eachText(const Places& places, std::string_view extension, const TextCallback& cb);
  static void reportBadFile(const std::string& file, const std::string& error);
  static bool loadTables(const Places& places, const TableCallback& cb);
  static std::string languagePath(std::string_view localpath);
  Places languagePlaces(std::string_view localpath);  // none when the texts need no translation

  template <class T>
  static bool loadXml(const Places& places, const std::function<void(T*, const Str& flag)>& cb) {
    bool any = false;
    eachText(places, ".xml", [&](const std::string& text, const Str& flag, const std::string& file) {
      Ref<T> read;
      try {
        read = fromXml<T>(text, file);
      } catch (const std::exception& e) { return reportBadFile(file, e.what()); }
      any = true;
      cb(read, flag);
    });
    return any;
  }
};

}  // namespace Tolvaran
