/*
 * Finds the files that the game, its mods and the player have for a path, reads them and hands
 * them on as texts or tables. Loading goes through ModFiles::eachFile: eachText makes texts of its
 * files, loadTables makes tables of those texts, and the public loaders choose the places. The
 * Open functions return a single table or text instead, and look for a translation below
 * "Language/" before they fall back on the untranslated file. Errors in files of mods are noted
 * against the file rather than thrown, so callers see only null, an empty result or false.
 */
#include "mods/mods_mgr.h"

#include <filesystem>
#include <ranges>

#include "assets/tf_mgr.h"
#include "core/files/file_util.h"
#include "core/files/listing.h"
#include "core/files/script_reach.h"
#include "core/files/there.h"
#include "core/script/allowance.h"
#include "core/state/raised.h"
#include "core/text/text_encoding.h"
#include "core/text/unicode.h"
#include "core/xml/xml_faults.h"
#include "defs/def_base.h"
#include "defs/xml_text.h"
#include "game/g_env.h"
#include "game/game_ult.h"
#include "mods/made_by_player.h"
#include "mods/mod_faults.h"
#include "mods/mod_files.h"
#include "mods/script_texts.h"
#include "mods/translations.h"

namespace Tolvaran {

Ref<ModsMgr> ModsMgr::Instance = new ModsMgr;

void ModFiles::reportBadFile(const std::string& file, const std::string& error) {
  KLog::Err("Load Def Error:{0}\n{1}", file, error);
  ModFaults::note(file, error);
}
void ModsMgr::reportBadFile(const std::string& file, const std::string& error) { ModFiles::reportBadFile(file, error); }

// True if `use` returned true for at least one file. Places and their files are read one after
// another, so where a later definition counts, the order here decides which one wins.
bool ModFiles::eachFile(const Places& places, std::string_view extension, const Filter& filter,
                        const std::function<bool(const std::string&, const Str&)>& use) {
  bool any = false;
  // Filled at the first question and kept for the rest of this call, so the scripts are searched
  // once at most, and not at all if nobody asks.
  std::optional<std::unordered_set<std::string>> parameters;
  const std::function isParameter = [&](std::string_view name) {
    if (!parameters) parameters = valuesInScripts(":GetParam");
    return parameters->contains(std::string(name));
  };
  for (const PathData& place : places) {
    auto files = filesBelow(place.path, {extension});
    const Str flag = place.flag();
    const bool isOfGame = ModFiles::isOfGame(place);
    // Holds while this place is read. eachText asks the same flag further down the call, to leave
    // out copies.
    const Raised whose(MadeByPlayer::reads, MadeByPlayer::holds(place.path));
    // Deeper files come first: Defs/old/a.xml has two slashes and is read before Defs/a.xml with
    // one, so the upper one counts. Files of the same depth keep their order.
    if (MadeByPlayer::reads) MadeByPlayer::dropOthers(files);
    // Of two definitions with one name the later counts, and whoever makes a mod keeps old ones in a folder.
    else if (!isOfGame && (extension == ".xml" || extension == ".json"))
      std::ranges::stable_sort(files, std::greater(), [](auto& file) { return std::ranges::count(file, '/'); });
    if (filter) filter(files);
    for (const std::string& file : files) {
      // Before each reading, so that a file that has been mended loses its old faults.
      ModFaults::forget(file);
      const auto tell = [&](auto& fault) { reportBadFile(file, ModFaults::placeOf(fault, file) + fault); };
      const XmlFaults faults(tell, isOfGame ? nullptr : isParameter);
      // No short circuit: `use` runs for each file, also after an earlier one has returned true.
      const auto read = [&] { any |= use(file, flag); };
      // The game's own files are read outside the try and without an allowance: what they throw
      // reaches the caller and ends the whole walk.
      if (isOfGame) {
        read();
        continue;
      }
      // Whatever is wrong in a mod ends only the file that has it.
      try {
        Allowance::use(place.mod.empty() ? place.path : place.mod.str(), read);
      } catch (const Allowance::TooCostly& e) {
        // Unlike other errors, this one also ends the remaining files of the place. The next place
        // is still read.
        reportBadFile(file, e.what());
        break;
      } catch (const std::exception& e) { reportBadFile(file, e.what()); }
    }
  }
  return any;
}

// Hands over paths without reading them. Nothing is caught here, so an exception from `cb` ends
// the walk.
void ModFiles::GetFiles(std::string_view localpath, const std::function<void(const std::string&, const Str&)>& cb,
                        std::string_view extension) {
  for (const PathData& place : ModsMgr::Instance->GetPath(localpath, true)) {
    auto files = filesBelow(place.path, {extension});
    if (MadeByPlayer::holds(place.path)) MadeByPlayer::dropOthers(files);
    for (const std::string& file : files) cb(file, place.mod);
  }
}

// Editors and spreadsheets on Windows also write UTF-16 and GBK.
std::string ModFiles::asUtf8(std::string_view bytes) {
  // The encoding is guessed from the bytes. If what comes out still isn't valid UTF-8, it is
  // converted once more.
  std::string text = GFileUtil::decode(bytes, GFileUtil::GetFileEncoding(bytes));
  return isUtf8(text) ? text : KEncodingConverter::ConvertUTF8(text);
}

// `needed` matters only where ReadTXT returns nothing: that is then reported. An empty file gives
// no text and no report, while exceptions are reported either way.
std::optional<std::string> ModFiles::read(const std::string& file, bool needed) {
  try {
    auto text = GFileUtil::ReadTXT(file, true);
    if (text && !text->empty()) return asUtf8(*text);
    if (!text && needed) reportBadFile(file, "there is no text");
  } catch (const std::exception& e) { reportBadFile(file, e.what()); }
  return {};
}

bool ModsMgr::eachText(const Places& places, std::string_view extension, const TextCallback& cb) {
  return ModFiles::eachFile(places, extension, {}, [&](const std::string& file, const Str& flag) {
    auto text = ModFiles::read(file, extension == ".xml");
    if (text) cb(MadeByPlayer::reads ? MadeByPlayer::withoutCopies(file, *text) : *text, flag, file);
    return text.has_value();
  });
}

bool ModsMgr::loadTables(const Places& places, const TableCallback& cb) {
  // Counted here, as the result of eachText would also be true for a text that is no table.
  bool any = false;
  eachText(places, ".txt", [&](const std::string& text, const Str& flag, const std::string& file) {
    auto table = KTabReader::OpenString(text, file);
    if (!table) return;
    any = true;
    cb(std::make_shared<const KTabObject>(std::move(*table)), flag, file);
  });
  return any;
}

bool ModsMgr::LoadTable(std::string_view localpath, const TableCallback& cb) {
  return loadTables(GetPath(localpath, true), cb);
}

bool ModsMgr::LoadTxts(std::string_view localpath, const std::function<void(const std::string&, const Str&)>& cb,
                       std::string_view extension) {
  return eachText(GetPath(localpath, true), extension,
                  [&](const std::string& text, const Str& flag, const std::string&) { cb(text, flag); });
}

// While this is false, the language functions find nothing, and callers end up with the
// untranslated files.
bool ModFiles::translates() { return GEnv::ForceLoadTranslate || !TFMgr::Instance->get_IsSimpleChinese(); }

std::string ModFiles::languagePath(std::string_view localpath) {
  return "Language/" + TFMgr::Instance->lan.str() + "/" + std::string(localpath);
}

Str ModFiles::GetLanguageFile(std::string_view localpath) {
  return translates() ? Str("Settings/" + languagePath(localpath)) : Str();
}

ModsMgr::Places ModFiles::languagePlaces(std::string_view localpath) {
  return translates() ? ModsMgr::Instance->GetAllExistPath(languagePath(localpath)) : Places();
}
ModsMgr::Places ModsMgr::languagePlaces(std::string_view localpath) { return ModFiles::languagePlaces(localpath); }

std::string ModsMgr::languagePath(std::string_view localpath) { return ModFiles::languagePath(localpath); }

bool ModsMgr::LoadTableLanguage(std::string_view localpath, const TableCallback& cb) {
  bool any = false;
  loadTables(languagePlaces(localpath), [&](auto table, const Str& flag, const std::string& file) {
    // A mod that is switched off may still translate, as long as its table changes nothing but
    // words. A table passed over doesn't count for the result.
    if (isOfModThatIsOff(flag) && !changesOnlyWords(*table)) return;
    any = true;
    cb(table, flag, file);
  });
  return any;
}

bool ModsMgr::LoadTableLanguageOveride(std::string_view localpath, const TableCallback& cb) {
  // A single translated table that was used is enough to leave out all the untranslated ones.
  return LoadTableLanguage(localpath, cb) || LoadTable(localpath, cb);
}

bool ModsMgr::DoXmlDefsLanguage(std::string_view localpath, const FindDef& find) {
  return LoadXmlDefsLanguage<XmlTexts>(localpath, [&](XmlTexts* file, const Str& flag) {
    translate(file, flag, [&](const XmlText& text) { return text.Name.isNull() ? nullptr : find(text.Name); });
  });
}

// Null for a null path and for a file that fails, which is reported here, so callers need only
// test the result.
static std::shared_ptr<const KTabObject> openTable(const Str& file) {
  std::optional<KTabObject> table;
  try {
    if (!file.isNull())
      Allowance::use(file.str(), [&] { table = KTabReader::Open(readableForMods(file.str()), true); });
  } catch (const std::exception& e) { ModFiles::reportBadFile(file.str(), e.what()); }
  return table ? std::make_shared<const KTabObject>(std::move(*table)) : nullptr;
}

// Lists, such as those of names, have a single column, and no titles.
static bool canReplace(const KTabObject& ofGame, const KTabObject& own) {
  // With a single column there are no titles to compare, so one row is enough. Otherwise one
  // common title will do: against ID and Name, a table with Name and Note passes, one with Note
  // alone doesn't.
  if (ofGame.ColumnCount() < 2) return own.Row() > 0;
  for (int column = 1; column <= own.ColumnCount(); ++column)
    if (ofGame.GetColumnNumber(*own.GetColumnName(column))) return true;
  return false;
}

// The player's table stands in place of the game's, unless there is nothing in it that the game could use.
std::shared_ptr<const KTabObject> ModFiles::tableOfPlayerOrGame(std::string_view file) {
  std::shared_ptr<const KTabObject> table;
  for (auto& place : placesOfGameAndPlayer(file)) {
    auto next = openTable(place.path);
    // The first table that opens is taken as it is. Each later one is measured against the one
    // held so far.
    if (!table || (next && canReplace(*table, *next)))
      table = next;
    else
      reportBadFile(place.path, place.path + ":1: nothing in it is of use; the game's own table counts");
  }
  return table;
}

// A language that a mod brings has its tables there, too.
static bool isOfOtherMod(const ModsMgr::PathData& place) {
  // Without a current language, each place that belongs to a mod counts as another's.
  const LanguageDef* language = TFMgr::Instance->CurDef;
  return !place.mod.empty() && (!language || place.flag() != language->FromMod);
}

std::shared_ptr<const KTabObject> ModFiles::OpenTableLanguage(std::string_view file, bool withoutMods) {
  if (!translates()) return nullptr;
  const Places places = ModsMgr::Instance->GetPath(languagePath(file), false);
  // From the last place down to the second: of three places, 2 and then 1 are tried, never 0. With
  // one place or none, the loop doesn't run.
  for (size_t i = places.size(); i-- > 1;) {
    if (!isFile(places[i].path) || (withoutMods && isOfOtherMod(places[i]))) continue;
    auto table = openTable(places[i].path);
    // A table that can't be opened ends the search with null. Only one that belongs to a
    // switched-off mod and changes more than words lets an earlier place have its turn.
    if (!table || !isOfModThatIsOff(places[i].flag()) || changesOnlyWords(*table)) return table;
  }
  return nullptr;
}

std::shared_ptr<const KTabObject> ModFiles::tableWithoutMods(std::string_view file) {
  auto table = OpenTableLanguage(file, /*withoutMods=*/true);
  return table ? table : tableOfPlayerOrGame(file);
}

std::shared_ptr<const KTabObject> ModsMgr::OpenTableLanguageOveride(std::string_view file) {
  if (auto table = ModFiles::OpenTableLanguage(file)) return table;
  const Str ofPack = ModFiles::GetFileInDlc(file);
  // Once GetFileInDlc names a file, that one decides: if it fails to open, the result is null and
  // not the game's table.
  return ofPack.isNull() ? ModFiles::tableOfPlayerOrGame(file) : openTable(ofPack);
}

std::shared_ptr<const KTabObject> ModsMgr::OpenTable(std::string_view file) {
  return openTable(GetFilePathExiset(file));
}

static Str textOfGame(std::string_view file) {
  const auto text = GFileUtil::ReadTXT(file);
  return text ? Str(*text) : Str();
}

Str ModsMgr::OpenTextLanguageOveride(std::string_view file) {
  if (ModFiles::translates()) {
    const Str translated = GetFileExist(languagePath(file));
    // Not needed, so a translation without text gives way to the game's text with no report.
    const auto text = translated.isNull() ? std::nullopt : ModFiles::read(translated.str(), false);
    if (text) return *text;
  }
  return textOfGame(file);
}

Str ModFiles::textWithoutMods(std::string_view file) {
  const Places places = translates() ? ModsMgr::Instance->GetPath(languagePath(file), false) : Places();
  // The last place comes first, as in OpenTableLanguage, but here the first place is tried, too. A
  // translation that is empty or can't be read passes the turn to the place before it.
  for (auto& place : std::views::reverse(places))
    if (!isOfOtherMod(place) && isFile(place.path) && isOpenToMods(place.path))
      if (const auto text = read(place.path, false)) return *text;
  return textOfGame(file);
}

}  // namespace Tolvaran

#include "mods/mods_mgr.inc"
