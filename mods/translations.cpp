#include "mods/translations.h"

#include <algorithm>
#include <filesystem>
#include <unordered_map>

#include "assets/tf_mgr.h"
#include "core/files/file_util.h"
#include "core/files/listing.h"
#include "core/files/there.h"
#include "core/script/allowance.h"
#include "core/tables/members.h"
#include "core/text/format.h"
#include "core/text/nearest.h"
#include "core/text/string_util.h"
#include "core/xml/xml_element.h"
#include "core/xml/xml_faults.h"
#include "defs/def_base.h"
#include "defs/xml_text.h"
#include "engine/app/preferences.h"
#include "game/game_ult.h"
#include "mods/made_by_player.h"
#include "mods/mod_files.h"
#include "mods/own_folder.h"

namespace Tolvaran {

namespace fs = std::filesystem;

Ref<LanguageDef> languageOf(const ModData& mod, const Str& name) {
  if (MadeByPlayer::holds(mod.Path.sv())) return nullptr;       // no words are read there
  if (!OwnFolder::whyNoFileName(name).empty()) return nullptr;  // it would lead out of the folder that is checked
  if (name == "cn" || isFolder(GFileUtil::FindFile("Settings/Language/" + name.str()))) return nullptr;
  const std::string file = mod.Path.str() + "/Language/Config.xml";
  try {
    const auto text = isFile(file) ? GFileUtil::ReadTXT(file, true) : std::nullopt;
    Ref<LanguageDefs> all;
    if (text) Allowance::use(file, [&] { all = fromXml<LanguageDefs>(*text, file); });
    for (auto& language : all ? all->Defs : List<Ref<LanguageDef>>())
      if (language->Name == name) return language;
  } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
  return nullptr;
}

static std::string settingOfChoice(const Str& language) { return "SystemLanguageMod " + language.str(); }

void LanguageChoice::note(const Str& language, const ModData& mod) {
  Engine::Preferences::set(settingOfChoice(language), mod.get_Modhash());
}
bool LanguageChoice::isKnown(const Str& language) { return Engine::Preferences::has(settingOfChoice(language)); }
const ModData* LanguageChoice::modOf(const Str& language) {
  return ModsMgr::Instance->GetModForID(Engine::Preferences::getInt(settingOfChoice(language)));
}

bool isOfModThatIsOff(const Str& flag) {
  if (flag.isNull()) return false;
  for (auto& [name, mod] : ModsMgr::Instance->Mods)
    if (mod->get_IsActive() && ModsMgr::PathData{{}, mod->Name, mod->Version}.flag() == flag) return false;
  return true;
}

// In a mod. Nobody else tells of them.
static void dropUnknown(const DefBase& def, XmlText& texts) {
  const XmlFaults* faults = XmlFaults::now();
  if (!faults || !faults->isParameter) return;
  const Class& type = *def.getClass();
  texts.Params.RemoveAll([&](auto& element) {
    const std::string_view name = element->Name.sv().substr(0, element->Name.sv().find('.'));
    if (name == "IVNUMBER" || type.find(name)) return false;
    std::vector<std::string_view> known;
    for (auto* members : {&type.fields, &type.properties})
      for (auto& member : *members) known.push_back(member.name);
    faults->tell(formatText("{0}: {1} has no {2}{3}", texts.Name, type.shortName(), name, didYouMean(name, known)));
    return true;
  });
}

namespace {

struct Change {
  Ref<DefBase> def, former;
};
std::unordered_map<const DefBase*, Change> changes;

Str textIn(DefBase* def, const Str& path) {
  try {
    return textByPath(def, path);
  } catch (const std::exception&) { return {}; }  // it has no such record
}

// Many texts of a definition name others, such as the effect of a meal. What is there to be read is in Chinese until it
// is translated.
void dropAllButWords(DefBase* def, XmlText* texts) {
  texts->Params.RemoveAll([&](auto& element) {
    try {
      return !GameUlt::IsChinese(textByPath(def, element->Name));
    } catch (const std::exception&) { return false; }  // it is told when the texts are filled in
  });
}

void fillText(DefBase* def, XmlText* texts, const Str& flag, bool onlyWords) {
  if (def->CanFillLanText(flag)) {
    if (onlyWords) dropAllButWords(def, texts);
    return GameUlt::FillText(def, texts);
  }
  const auto change = changes.find(def);
  if (change == changes.end()) return;
  DefBase* former = change->second.former;
  std::vector<Str> shared;
  for (auto& element : texts->Params)
    if (const Str text = textIn(def, element->Name); !text.empty() && text == textIn(former, element->Name))
      shared.push_back(element->Name);
  fillText(former, texts, flag, onlyWords);
  for (auto& path : shared)
    if (const Str text = textIn(former, path); text != textIn(def, path)) setTextByPath(def, path, text);
}

}  // namespace

void KeptTexts::follow(DefBase* def, DefBase* former) { changes[def] = {def, former}; }
void KeptTexts::forget() { changes.clear(); }

void translate(XmlTexts* file, const Str& flag, const std::function<DefBase*(const XmlText&)>& find) {
  const bool onlyWords = isOfModThatIsOff(flag);
  for (auto& texts : file->texts) {
    DefBase* def = find(*texts);
    if (!def) continue;
    if (def->CanFillLanText(flag)) dropUnknown(*def, *texts);
    fillText(def, texts, flag, onlyWords);
  }
}

namespace {

// "12", "-0.5", "3,1", "12|0|1" or "true", as tables are read: with any blanks around it
bool isNumeric(std::string_view cell) {
  bool any = false;
  for (std::string_view part : splitText(cell, ",|;: ")) {
    if (trimmed(part).empty()) continue;
    if (!parseReal(part) && !parseBool(trimmed(part))) return false;
    any = true;
  }
  return any;
}

// What is there to be read is in Chinese, or such as "……".
bool isWords(std::string_view cell) {
  return std::ranges::any_of(cell, [](unsigned char c) { return c >= 0x80; });
}

// Calls use(place, cell) for each cell beside the column that tells the rows apart.
template <class F>
void forEachCell(const KTabObject& table, int keys, F use) {
  for (int row = 2; row <= table.Row(); ++row) {
    const std::string* cell = table.cell(row, keys);
    std::string key = cell ? *cell : std::string();
    if (key == table.GetColumnName(keys)) continue;  // it explains the titles
    if (auto number = parseInteger(key)) key = std::to_string(*number);
    for (int column = 1; column <= table.ColumnCount(); ++column)
      if (column != keys && (cell = table.cell(row, column)))
        use(key + "\t" + table.GetColumnName(column).value_or(""), *cell);
  }
}

// The folder of the game's own files that "…/Language/LANGUAGE/FOLDER/FILE" translates
std::string translatedFolder(const std::string& file) {
  const std::string language = ModFiles::languagePath("");
  const size_t at = file.rfind(language);
  if (at == file.npos) return {};
  return GFileUtil::FindFile(fs::path(file.substr(at + language.size())).parent_path().string());
}

}  // namespace

bool changesOnlyWords(const KTabObject& table) {
  using Cells = std::unordered_map<std::string, int>;  // how often each stands there: a row more can bring a raid more
  std::unordered_map<std::string, Cells> own;
  int keys = 0;
  for (auto& file : filesBelow(translatedFolder(table.Source), {".txt"}))
    if (auto read = KTabReader::Open(file, true)) {
      forEachCell(*read, 1, [&](const std::string& place, const std::string& cell) { ++own[place][cell]; });
      if (!keys) keys = table.GetColumnNumber(read->GetColumnName(1).value_or(""));
    }
  bool all = true;
  forEachCell(table, std::max(keys, 1), [&](const std::string& place, const std::string& cell) {
    if (cell.empty() || !all) return;
    const auto known = own.find(place);
    if (known == own.end())
      all = !isNumeric(cell);  // of another mod, or of an older game
    else if (std::ranges::none_of(known->second, isWords, &Cells::value_type::first))
      all = known->second[cell]-- > 0;
  });
  if (!all) KLog::Warn("{0} changes more than words, which counts only when its mod is switched on", table.Source);
  return all;
}

}  // namespace Tolvaran
