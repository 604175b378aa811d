#pragma once
// Texts that a player sees are written in Chinese and shown in the player's language: TFMgr::Get("获得").
// Translations stand in Language/NAME/CodeDictionary.txt and MapStoryDictionary.txt and in the files of the folders
// CodeDictionary and MapStoryDictionary beside them, in the game's settings and in mods.

namespace Tolvaran {

class LanguageDef : public Object {
  GAME_CLASS(LanguageDef)
 public:
  // A word of Chinese stories that becomes different ones for women and men.
  class LabelData : public Object {
    GAME_CLASS(LabelData)
   public:
    XML("@Label") Str Label;
    XML("@SecondPersonF") Str SecondPersonF;
    XML("@SecondPersonM") Str SecondPersonM;
    XML("@ThirdPersonF") Str ThirdPersonF;
    XML("@ThirdPersonM") Str ThirdPersonM;
  };

  XML("@Name") Str Name;  // also of its folder
  Str Icon;
  int UIMode = 1;                   // 1: layouts for longer words
  bool SpaceConnect = false;        // blanks between words
  bool FamilyPostposition = false;  // the family name comes last
  Str FromMod;
  Str DisplayName;
  List<Ref<LabelData>> Labels;
  Str Desc;
};

class LanguageDefs : public Object {
  GAME_CLASS(LanguageDefs)
 public:
  static constexpr const char* XmlRoot = "Languages";
  XML("List") XML_ITEM("Language") List<Ref<LanguageDef>> Defs;
};

class TFMgr : public Object {
  GAME_CLASS(TFMgr)
 public:
  static constexpr const char* DefaultLanguage = "OfficialEnglish";
  static Ref<TFMgr> Instance;

  // The text itself when it has no translation.
  static Str Get(const Str& text) { return Instance->KV.get(text, text); }
  static Str Get(const Str& text, const List<Value>& arguments);
  static Str LuaGet(const Str& text) { return Get(text); }
  Str GetValue(const Str& text, bool /*lua*/ = false) const { return KV.get(text, text); }

  // Start-up: the chosen language with its texts. The language of a running game never changes.
  void Init();
  void Reset() { init = false; }
  void InitLanguageFile();  // the game's own language, unless one has been chosen
  void InitLanguages();     // which there are
  void ReadModLanguage();   // what mods translate beside the language's own dictionaries
  void PerInit();           // the language's own dictionaries, which win
  HIDDEN void readTexts();  // all of them, anew
  void AddKv(const Str& key, const Str& value);
  HIDDEN void forgetScripts();  // their texts end with their game
  // Counts from the next start on.
  void SetLanguage(const Str& language, bool keepCurrent = true);

  Str get_Language() const { return lan; }
  bool get_IsSimpleChinese() const { return lan == "cn"; }
  bool get_NotSimpleChinese() const { return !get_IsSimpleChinese(); }
  Str get_TargetLanguage() const { return _TargetLanguage.empty() ? lan : _TargetLanguage; }

  static bool get_ForceLoadTranslate();
  // The files of the game's own Chinese texts, and the names under which the language in use has its own
  static Str get_CnDicPath();
  static Str get_CnMapDicPath();
  static Str get_CnUIFilePath();
  static Str get_ResourceDicFile() { return ownText("CodeDictionary"); }
  static Str get_ResourceMapDicFile() { return ownText("MapStoryDictionary"); }
  static Str get_ResourceUIFile() { return ownText("UIText"); }

  bool get_SpaceConnect() const { return CurDef && CurDef->SpaceConnect; }
  bool get_FamilyPostposition() const { return CurDef && CurDef->FamilyPostposition; }
  Str get_SpaceConnectStr() const { return get_SpaceConnect() ? " " : ""; }  // between words
  Str GetNpcFullName(const Str& familyName, const Str& givenName) const;
  Str SentenceFirstCapitalize(const Str& text) const;

  Str lan = "cn";
  Str dicPath, mapdicPath;  // the language's own dictionaries
  Str UIFilePath;
  int UIMode = 0;  // 1: layouts for longer words
  Dict<Str, Str> KV = Dict<Str, Str>::make();
  Ref<LanguageDef> CurDef;
  Dict<Str, Ref<LanguageDef>> LagDefs = Dict<Str, Ref<LanguageDef>>::make();
  Str _TargetLanguage;

 private:
  void readSetting(const std::string& setting);
  std::string settingOf(const Str& language) const;
  void readDictionaries(bool own);
  void readPlace(const std::string& path);
  void readFile(const std::string& file);
  static Str ownFolder(const Str& language);
  static Str ownText(const char* name) {
    return (Instance->get_IsSimpleChinese() ? "cn/" : "OfficialEnglish/") + Str(name);
  }

  void keepFromScripts();

  bool init = false;
  Dict<Str, Str> beforeScripts_;  // null until they change something
};

}  // namespace Tolvaran
