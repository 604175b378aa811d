/*
 * Looks through the files of mods for names that nothing answers to, and for files and folders
 * that the game would pass over. checkNamesOfMods begins with what concerns whole mods: their
 * folders, languages and files at the same path. Then one NamesOfMods takes the files by folder
 * and ending, and hands each to the check for its kind; these share what is known of definitions,
 * files and scripts. Faults go to ModFiles::reportBadFile with the file and mostly a line, mere
 * doubts to ModFaults::remark.
 */
#include "mods/checks/mod_names.h"

#include <map>

#include "assets/tf_mgr.h"
#include "core/files/file_util.h"
#include "core/files/listing.h"
#include "core/files/tab_table.h"
#include "core/files/there.h"
#include "core/script/allowance.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "core/text/text_encoding.h"
#include "core/text/unicode.h"
#include "mods/checks/defined_names.h"
#include "mods/checks/definition_check.h"
#include "mods/checks/event_texts.h"
#include "mods/checks/named_files.h"
#include "mods/checks/names_in_scripts.h"
#include "mods/checks/naming_fields.h"
#include "mods/mod_faults.h"
#include "mods/mod_files.h"
#include "mods/mods_at_work.h"
#include "mods/script_texts.h"
#include "mods/translations.h"

namespace Tolvaran {

namespace {

// Goes through the files of mods. Each kind has its own way of naming others.
class NamesOfMods {
 public:
  void checkDefinitions(const std::string& file) { definitions_.check(file); }

  // The second line explains the titles.
  void checkTable(const std::string& file) {
    // A file that can't be read counts as empty, and ends at the test for a tab below.
    const std::string text = ModFiles::read(file, false).value_or("");
    if (trimmed(text).starts_with('<'))
      return ModFiles::reportBadFile(file, file + ": the game reads definitions from files that end in .xml");
    checkLetters(file, text);
    if (text.substr(0, text.find('\n')).find('\t') == text.npos)
      return;  // whoever reads it tells that it has no columns
    // lackOf gives an empty text for what is there. As that is dropped here, callers can pass on
    // its result unasked.
    const auto tell = [&](int row, const std::string& fault) {
      if (!fault.empty()) ModFiles::reportBadFile(file, formatText("{0}:{1}: {2}", file, row, fault));
    };
    // The explanations in the second line may be prose with blanks, so the search begins below
    // them.
    tellOfBlanks(file, text, 3);
    if (file.find("/Settings/World/Events/") != file.npos) checkEvents(text, file, tell);
    // More than one entry may fit the path of a file; the table is then read anew for each of
    // them.
    for (auto& [place, column, folder, needed] : NamingColumns) {
      if (file.find(place) == file.npos) continue;
      const auto table = KTabReader::OpenString(text, file);
      if (table && needed && !table->GetColumnNumber(column))
        tell(1, formatText("the first line names no column {0}", column));
      for (int row = 3; table && row <= table->Row(); ++row)
        if (const std::string* name = table->cell(row, table->GetColumnNumber(column)))
          tell(row, defined_.lackOf(*name, folder));
    }
  }

  // "Key", a tab, "Value"; below it the texts. Other files there are notes of whoever translates.
  void checkDictionary(const std::string& file) {
    // A translation may have tables of its own below Settings/, with the same columns as others.
    if (file.find("/Settings/") != file.npos) return checkTable(file);
    // Looked for only behind the last /Language/, so that a mod with "Dictionary" in the name of
    // its own folder doesn't have its notes taken for one.
    if (file.find("Dictionary", file.rfind("/Language/")) != file.npos)
      tellOfBlanks(file, ModFiles::read(file, false).value_or(""), 1);
  }

