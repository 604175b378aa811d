#include "assets/tf_mgr.h"

#include <filesystem>
#include <unordered_map>

#include "assets/own_text.h"
#include "core/files/file_util.h"
#include "core/files/listing.h"
#include "core/files/script_reach.h"
#include "core/files/there.h"
#include "core/log/log.h"
#include "core/script/allowance.h"
#include "core/state/raised.h"
#include "core/text/escapes.h"
#include "core/text/strict_format.h"
#include "core/text/string_util.h"
#include "engine/app/preferences.h"
#include "game/define/game_define.h"
#include "game/g_env.h"
#include "game/stage/stage.h"
#include "mods/mod_files.h"
#include "mods/mod_flag.h"
#include "mods/translations.h"

namespace Tolvaran {

using Engine::Preferences;
namespace fs = std::filesystem;

static constexpr const char* SettingKey = "SystemLanguage";

Ref<TFMgr> TFMgr::Instance = new TFMgr;

static Str filled(const Str& text, const List<Value>& arguments) {
  std::vector<Arg> args;
  for (auto& argument : arguments) args.emplace_back(argument);
  return formatArgs(text, args);
}

Str TFMgr::Get(const Str& text, const List<Value>& arguments) { return filled(Get(text), arguments); }

// The words of the language's own dictionaries, and whether such a one is being read
static Dict<Str, Str> ownWords = Dict<Str, Str>::make();
static bool readsOwn = false;

// With these the names of some saves end.
static bool endsFileNames(const Str& text) { return text == "_结局" || text == "_卡住时的存档"; }

static bool canEndFileName(std::string_view text) {
  constexpr size_t Longest = 100;
  return !text.empty() && text.size() <= Longest && text.find_first_of("/\\") == text.npos;
}

static bool has(const Str& text, const char* word) { return text.sv().find(word) != std::string_view::npos; }
static bool isQuestion(const Str& text) { return has(text, "？") || text == "是否确定退出游戏" || has(text, "丢失"); }

static void noteOwn(const Str& text, const Str& translation) {
  if (readsOwn && !ScriptActs::now() && (!endsFileNames(text) || canEndFileName(translation.sv())))
    ownWords[text] = translation;
}

// Each of the game's own texts has its English, whatever the language in use.
static const std::unordered_map<std::string, Str>& englishOfGame() {
  static auto& texts = *new std::unordered_map<std::string, Str>;
  if (texts.empty()) {
    const GameActs reads;
    for (auto& file : filesBelow(GFileUtil::FindFile("Settings/Language/OfficialEnglish/CodeDictionary"), {".txt"}))
      if (auto table = KTabReader::Open(file, true))
        for (int row = 2; row <= table->Row(); ++row)
          texts[unescaped(table->GetValue(row, "Key", Str()).str())] =
              unescaped(table->GetValue(row, "Value", Str()).str());
  }
  return texts;
}

bool isInModsLanguage() {
  const LanguageDef* language = TFMgr::Instance->CurDef;
  return language && !language->FromMod.empty();
}

Str ownText(const Str& question, const List<Value>& arguments) {
  const auto fill = [&](const Str& text) { return arguments.empty() ? text : filled(text, arguments); };
  if (!isInModsLanguage()) return fill(ownWords.get(question, question));
  const auto english = englishOfGame().find(question.str());
  const Str own = fill(english == englishOfGame().end() ? question : english->second), theirs = TFMgr::Get(question);
  if (!isQuestion(question)) return own;
  // The own words come first: below long ones they would be out of sight. The language's font could make signs of them.
  return "[own]" + own + "[/own]" + (theirs != question ? "\n\n" + fill(theirs) : Str());
}

Str ownCaption(const Str& text) { return "[own]" + ownText(text) + "[/own]"; }

Str withoutScripts(const Str& translated) {
  // Without the signs nothing is called or changed, and without the words nothing goes round in a loop.
  constexpr std::pair<const char*, const char*> LookAlikes[] = {
      {"'", "’"},  {"\"", "”"}, {"(", "（"}, {")", "）"},        {"[", "［"},          {"]", "］"},
      {"{", "｛"}, {"}", "｝"}, {"=", "＝"}, {"while", "While"}, {"repeat", "Repeat"}, {"goto", "Goto"}};
  std::string text = translated.str();
  for (auto [sign, plain] : LookAlikes) text = replaceAll(std::move(text), sign, plain);
  return text;
}

// -- Start-up

void TFMgr::Init() {
  if (init) return;
  init = true;
  InitLanguageFile();
  readSetting(Preferences::getText(SettingKey));
  InitLanguages();
  if (!CurDef->FromMod.empty()) readSetting(settingOf(lan));  // its mod may have moved or changed since it was chosen
  keepFromScripts();
  readTexts();
}

void TFMgr::readTexts() {
  KV.Clear();  // a mod may have dropped a line
  ReadModLanguage();
  PerInit();
  GameDefine::translateTexts();
}

Str TFMgr::ownFolder(const Str& language) { return "Settings/Language/" + language + "/"; }

bool TFMgr::get_ForceLoadTranslate() { return GEnv::ForceLoadTranslate; }
Str TFMgr::get_CnDicPath() { return GFileUtil::FindFile((ownFolder("cn") + "CodeDictionary.txt").sv()); }
Str TFMgr::get_CnMapDicPath() { return GFileUtil::FindFile((ownFolder("cn") + "MapStoryDictionary.txt").sv()); }
Str TFMgr::get_CnUIFilePath() { return GFileUtil::FindFile((ownFolder("cn") + "UIText.xml").sv()); }

void TFMgr::InitLanguageFile() {
  if (!Preferences::getText(SettingKey).empty()) return;
  const Str folder = ownFolder(DefaultLanguage);
  Preferences::set(SettingKey, formatText("{0}\n{1}CodeDictionary.txt\n{1}UIText.xml", DefaultLanguage, folder));
}

// The setting's lines: language, dictionary, texts of the layouts, kind of layouts.
void TFMgr::readSetting(const std::string& setting) {
  auto lines = splitText(setting, "\n");
  auto line = [&](size_t i) {
    return i < lines.size() && lines[i].ends_with('\r') ? lines[i].substr(0, lines[i].size() - 1)
           : i < lines.size()                           ? lines[i]
                                                        : std::string_view();
  };
  lan = line(0);
  dicPath = line(1).empty() ? ownFolder(lan) + "CodeDictionary.txt" : Str(line(1));
  mapdicPath = replaceAll(dicPath.str(), "CodeDictionary", "MapStoryDictionary");
  UIFilePath = line(2).empty() ? ownFolder(lan) + "UIText.xml" : Str(line(2));
  UIMode = get_IsSimpleChinese() ? 0 : toValue<int>(line(3), 1);
}

static void noteModOf(const LanguageDef* language) {
  if (!language || language->FromMod.empty()) return;
  const ModData* mod = ModsMgr::Instance->Mods.get(modNameIn(language->FromMod));
  if (mod && languageOf(*mod, language->Name)) LanguageChoice::note(language->Name, *mod);
}

// The player has chosen it while its mod was on.
static Ref<LanguageDef> languageOfModThatIsOff(const Str& name) {
  for (auto& [key, mod] : ModsMgr::Instance->AllMods) {
    const bool mayBe = !LanguageChoice::isKnown(name) || LanguageChoice::modOf(name) == mod;
    if (!mayBe || mod->get_IsActive() || mod->damaged) continue;
    if (auto language = languageOf(*mod, name)) {
      language->FromMod = ModsMgr::PathData{{}, mod->Name, mod->Version}.flag();
      LanguageChoice::note(name, *mod);
      return language;
    }
  }
  return nullptr;
}

void TFMgr::InitLanguages() {
  LagDefs.Clear();
  ModsMgr::Places places = ModsMgr::Instance->GetPath("Language/Config.xml", false);
  // The player's own languages stand beside those of the game.
  if (auto both = ModFiles::placesOfGameAndPlayer("Settings/Language/Config.xml"); both.size() > 1)
    places.insert(places.begin(), both[0]);
  for (auto& place : places) {
    try {
      Ref<LanguageDefs> languages;
      Allowance::use(place.path, [&] {
        if (const auto text = GFileUtil::ReadTXT(place.path, true))
          languages = fromXml<LanguageDefs>(*text, place.path);
      });
      if (!languages) continue;
      for (auto& language : languages->Defs) {
        // It names a folder, and is a line of the setting.
        const std::string_view name = language->Name.sv();
        if (name.empty() || name.starts_with('.') || name.find_first_of("/\\\r\n") != name.npos)
          throw std::runtime_error(formatText("a language can't be called \"{0}\"", language->Name));
        language->FromMod = place.flag();
        if (language->Name == "cn" && !language->FromMod.empty()) continue;  // it needs no file to be the game's own
        auto& known = LagDefs[language->Name];
        // No mod takes the game's own languages over.
        if (!known || !known->FromMod.empty() || language->FromMod.empty()) known = language;
      }
    } catch (const std::exception& e) { KLog::Err("Load Def Error:{0}\n{1}", place.path, e.what()); }
  }
  if (!LagDefs.get(lan))
    if (auto language = languageOfModThatIsOff(lan)) LagDefs[lan] = language;
  CurDef = LagDefs.get(lan);
  if (CurDef && !LanguageChoice::modOf(lan)) noteModOf(CurDef);  // chosen in an earlier version, or its mod is gone
  if (CurDef) return;
  if (!get_IsSimpleChinese()) {
    Stage::Get().ShowMessage("语言文件丢失\nMissing Language Data\n" + lan);
    if (get_TargetLanguage() == lan) SetLanguage("cn");  // else another one has been chosen meanwhile
  }
  CurDef = make<LanguageDef>();
  CurDef->Name = "cn";
}

void TFMgr::ReadModLanguage() { readDictionaries(false); }
void TFMgr::PerInit() { readDictionaries(true); }

// A language that a mod brings has its own dictionaries in that mod.
void TFMgr::readDictionaries(bool own) {
  const Raised reading(readsOwn, own);
  for (const char* name : {"CodeDictionary.txt", "CodeDictionary", "MapStoryDictionary.txt", "MapStoryDictionary"}) {
    for (auto& place : ModsMgr::Instance->GetPath(formatText("Language/{0}/{1}", lan, name), false))
      if ((place.flag() == CurDef->FromMod) == own) try {
          Allowance::use(place.path, [&] { readPlace(place.path); });
        } catch (const std::exception& e) { ModFiles::reportBadFile(place.path, e.what()); }
  }
}

// A file, or all files of a folder in the order of their names.
void TFMgr::readPlace(const std::string& path) {
  if (isFile(path)) return readFile(path);
  std::vector<std::string> files;
  for (auto& entry : entriesIn(path))
    if (entry.path().extension() == ".txt") files.push_back(entry.path().string());
  std::sort(files.begin(), files.end());
  for (auto& file : files) readFile(file);
}

// Whether a translation can be filled like its text. Otherwise the player would see places such as "{2}" in it.
static bool takesTheSame(std::string_view text, std::string_view translation) {
  if (translation.find_first_of("{}") == translation.npos) return true;
  std::vector<Arg> values;
  for (size_t at = 0; (at = text.find('{', at)) != text.npos; ++at) {
    const auto index = toValue<size_t>(text.substr(at + 1, text.find_first_not_of("0123456789", at + 1) - at - 1), 99);
    while (index < 99 && values.size() <= index) values.emplace_back(1);
  }
  try {
    formatStrictly(translation, values);
    return true;
  } catch (const std::exception&) {
    KLog::Warn("This translation takes other values than its text: {0}", translation);
    return false;
  }
}

void TFMgr::readFile(const std::string& file) {
  auto table = KTabReader::Open(file, true);
  if (!table) return;
  for (int row = 2; row <= table->Row(); ++row) {
    Str key = table->GetValue(row, "Key", Str()), value = table->GetValue(row, "Value", Str());
    if (key.empty() || value.isNull() || (!readsOwn && !takesTheSame(key.sv(), value.sv()))) continue;
    const Str text = unescaped(key.str()), translation = unescaped(value.str());
    AddKv(text, translation);
    noteOwn(text, translation);
  }
}

void TFMgr::keepFromScripts() {
  if (ScriptActs::now() && !beforeScripts_) beforeScripts_ = KV.copy();
}

void TFMgr::AddKv(const Str& key, const Str& value) {
  if (ScriptActs::now() && englishOfGame().contains(key.str()))
    return KLog::Warn("{0} is the game's own text: scripts add words, and change none", key);
  keepFromScripts();
  KV[key] = value;
}

void TFMgr::forgetScripts() {
  if (beforeScripts_) KV = std::exchange(beforeScripts_, {});
}

std::string TFMgr::settingOf(const Str& language) const {
  LanguageDef* def = LagDefs.get(language);
  auto file = [&](const char* name) {
    Str found = def && !def->FromMod.empty()
                    ? ModsMgr::Instance->GetFileExist(formatText("Language/{0}/{1}", language, name))
                    : Str();
    return found.empty() ? ownFolder(language) + name : found;
  };
  return formatText("{0}\n{1}\n{2}\n{3}", language, file("CodeDictionary.txt"), file("UIText.xml"),
                    language == "cn" ? 0
                    : def            ? def->UIMode
                                     : 1);
}

void TFMgr::SetLanguage(const Str& language, bool keepCurrent) {
  Preferences::set(SettingKey, settingOf(language));
  noteModOf(LagDefs.get(language));
  Preferences::save();
  _TargetLanguage = language;
  if (!keepCurrent && language != "cn") lan = language;
}

// -- What the language asks for

Str TFMgr::GetNpcFullName(const Str& familyName, const Str& givenName) const {
  Str blank = familyName.empty() || givenName.empty() ? Str("") : get_SpaceConnectStr();
  return get_FamilyPostposition() ? join({givenName, blank, familyName}) : join({familyName, blank, givenName});
}

Str TFMgr::SentenceFirstCapitalize(const Str& text) const {
  if (!get_SpaceConnect()) return text;
  std::string capital = text.str();
  bool begins = true, afterStop = false, inTag = false;
  for (char& c : capital) {
    inTag = inTag || c == '<';
    if (inTag) {  // a colour before the first word
      inTag = c != '>';
      continue;
    }
    if (begins && c >= 'a' && c <= 'z') c = char(c - 'a' + 'A');
    // A stop without a blank after it stands inside a word, as in a path or a file's name.
    begins = (begins || afterStop) && std::isspace(static_cast<unsigned char>(c));
    afterStop = c == '.';
  }
  return capital;
}

}  // namespace Tolvaran

#include "assets/tf_mgr.inc"
