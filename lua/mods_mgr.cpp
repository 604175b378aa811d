/*
 * Finds texts, tables and translations by relative path and hands them on. The Load functions walk
 * through all files in several places, by way of eachText, and pass each with its place's flag to
 * a callback; the Open functions return a single file. Language variants look below the current
 * language's folder, which simplified Chinese skips, since the untranslated files serve it.
 */
#include "lua/mods_mgr.h"

#include <filesystem>

#include "assets/tf_mgr.h"
#include "core/files/file_util.h"
#include "defs/def_base.h"
#include "defs/xml_text.h"
#include "game/game_ult.h"

namespace Tolvaran {

namespace fs = std::filesystem;

Ref<ModsMgr> ModsMgr::Instance = new ModsMgr;

static std::vector<std::string> filesBelow(const std::string& folder, std::string_view extension) {
  std::vector<std::string> files;
  if (!fs::is_directory(folder)) return files;
  for (auto& entry : fs::recursive_directory_iterator(folder, fs::directory_options::skip_permission_denied)) {
    if (entry.is_regular_file() && entry.path().extension() == extension) files.push_back(entry.path().string());
  }
  // Directories are listed in no fixed order, so sorting gives callbacks the same sequence
  // everywhere. Paths compare by character: a10.txt comes before a2.txt.
  std::sort(files.begin(), files.end());
  return files;
}

void ModsMgr::reportBadFile(const std::string& file, const std::string& error) {
  KLog::Err("Load Def Error:{0}\n{1}", file, error);
}

// True once a text that isn't empty was handed over, whatever the callback made of it. Only
// reading stands in the try: what the callback throws ends the whole walk.
bool ModsMgr::eachText(const Places& places, std::string_view extension, const TextCallback& cb) {
  bool any = false;
  for (const PathData& place : places) {
    for (const std::string& file : filesBelow(place.path, extension)) {
      std::optional<std::string> text;
      try {
        text = GFileUtil::ReadTXT(file, true);
      } catch (const std::exception& e) { reportBadFile(file, e.what()); }
      if (!text || text->empty()) continue;
      any = true;
      cb(*text, place.flag(), file);
    }
  }
  return any;
}

// Stricter than eachText's result, which is ignored here: a text that can't be opened as a table
// doesn't count, so callers can still fall back.
bool ModsMgr::loadTables(const Places& places, const TableCallback& cb) {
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

std::string ModsMgr::languagePath(std::string_view localpath) {
  return "Language/" + TFMgr::Instance->lan.str() + "/" + std::string(localpath);
}

ModsMgr::Places ModsMgr::languagePlaces(std::string_view localpath) {
  if (TFMgr::Instance->get_IsSimpleChinese()) return {};
  return GetAllExistPath(languagePath(localpath));
}

bool ModsMgr::LoadTableLanguage(std::string_view localpath, const TableCallback& cb) {
  return loadTables(languagePlaces(localpath), cb);
}

// All or nothing: if a single translated table opens, no untranslated one is loaded, even where
// there are ten of those.
bool ModsMgr::LoadTableLanguageOveride(std::string_view localpath, const TableCallback& cb) {
  return LoadTableLanguage(localpath, cb) || LoadTable(localpath, cb);
}

// Fills definitions that find already knows; names it returns null for are skipped, and each
// definition may refuse a text by its flag.
bool ModsMgr::DoXmlDefsLanguage(std::string_view localpath, const FindDef& find) {
  return LoadXmlDefsLanguage<XmlTexts>(localpath, [&](XmlTexts* file, const Str& flag) {
    for (auto& text : file->texts) {
      DefBase* def = text->Name.isNull() ? nullptr : find(text->Name);
      if (def && def->CanFillLanText(flag)) GameUlt::FillText(def, text);
    }
  });
}

// Null both for a path that wasn't found and for a file that doesn't open, so callers need just
// one test.
static std::shared_ptr<const KTabObject> openTable(const Str& file) {
  auto table = file.isNull() ? std::nullopt : KTabReader::Open(file, true);
  return table ? std::make_shared<const KTabObject>(std::move(*table)) : nullptr;
}

std::shared_ptr<const KTabObject> ModsMgr::OpenTableLanguageOveride(std::string_view file) {
  if (!TFMgr::Instance->get_IsSimpleChinese()) {
    if (auto table = openTable(GetFilePathExiset(languagePath(file)))) return table;
  }
  return openTable(GFileUtil::FindFile(file));
}

std::shared_ptr<const KTabObject> ModsMgr::OpenTable(std::string_view file) {
  return openTable(GetFilePathExiset(file));
}

Str ModsMgr::OpenTextLanguageOveride(std::string_view file) {
  if (!TFMgr::Instance->get_IsSimpleChinese()) {
    const Str translated = GetFileExist(languagePath(file));
    const auto text = translated.isNull() ? std::nullopt : GFileUtil::ReadTXT(translated, true);
    // An empty translation counts as none, and the original is read instead.
    if (text && !text->empty()) return *text;
  }
  const auto text = GFileUtil::ReadTXT(file);
  return text ? Str(*text) : Str();
}

}  // namespace Tolvaran

#include "lua/mods_mgr.inc"