  void checkScript(const std::string& file) {
    if (!file.ends_with(".lua")) return tellOfEnd(file);
    int number = 0;
    // Comments go first, so that other letters in them aren't told of. checkLetters must come
    // before asUtf8, which changes the very letters it looks for. The line numbers below hold only
    // as long as withoutComments keeps the line breaks.
    std::string text = withoutComments(GFileUtil::ReadTXT(file, true).value_or(""));
    checkLetters(file, text);
    text = withoutComments(ModFiles::asUtf8(text));
    for (std::string_view line : splitText(text, "\n")) {
      ++number;
      for (auto& lack : scripts_.lacksOf(line))
        ModFiles::reportBadFile(file, formatText("{0}:{1}: {2}", file, number, lack));
    }
  }

  // "Main.lua.txt" gets the remark, in whatever case it is written; "readme.txt" is left alone.
  void checkNote(const std::string& file) {
    if (lowerCase(file).ends_with(".lua.txt")) tellOfEnd(file);
  }

 private:
  template <class Tell>
  void checkEvents(const std::string& text, const std::string& file, Tell& tell) {
    const auto table = KTabReader::OpenString(text, file);
    const auto lack = [&](std::string_view name, std::string_view folder) { return defined_.lackOf(name, folder); };
    // Only looks in the list, without the hint that lackOf makes: placeMeant asks this for places
    // where a name may well be missing.
    const auto isThere = [&](std::string_view name, std::string_view folder) {
      return defined_.in(std::string(folder)).contains(std::string(name));
    };
    for (int row = 3; table && row <= table->Row(); ++row)
      for (auto& fault : faultsOfEventTexts(*table, row, lack, isThere)) tell(row, fault);
  }

  // Tells of lines from the given one on that have no tab, but a blank between words: "Wolf 3 5"
  // is told of, "Wolf" alone or an empty line isn't. Blanks at the ends are trimmed first, as they
  // part nothing.
  static void tellOfBlanks(const std::string& file, const std::string& text, int from) {
    int number = 0;
    const auto isRemark = [](std::string_view line) { return line.starts_with('#') || line.starts_with("//"); };
    for (std::string_view line : splitText(text, "\n"))
      if (++number >= from && line.find('\t') == line.npos && trimmed(line).find(' ') != line.npos && !isRemark(line))
        ModFiles::reportBadFile(file, formatText("{0}:{1}: columns are parted by tabs, not by blanks", file, number));
  }

  // A remark: some put a script aside by such a name.
  static void tellOfEnd(const std::string& file) {
    ModFaults::remark(file, file + ": the game runs scripts from files that end in .lua");
  }

  // The order matters: the later members are handed references to the earlier ones, which are so
  // made first and destroyed last. For the same reason a copy of this object would have a
  // DefinitionCheck that still refers to the members of the first.
  DefinedNames defined_;
  NamedFiles files_;
  NamesInScripts scripts_{defined_, files_};
  DefinitionCheck definitions_{defined_, files_, scripts_};
};

}  // namespace

// Tells only of the first line with such letters, as the rest of the file will mostly have them,
// too. Going by lines misses nothing: in UTF-8 a line break is never part of another letter.
void checkLetters(const std::string& file, std::string_view text) {
  if (isUtf8(text)) return;
  int number = 0;
  for (std::string_view line : splitText(text, "\n")) {
    ++number;
    if (!isUtf8(line)) return ModFiles::reportBadFile(file, formatText("{0}:{1}: {2}", file, number, OtherLetters));
  }
}

// "scripts" or "Setting" are read by nobody.
static void checkFoldersOf(const ModData& mod) {
  for (auto& entry : entriesIn(mod.Path.str())) {
    const std::string path = entry.path().string(), name = entry.path().filename().string();
    // Six letters are enough to know what was meant: "scripts" and "Script" both begin with
    // "script", "Setting" with "settin". The exact name passes.
    for (std::string_view known : {"Scripts", "Settings", "Language", "Resources"})
      if (name != known && lowerCase(name).starts_with(lowerCase(known.substr(0, 6))))
        ModFiles::reportBadFile(path, formatText("{0}: the game looks for a folder {1}", path, known));
  }
}

// A translation that no player can choose. Another mod may bring its language later: it is no fault.
static void checkLanguagesOf(const ModData& mod) {
  // Asks AllMods, while checkNamesOfMods goes by Mods and modsAtWork.
  const auto isBrought = [](const Str& name) {
    for (auto& [key, other] : ModsMgr::Instance->AllMods)
      if (languageOf(*other, name)) return true;
    return false;
  };
  for (auto& entry : entriesIn(mod.Path.str() + "/Language")) {
    const std::string path = entry.path().string(), name = entry.path().filename().string();
    // Loose files are passed over, and cn needs no folder in Settings/Language.
    if (!isFolder(path) || name == "cn" || isFolder(GFileUtil::FindFile("Settings/Language/" + name))) continue;
    if (!isBrought(name))
      ModFaults::remark(path, formatText("{0}: no language is called {1}; for English it must be {2}, for Chinese cn",
                                         path, name, TFMgr::DefaultLanguage));
  }
}

// Of two mods with a file at the same path the later one's counts. Who means that has the other among the mods that his
// needs.
static void checkSamePaths() {
  // By the path below the folder of a mod, such as "Resources/a.png": the last mod so far that has
  // this file.
  std::map<std::string, ModData*> owners;
  for (auto& mod : modsAtWork()) {
    if (mod->ofOtherWorld()) continue;
    const std::string folder = mod->Path.str() + "/";
    std::vector<std::string> files = filesBelow(folder + "Resources");
    std::erase_if(files, [](auto& file) { return !isPictureOrSound(file); });
    // These packages lie in the mod's folder itself, not in Resources: "Shop,Map" asks for
    // Shop_fui.bytes and Map_fui.bytes, and only those that are there can replace others.
    for (auto package : splitText(mod->UIPackage, ","))
      if (auto file = folder + std::string(package) + "_fui.bytes"; isThere(file)) files.push_back(file);
    for (auto& file : files) {
      // Puts this mod in and takes out the one before. If A, B and C have the same file, B is told
      // of A, and C of B. A package that a mod lists twice meets the mod itself, and is no fault.
      const ModData* other = std::exchange(owners[file.substr(folder.size())], mod.get());
      if (!other || other == mod || mod->needs(other->Name)) continue;
      ModFaults::tellOf(mod->Name,
                        formatText("{0}: the mod {1} has this file, too, and this one replaces it", file, other->Name));
    }
  }
}

void checkNamesOfMods() {
  if (ModsMgr::Instance->Mods.empty()) return;  // the way through all settings would find nothing
  for (auto& mod : modsAtWork()) {
    checkFoldersOf(*mod);
    checkLanguagesOf(*mod);
  }
  checkSamePaths();
  // One object for all files: its DefinitionCheck keeps the classes, movements and places it has
  // gathered from one file to the next.
  NamesOfMods names;
  const auto checkAll = [&](std::string_view folder, std::string_view extension, auto check) {
    const auto use = [&](const std::string& file, const Str& mod) {
      // GetFiles may also hand over files whose mod isn't in Mods; these are passed over.
      if (!ModsMgr::Instance->Mods.ContainsKey(mod)) return;
      // Around each file alone, so that one whose check throws is told of and the others still get
      // their turn.
      try {
        Allowance::use(mod.str(), [&] { (names.*check)(file); });
      } catch (const std::exception& e) { ModFiles::reportBadFile(file, e.what()); }
    };
    ModFiles::GetFiles(folder, use, extension);
  };
  // Translations of definitions are XML as well, and take the same way.
  for (auto folder : {"Settings", "Language"}) checkAll(folder, ".xml", &NamesOfMods::checkDefinitions);
  checkAll("Settings", ".txt", &NamesOfMods::checkTable);
  checkAll("Language", ".txt", &NamesOfMods::checkDictionary);
  checkAll("Scripts", ".lua", &NamesOfMods::checkScript);
  checkAll("Scripts", ".txt", &NamesOfMods::checkNote);
}

}  // namespace Tolvaran
