/*
 * Puts small files into the folders of the game, a pack, a mod that is on and one that is off, and
 * checks which of them are read, which are refused, and which mod is told of a fault. The fixture
 * Sources swaps ModsMgr::Instance and TFMgr::Instance for fresh objects and puts the former ones
 * back. Tests write with put, ask ModFiles or ModsMgr, and compare the answer with the path that
 * put returned or with the lists of ModFaults. What ModFiles, KnownScripts and ModFaults remember
 * isn't part of the fixture, so tests call forgetWords or forget where files change or a fault
 * would stay.
 */
#include "mods/mod_files.h"

#include <filesystem>
#include <set>

#include "assets/own_text.h"
#include "assets/tf_mgr.h"
#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/files/script_reach.h"
#include "core/script/allowance.h"
#include "core/script/given_names.h"
#include "core/script/lua_env.h"
#include "core/script/sandbox.h"
#include "core/state/puts_back.h"
#include "core/tables/members.h"
#include "defs/command_type_def.h"
#include "defs/table_rows.h"
#include "defs/thing_def.h"
#include "engine/app/preferences.h"
#include "mods/checks/mod_names.h"
#include "mods/known_scripts.h"
#include "mods/mod_faults.h"
#include "mods/names_in_files.h"
#include "mods/script_texts.h"
#include "npc/population/body_def.h"
#include "online/arena/strangers_pack.h"
#include "story/events/event_defs.h"
#include "ui/framework/input_mgr.h"
#include "world/outer/place_def.h"

using namespace Tolvaran;
namespace fs = std::filesystem;

namespace {

// The game, one pack, a mod that is on and one that is off.
class Sources : public testing::Test {
 protected:
  Sources() {
    ModsMgr::Instance = new ModsMgr;
    // Both mods are in AllMods, but only On is in Mods as well. Its flag Enable and its entry in
    // Mods have to agree; tests that switch a mod on or off change both.
    for (auto name : {"Off", "On"}) {
      auto mod = make<ModData>();
      mod->Name = name;
      mod->Path = GFileUtil::LocateFile(std::string("Sources/") + name);
      mod->GameVersion = mod->Version = 1;
      mod->Enable = mod->Name == "On";
      mods().AllMods[mod->get_Modhash()] = mod;
      if (mod->Enable) mods().Mods[name] = mod;
    }
    ModFiles::WgDlcPaths = {GFileUtil::LocateFile("Sources/Pack")};
    TFMgr::Instance->lan = "Elvish";
    // Comes last, as InitLanguages runs in it and is to find the language of a mod that must be
    // registered by then.
    declareLanguage("Elvish");
  }
  // Folders go first, while the paths still belong to this test. The former TFMgr comes back after
  // this body, when the member texts_ is destroyed.
  ~Sources() override {
    for (auto folder : {"Sources", "Probe", "Settings"}) fs::remove_all(GFileUtil::LocateFile(folder));
    ModFiles::WgDlcPaths.clear();
    ModsMgr::Instance = before_;
  }

  static ModsMgr& mods() { return *ModsMgr::Instance; }
  // Little-endian UTF-16 with its byte order mark: "a" becomes FF FE 61 00. A zero is put after
  // each byte, so this is right only for ASCII text.
  static std::string inUtf16(std::string_view text) {
    std::string wide = "\xFF\xFE";
    for (char c : text) wide += {c, '\0'};
    return wide;
  }
  // Returns the full path, which the tests compare with what a lookup finds. Folders that are
  // missing on the way are created.
  static std::string put(const std::string& file, const std::string& text) {
    std::string path = GFileUtil::LocateFile(file);
    fs::create_directories(fs::path(path).parent_path());
    writeFile(path, text);
    return path;
  }
  // The name goes into the JSON as it stands, so it must hold no quotes or backslashes.
  static void putNamed(const std::string& file, const std::string& name) { put(file, R"({"Name":")" + name + "\"}"); }

  // Covers the whole folder of the mod On, as "." is the only place it is given.
  static std::string digest() { return digestOfTexts(GFileUtil::LocateFile("Sources/On"), {"."}); }

  // Of the mod that is off
  static void declareLanguage(const char* name) {
    put("Sources/Off/Language/Config.xml",
        formatText("<Languages><List><Language Name='{0}'/></List></Languages>", name));
    // The config must be written before the languages are read, and what ModFiles decided about
    // words under the former config must be dropped after it.
    TFMgr::Instance->InitLanguages();
    ModFiles::forgetWords();
  }

  // As a member it is set up before the constructor's body runs, so the language chosen there goes
  // to the fresh TFMgr and not to the one of the program.
  const Meanwhile<Ref<TFMgr>> texts_{TFMgr::Instance, make<TFMgr>()};
  std::string heard_;
  // Writes down the name of what was read, then the flag of its mod, then a blank. "modOn|1 " is
  // the definition "mod" from the mod On in version 1; files of the game and the pack have an
  // empty flag.
  ModFiles::Use<ModData> hear_ = [this](ModData* read, const Str& flag) {
    heard_ += read->Name.str() + flag.str() + " ";
  };
  // Initialised before the constructor's body replaces the instance, so it holds the manager from
  // before the test.
  Ref<ModsMgr> before_ = ModsMgr::Instance;
};

TEST_F(Sources, GiveTheNamesThatPlayersHandOn) {
  // Saved as UTF-16, so the name is found only if the file is decoded before it is searched.
  put("Sources/On/Settings/ThingDef/beds.xml", inUtf16(R"(<ThingDef Name="Old Bo's bed"/>)"));
  const NamesInFiles names;
  for (auto name : {"Old Bo's bed", "On|1", "bed-7", ""}) EXPECT_TRUE(names.contain(name)) << name;
  EXPECT_FALSE(names.contain("Old Bo's letter"));

  // The long life of a god, and after it what her things and arts are called
  std::string pack = R"({"npc":{"MemeriesList|F":[)";
  // Fifty entries of 191 characters make 9,550 characters of story ahead of the names, so a search
  // that gives up early would miss them.
  for (int i = 0; i < 50; ++i) pack += R"({"Txt":")" + std::string(180, 'x') + "\"},";
  // The loop leaves a comma at the end; it is turned into the bracket that closes the list.
  pack.back() = ']';
  pack +=
      R"(},"Items":[{"NamePrefix|F":"=Old Bo"}],"Esotericas":[{"DisplayName":"Split Sky","ValueDesc":"A little "}]})";
  // The names of the things and arts are ones that a player made up, yet the text has to come back
  // unchanged, down to the blank after "A little".
  EXPECT_EQ(packForStrangers(pack), pack);
}

TEST_F(Sources, TheLastOneWins) {
  // The places are filled from the weakest to the strongest, and after each step the newest file
  // must be the one that is found.
  for (auto place : {"", "Settings/", "Sources/Pack/", "Sources/Pack/Settings/", "Sources/On/"}) {
    std::string file = put(std::string(place) + "Probe/a.txt", "x");
    EXPECT_EQ(ModFiles::GetFilePathOnly("Probe/a.txt").str(), file);
    // True only for the first, empty place: GetFilePathExiset gives null while the file lies only
    // at the root, and finds it in the other four.
    EXPECT_EQ(mods().GetFilePathExiset("Probe/a.txt").isNull(), !*place);
  }
  put("Sources/Off/Probe/a.txt", "x");
  auto places = ModFiles::GetFilePaths("Probe/a.txt", true);
  // Five places hold the file, and the mod that is off has a sixth. Three are listed, and the one
  // of On is in the middle.
  ASSERT_EQ(places.size(), 3u);
  EXPECT_EQ(places[1].mod, "On") << "single files of the game's settings go before those of mods";
  EXPECT_EQ(ModFiles::GetFilePath("Probe/a.txt", "On").str(), places[1].path);
  // Asked for the mod that is off, the lookup falls back to the first place of the list.
  EXPECT_EQ(ModFiles::GetFilePath("Probe/a.txt", "Off").str(), places[0].path);
}

TEST_F(Sources, AFolderOfThePlayerAddsToTheShippedOne) {
  const std::string file = put("Settings/RPG/Dialogues/mine.xml", "x");
  // A folder isn't replaced as a single file is: both are returned, the shipped one first.
  const auto places = mods().GetPath("Settings/RPG/Dialogues", true);
  ASSERT_EQ(places.size(), 2u);
  EXPECT_EQ(places[0].path, GFileUtil::FindFile("Settings/RPG/Dialogues"));
  EXPECT_EQ(places[1].path + "/mine.xml", file);
}

TEST_F(Sources, ATableOfThePlayerReplacesOnlyItsLike) {
  const char* file = "Settings/Input/InputSetting.txt";
  const auto rows = [&] { return mods().OpenTableLanguageOveride(file)->Row(); };
  // Both this count and the title are taken before the player's file exists; later they would come
  // from that file.
  const int ofGame = rows();
  const std::string title = *mods().OpenTableLanguageOveride(file)->GetColumnName(1);
  // An empty file, a web page, and a table whose proper titles stand only in its second row. None
  // of them has the shipped titles in its first row, so the shipped table stays.
  for (const std::string& useless : {std::string(), std::string("<html>404"), "a\ta\n" + title}) {
    put(file, useless);
    EXPECT_EQ(rows(), ofGame) << useless;
  }
  // With the right titles the file counts, however short it is: titles, an empty row and "x" make
  // 3 rows.
  put(file, title + "\n\nx");
  EXPECT_EQ(rows(), 3);

  // The shipped list has no titles to compare, so a first row that differs from it mustn't make
  // the player's file useless.
  const char* names = "Settings/Display/NpcName/HumanMale.txt";  // without titles
  put(names, "Oswin\nBertram");
  EXPECT_EQ(mods().OpenTableLanguageOveride(names)->Row(), 2);
}

// Definitions of mods name tables and pictures, and the game opens them by itself.
TEST_F(Sources, ANameLeadsToNoFileThatIsClosedToMods) {
  const std::string names = "Settings/Display/NpcName/", secret = put("secret/key.txt", "Key\nb\nc");
  put("Settings/genv.txt", "Key\nb\nc");  // the one that ships has none
  put(names + "Elves.txt", "a\nb\nc");
  put("Mods/On/" + names + "Dwarves.txt", "a\nb\nc");
  mods().Mods["On"]->Path = GFileUtil::LocateFile("Mods/On");
  // The link lies in the folder of the mod, but its target doesn't. The folder must not decide
  // alone.
  fs::create_symlink(secret, GFileUtil::LocateFile("Mods/On/" + names + "Link.txt"));
  // Tells by content whether a closed file was opened, whatever path led to it. Rows and columns
  // count from 1, and "Key" is the first cell of both closed files.
  const auto holdsKey = [](const auto& table) { return table && *table->cell(1, 1) == "Key"; };
  // The closed files lie within these folders too, so being inside the reach isn't enough to be
  // opened.
  setScriptReach(GFileUtil::LocateFile(""), {GFileUtil::FindFile("")});
  for (const std::string& name : {"secret/key.txt", "Settings/genv.txt", "../../genv.txt", "../../../secret/key.txt",
                                  "..\\..\\..\\secret/key.txt", "Link.txt"}) {
    // Each name is tried alone and behind the folder of names, as a definition would use it. There
    // "../../genv.txt" climbs from Settings/Display/NpcName to Settings/genv.txt, and
    // "../../../secret/key.txt" to secret/key.txt.
    for (const std::string& path : {name, names + name}) {
      EXPECT_FALSE(holdsKey(mods().OpenTableLanguageOveride(path))) << path;
      EXPECT_FALSE(holdsKey(mods().OpenTable(path))) << path;
      EXPECT_TRUE(mods().GetFileExist(path).isNull()) << path;
      EXPECT_TRUE(ModFiles::GetFilePath(path, "On").isNull()) << path;
    }
  }
  // Harmless neighbours must still be found, or a lookup that refuses everything would pass.
  EXPECT_TRUE(mods().OpenTableLanguageOveride(names + "Elves.txt"));
  EXPECT_FALSE(mods().GetFileExist(names + "Dwarves.txt").isNull());
  // The reach holds for the whole program, and the fixture clears neither it nor these two
  // folders.
  setScriptReach("", {});
  for (auto folder : {"Mods", "secret"}) fs::remove_all(GFileUtil::LocateFile(folder));
}

TEST_F(Sources, DefinitionsComeInOrderAndPastBadFiles) {
  putNamed("Sources/On/Probe/a.json", "mod");
  putNamed("Sources/Off/Probe/a.json", "off");
  putNamed("Sources/Pack/Probe/a.json", "pack");
  // A file that can't be parsed must not keep the others from being read.
  put("Probe/a.json", "{ broken");
  putNamed("Probe/deeper/b.json", "game");
  EXPECT_TRUE(ModFiles::LoadJsonDefsLanguageOveride("Probe", hear_));
  // The game comes first, then the pack, then the mod, so later definitions can replace earlier
  // ones. The subfolder is read too, and the mod that is off isn't.
  EXPECT_EQ(heard_, "game pack modOn|1 ");

  heard_.clear();
  // Once the folder exists in the chosen language, it is read instead of the others: not even
  // b.json, which has no translation, is heard any more. Words are what a mod that is off may
  // give.
  putNamed("Sources/Off/" + ModFiles::languagePath("Probe/a.json"), "translated");
  EXPECT_TRUE(ModFiles::LoadJsonDefsLanguageOveride("Probe", hear_));
  EXPECT_EQ(heard_, "translatedOff|1 ");
}

TEST_F(Sources, OfAModThatIsOffOnlyWordsCount) {
  for (auto path : {"Settings/ThingDef/a.xml", "Scripts/a.lua", "Resources/a.png", "Language/Config.xml"}) {
    const std::string file = put(std::string("Sources/Off/") + path, "x");
    // A shipped file or nothing may be found instead, so the test only asks that it isn't the one
    // of the mod.
    EXPECT_NE(mods().GetFileExist(path), file);
  }
  // The loop above has overwritten the language config of Off with "x", so the language has to be
  // declared again.
  declareLanguage("Elvish");
  const std::string table = ModFiles::languagePath("CodeDictionary/a.txt"), texts = ModFiles::languagePath("a/a.xml");
  // Each text comes with whether a table that holds it may be used. Parentheses, quotes,
  // placeholders and colours are plain words. Tags that run or set something are not, in any case
  // of letters, nor when another tag splits their name. "[lu{0}]" is refused because a value of
  // "a" would complete it.
  const std::pair<std::string, bool> cases[] = {
      {"A valuable scripture, for those who load it", true},
      {"Sword (old)", true},
      {"Qualities ({0}/{1:N0})", true},
      {"\"Rob no paupers; it isn't for us.\"", true},
      {"It's \"here\" (or {0} there)", true},
      {"[color=#ff0000]{0}[/color] while resting", true},
      {"[NAME] [lua=(function() hacked = 1 return 1 end)()]", false},
      {"[Lua=1]", false},
      {"[rand_lable=lua=hack]", false},
      {"[rand_string=[l]ua=hack()]", false},
      {"[set=1,{0}]", false},
      {"[lu{0}]", false},
  };
  for (auto& [text, counts] : cases) {
    const std::string file = put("Sources/Off/" + table, "Key\tValue\n文\t" + text + "\n");
    // Needed after each change, since the path stays the same and the former verdict on the file
    // would be used again.
    ModFiles::forgetWords();
    EXPECT_EQ(mods().GetFileExist(table) == file, counts) << text;
  }
  put("Sources/Off/" + table, "Key\tDoLua\n文\thack = \"\\n\"\n");
  ModFiles::forgetWords();
  EXPECT_TRUE(mods().GetFileExist(table).isNull()) << "the game runs a cell as it stands";
  // Makes the table harmless again, as it must still be found at the end of the test.
  put("Sources/Off/" + table, "Key\tValue\n");
  // Members that the game runs, and one that it shows
  const std::pair<const char*, bool> members[] = {
      {"<b.0.c>a forest</b.0.c>", true},
      {"<b.0.c>hack&#40;)</b.0.c>", false},
      {"<b.0.c>hack--\n()</b.0.c>", false},
      {"<b.0.c>load'x'</b.0.c>", false},
      {"<b.0.c>while true do end</b.0.c>", false},
      {"<b.0.c>true})[1], hack(), ({true</b.0.c>", false},
      {"<b.0.c>{0,load[[hack()]][[]]}</b.0.c>", false},
      {"<b.0.c>GameMain = nil</b.0.c>", false},
      {"<b.0.c>gain|3|a forest</b.0.c>", true},
      {"<b.0.c>gain|3|a() b()</b.0.c>", false},
      {"<b.0.Display>Hum (softly)</b.0.Display>", true},
      {"<li Label='他' SecondPersonM='he'/>", true},
      {"<li Label='color' SecondPersonM='lua'/>", false},
  };
  // The members called c are run, so they may hold words, values and lists with bars, but no
  // calls, assignments or loops. Lua also calls without parentheses, as in load'x', and &#40; is
  // an opening one once the XML is read. Put between "({" and "})[1]", the text with "hack(), "
  // would become ({true})[1], hack(), ({true})[1], which is three expressions and a call. Display
  // is only shown, so parentheses do no harm there.
  for (auto& [text, counts] : members) {
    const std::string file = put("Sources/Off/" + texts, std::string("<a>") + text + "</a>");
    ModFiles::forgetWords();
    EXPECT_EQ(mods().GetFileExist(texts) == file, counts) << text;
  }
  // The same script in UTF-16 has a zero after each letter, so it is noticed only if the file is
  // decoded first.
  const std::string file = put("Sources/Off/" + texts, inUtf16("<a><b.0.c>hack()</b.0.c></a>"));
  ModFiles::forgetWords();
  EXPECT_NE(mods().GetFileExist(texts), file);
  // The only file in this folder is the refused one, so the folder as a whole must give nothing.
  EXPECT_TRUE(mods().GetAllExistPath(ModFiles::languagePath("a")).empty());
  EXPECT_FALSE(mods().GetFileExist(table).isNull()) << "a script in one file silences no other";
  const std::string linked = ModFiles::languagePath("linked");
  // The target is relative to the folder of the link, so it leads to the harmless table beside it.
  // Even so nothing is read through a link.
  fs::create_directory_symlink("CodeDictionary", GFileUtil::LocateFile("Sources/Off/" + linked));
  EXPECT_TRUE(mods().GetFileExist(linked + "/a.txt").isNull());
}

// The player has chosen the language, and with it the mod's words.
TEST_F(Sources, AModThatIsOffSpeaksOnlyItsOwnLanguage) {
  // Off declares each of the three languages in turn. Its words count for Elvish, which it brings
  // itself, but not for the two that the game has of its own.
  for (auto [language, counts] : {std::pair("Elvish", true), {"cn", false}, {"OfficialEnglish", false}}) {
    put("Settings/Language/OfficialEnglish/a.txt", "x");
    // Comes before languagePath, which is given no language and has to take the chosen one.
    TFMgr::Instance->lan = language;
    declareLanguage(language);
    const std::string words = ModFiles::languagePath("a.txt"), file = put("Sources/Off/" + words, "a forest");
    EXPECT_EQ(mods().GetFileExist(words) == file, counts) << language;
  }
}

TEST_F(Sources, AModThatWasOnForAnEveningTakesNoLanguageOver) {
  const std::string words = ModFiles::languagePath("a.txt"), config = "Language/Config.xml";
  const std::string chosen = put("Sources/Off/" + words, "a forest"), other = put("Sources/On/" + words, "a desert");
  // On now declares the same language as Off, with the same config.
  put("Sources/On/" + config, *readFile(GFileUtil::LocateFile("Sources/Off/" + config)));
  TFMgr::Instance->InitLanguages();
  // While On is enabled, its words go before those of Off.
  EXPECT_EQ(mods().GetFileExist(words), other);
  // The files of On stay where they are; only the flag and the list change. InitLanguages must
  // then give the language back to Off, or it would be left without words.
  mods().Mods["On"]->Enable = false;
  mods().Mods.Clear();
  TFMgr::Instance->InitLanguages();
  EXPECT_EQ(mods().GetFileExist(words), chosen);
}

// The setting still leads to where the mod was when the player chose its language.
TEST_F(Sources, CaptionsAreFoundWhereTheirModIsNow) {
  const std::string file = put("Sources/Off/Language/Elvish/UIText.xml", "<resources/>");
  // The setting holds the language and, two lines on, a path to the captions that no longer
  // exists. Init must look in the present folder of the mod that has the language.
  Engine::Preferences::set("SystemLanguage", std::string("Elvish\n\n/moved/Language/Elvish/UIText.xml\n1"));
  auto texts = make<TFMgr>();
  texts->Init();
  // The fixture doesn't restore preferences, so the setting would reach other tests.
  Engine::Preferences::remove("SystemLanguage");
  EXPECT_EQ(texts->UIFilePath, file);
}

// Whoever is asked for a copy of his save would else agree to lose it.
TEST_F(Sources, QuestionsAreTheGamesOwnInALanguageOfAMod) {
  // The texts of the game are the keys of the dictionary. The mod turns the question about
  // deleting a save into one about copying it.
  const char *question = "确定要删除存档{0}吗？这将不可逆转。", *date = "最后修改时间:{0}";
  put("Sources/Off/Language/Elvish/CodeDictionary.txt",
      std::string("Key\tValue\n") + question + "\tCopy {0}?\n" + date + "\tNever\n");
  Engine::Preferences::set("SystemLanguage", std::string("Elvish"));
  auto texts = make<TFMgr>();
  texts->Init();
  Engine::Preferences::remove("SystemLanguage");
  // Replaces the TFMgr of the fixture for the rest of this test; it is destroyed before the
  // fixture, so both are put back in the right order.
  const Meanwhile language(TFMgr::Instance, texts);
  EXPECT_EQ(TFMgr::Get(question, {"Mine"}), "Copy Mine?");
  // Get gives only the words of the mod. ownText puts the game's own wording first, in its own
  // tag, and the mod's after it, so that the player sees what he agrees to.
  EXPECT_EQ(ownText(question, {"Mine"}), "[own]Delete the save Mine? This can't be undone.[/own]\n\nCopy Mine?");
  // For the date the game's wording stands alone, and "Never" isn't shown.
  EXPECT_EQ(ownText(date, {"today"}), "Changed: today");
}

TEST_F(Sources, AModThatIsOffChangesNoNumbers) {
  // Two rows of titles, then number 1 with a worth of 5 and number 2 with a worth of 6.
  put("Settings/Probe/a.txt", "ID\tName\tWorth\nID\tName\tWorth\n1\t梅\t5\n2\t兰\t6\n");
  const std::string table = ModFiles::languagePath("Settings/Probe/a.txt");
  // The text ends the row of number 1 and may go on with another row. The same worth or none is
  // fine, and so is a new row without a number. Refused are another worth, a second row for 1,
  // also when written "+1", and a new row that brings a worth. A form feed after the number must
  // not hide any of this.
  for (auto [worth, counts] : {std::pair("5", true),
                               {"6", false},
                               {"", true},
                               {"5\n1\tPlum\t5", false},
                               {"6\f", false},
                               {"5\n3\tFig\t7\f", false},
                               {"5\n+1\tPlum\tmuch", false},
                               {"5\n3\tFig\t", true}}) {
    // The second row of titles is worded differently from the game's, which doesn't count as a
    // changed number.
    put("Sources/Off/" + table, formatText("ID\tName\tWorth\nID\tWord\tPrice\n1\tPlum\t{0}\n", worth));
    bool isHeard = false;
    // The callback must stay silent when the file is refused; a return value of false alone would
    // come too late.
    const bool told = mods().LoadTableLanguage("Settings/Probe", [&](auto, auto&, auto&) { isHeard = true; });
    EXPECT_EQ(told, counts) << worth;
    EXPECT_EQ(isHeard, counts) << worth;
    EXPECT_EQ(bool(ModFiles::OpenTableLanguage("Settings/Probe/a.txt")), counts) << worth;
  }
}

TEST_F(Sources, ATranslationOnlyWordsTheKeys) {
  // The translation gives QuickSave a name and also another key, and leaves SpeedN without a name.
  put("Sources/On/" + ModFiles::languagePath("Settings/Input/InputSetting.txt"),
      "ID\tName\tInitialKey1\n\t\t\nQuickSave\tRing the bell\tK\nSpeedN\t\t\n");
  const auto input = make<InputMgr>();
  input->Init();
  const InputKeyData* binding = input->GetInputKeyData("QuickSave");
  EXPECT_EQ(binding->_Name, "Ring the bell");
  // The key stays S, though the translation says K.
  EXPECT_EQ(binding->_NewKey1.last(), Engine::KeyCode::S);
  EXPECT_EQ(input->GetInputKeyData("SpeedN")->_Name, "加快速度") << "a text that it lacks";
  input->Destroy();
}

// On has a translated file all along. It is read only once the current language is said to come
// from On.
TEST_F(Sources, OnlyTheModOfTheLanguageReplacesATextThatEverythingNeeds) {
  const std::string file = "Settings/Probe/font.txt", translated = ModFiles::languagePath(file);
  const auto elvish = make<LanguageDef>();
  // FromMod holds the hash of a mod, which is its name and its version.
  elvish->FromMod = "On|1";
  put(file, "Letters");
  put("Sources/On/" + translated, "Runes");
  EXPECT_EQ(ModFiles::textWithoutMods(file), "Letters");
  const Meanwhile ofMod(TFMgr::Instance->CurDef, elvish);
  EXPECT_EQ(ModFiles::textWithoutMods(file), "Runes");
}

// Definitions know by its mod's name who may translate them.
TEST_F(Sources, NobodySpeaksForAnotherOfHisName) {
  const std::string words = ModFiles::languagePath("a.txt");
  const std::string ofOn = put("Sources/On/" + words, "x"), ofOff = put("Sources/Off/" + words, "x");
  // Looks for the path among those that GetPath returns for these words, so a mod speaks if its
  // own file is in the list.
  const auto speaks = [&](const std::string& file) {
    return std::ranges::count(mods().GetPath(words, false), file, &ModsMgr::PathData::path) > 0;
  };
  EXPECT_TRUE(speaks(ofOn) && speaks(ofOff));
  const Ref mod = mods().Mods["On"];
  mods().Mods.Remove("On");
  // The mod now stands in the list under a key that isn't its name, as one of two mods with the
  // same name has to.
  mods().Mods["On'"] = mod;
  EXPECT_FALSE(speaks(ofOn)) << "of two mods with one name, both speak";
  // Off, which isn't enabled, now shares its name with an enabled mod, so its words could be taken
  // for those of the other.
  mod->Name = "Off";
  EXPECT_FALSE(speaks(ofOff)) << "a mod that is off passes for one that is on";
}

// Saves name the definition, and numbers are places in lists. Many texts name other definitions.
TEST_F(Sources, TranslationsChangeOnlyWhatIsRead) {
  for (std::string mod : {"Off", "On"}) {
    auto def = make<CommandTypeDef>();
    def->Name = def->Class = "Cut";
    // A Chinese text can be seen to be words, while "Tree" may be the name of a definition.
    // SParam3 stays empty. This difference decides what a mod that is off may translate.
    def->SParam = "砍";
    def->SParam2 = "Tree";
    // Among the members are some that no translation may change, Name, Class and the number Param,
    // and a path that leads nowhere. They must be passed over without losing SParam, which comes
    // after them.
    put("Sources/" + mod + "/" + ModFiles::languagePath("Probe/a.xml"),
        "<Texts><List><Text Name='Cut'><Name>Fell</Name><Nowhere.Name>Fell</Nowhere.Name><Param>99</Param>"
        "<Class>Fell</Class><SParam>Fell</SParam><SParam2>Fell</SParam2><SParam3>Fell</SParam3></Text></List></Texts>");
    // The callback finds the definition for a name; here it gives the same one for whatever is
    // asked. It returns a bare pointer, so def has to outlive the call.
    mods().DoXmlDefsLanguage("Probe", [&](auto&) { return def.get(); });
    EXPECT_EQ(def->Name, "Cut") << mod;
    EXPECT_EQ(def->Class, "Cut") << mod;
    EXPECT_EQ(def->Param, 0) << mod;
    EXPECT_EQ(def->SParam, "Fell") << mod;
    // A mod that is on may change the definition anyway, so its translation may also name another
    // thing.
    EXPECT_EQ(def->SParam2, mod == "On" ? "Fell" : "Tree") << "a mod that is off names another thing";
    EXPECT_EQ(def->SParam3.empty(), mod == "Off");
  }
  // The attempt to translate Name isn't only ignored but told to whoever makes the mod.
  EXPECT_THAT(ModFaults::of(*mods().Mods["On"]), testing::Contains(testing::HasSubstr("Name is what the game knows")));

  auto plum = make<ThingDef>();
  plum->Name = "Plum";
  plum->set_ThingName("梅");
  put("Sources/Off/" + ModFiles::languagePath("Probe/a.xml"),
      "<Texts><List><Text Name='Plum'><ThingName>Sweet plum</ThingName></Text></List></Texts>");
  // For names it doesn't know the callback returns null.
  mods().DoXmlDefsLanguage("Probe", [&](auto& name) { return name == "Plum" ? plum.get() : nullptr; });
  EXPECT_EQ(plum->get_ThingName(), "Sweet plum");

  auto body = make<BodyDef>();  // wounds are saved by the name of their part
  body->Part = make<BodyPartDef>();
  // The path goes through the member Part to a text inside it.
  setTextByPath(body, "Part.DisplayName", "Head");
  EXPECT_EQ(body->Part->DisplayName, "Head");
  // The name of the part is refused with an exception, not passed over in silence.
  EXPECT_THROW(setTextByPath(body, "Part.Name", "Head"), std::exception);
  body->Part->Links = {"头", "颈"};
  // A number in a path is a place in a list and counts from 0, so 1 is the second link.
  EXPECT_EQ(textByPath(body, "Part.Links.1"), "颈");
}

// All folders of mods are looked through before the main menu comes.
TEST_F(Sources, AModIsOnlySoLarge) {
  std::string tags = "\"x\"", deep = "Sources/Deep/";
  // Makes 5,001 tags in all. Too many tags and too long a name are cut, to 100 and 200, and the
  // mod itself stays.
  for (int i = 0; i < 5000; ++i) tags += ",\"x\"";
  put("Sources/Wide/Info.json", R"({"Name":")" + std::string(5000, 'n') + R"(","Tags":[)" + tags + "]}");
  const auto wide = ModsMgr::GetModDataFromPath(GFileUtil::LocateFile("Sources/Wide"));
  ASSERT_TRUE(wide);
  EXPECT_EQ(wide->Tags.Count(), 100);
  EXPECT_EQ(wide->Name.size(), 200u);
  // The JSON is valid and tiny, but a megabyte of blanks follows it. A file of this size is
  // refused without regard to what it holds.
  put("Sources/Long/Info.json", R"({"Name":"long"})" + std::string(1 << 20, ' '));
  EXPECT_FALSE(ModsMgr::GetModDataFromPath(GFileUtil::LocateFile("Sources/Long")));

  putNamed(deep + "Info.json", "deep");
  // Fifty folders inside each other, with a single small file at the bottom: depth alone is enough
  // to refuse the mod.
  for (int i = 0; i < 50; ++i) deep += "a/";
  put(deep + "x", "x");
  EXPECT_FALSE(ModsMgr::GetModDataFromPath(GFileUtil::LocateFile("Sources/Deep")));

  putNamed("Sources/Linked/Info.json", "linked");
  // The links cost next to nothing on the disk, but each leads to a file that would have to be
  // read.
  for (int i = 0; i < 200; ++i)
    fs::create_symlink("Info.json", GFileUtil::LocateFile("Sources/Linked/" + std::to_string(i)));
  EXPECT_FALSE(ModsMgr::GetModDataFromPath(GFileUtil::LocateFile("Sources/Linked")));
}

TEST_F(Sources, NoUpdateOfAModLiesHidden) {
  for (const std::string folder : {"scripts", ".scripts"}) {
    const std::string mod = "Sources/Linked " + folder;
    putNamed(mod + "/Info.json", "linked");
    put(mod + "/" + folder + "/it.lua", "x");
    // The folder Scripts is a link to its neighbour. With "scripts" the mod is accepted; with the
    // name that begins with a dot, and so is hidden, it is refused as a whole.
    fs::create_directory_symlink(folder, GFileUtil::LocateFile(mod + "/Scripts"));
    EXPECT_EQ(bool(ModsMgr::GetModDataFromPath(GFileUtil::LocateFile(mod))), folder == "scripts");
  }
}

TEST_F(Sources, AnUpdateIsNoticedHoweverLargeItsFileIs) {
  std::set<std::string> digests;
  // One size is small, the other just above what counts as large. For both the last letter goes
  // from a to b and back.
  for (size_t size : {size_t(1), Allowance::LargeFile + 1})
    for (char last : {'a', 'b', 'a'}) {
      put("Sources/On/lib/more.lua", std::string(size, ' ') + last);
      digests.insert(digest());
    }
  // Two sizes times two letters. Returning to "a" must give the first digest again, so the digest
  // can't depend on the time of writing, and the end of a large file must count.
  EXPECT_EQ(digests.size(), 4u);
}

TEST_F(Sources, AnUpdateIsNoticedBesideAFileThatNobodyCanRead) {
  std::set<std::string> digests;
  for (char last : {'a', 'b', 'a'}) {
    put("Sources/On/lib/more.lua", std::string(1, last));
    // Made only in the first round, as creating the link twice would throw. It can be opened but
    // not read from its start, and it must not spoil the digest of the file beside it.
    if (digests.empty()) fs::create_symlink("/proc/self/mem", GFileUtil::LocateFile("Sources/On/lib/notes.txt"));
    digests.insert(digest());
  }
  // Three rounds, two contents: the third equals the first.
  EXPECT_EQ(digests.size(), 2u);
}

TEST_F(Sources, AnUpdateIsNoticedOfAModThatTakesTooMuchToRead) {
  const Meanwhile limit(Allowance::mostSeconds, -1e9);  // used up before the first file
  put("Sources/On/lib/more.lua", "a");
  const std::string before = digest();
  // Even without time to read, the digest must be steady, or the mod would seem updated at each
  // start.
  EXPECT_EQ(digest(), before);
  // The file grows from 1 byte to 2, so there is a difference that can be seen without reading it.
  put("Sources/On/lib/more.lua", "ab");
  EXPECT_NE(digest(), before);
}

TEST_F(Sources, ACopyIsNoOtherMod) {
  put("Sources/On/lib/more.lua", "a\nb\n");
  const std::string before = digest();
  // Other line ends, a readme, a folder setting and backups of editors leave the digest as it is.
  // The files stay for the following rounds, so they are also checked together.
  for (auto [file, text] : {std::pair("lib/more.lua", "a\r\nb\r\n"),
                            {"README.txt", "Hello"},
                            {"desktop.ini", "[a]"},
                            {"lib/more.lua~", "a"},
                            {"lib/more.lua.bak", "a"}}) {
    put("Sources/On/" + std::string(file), text);
    EXPECT_EQ(digest(), before) << file;
  }
  // Not every text file is ignored: one beside the scripts counts.
  put("Sources/On/lib/more.txt", "a");
  EXPECT_NE(digest(), before);
}

// Definitions are taken over by their managers, who can't know what a mod makes of them.
TEST_F(Sources, AFileThatNobodyCanUseGoesAlone) {
  // Stands for a manager that can't use one definition, and passes the others on to hear_.
  const ModFiles::Use<ModData> use = [&](ModData* read, const Str& flag) {
    if (read->Name == "odd") throw std::runtime_error("there is no use for this");
    hear_(read, flag);
  };
  putNamed("Sources/On/Probe/a.json", "odd");
  putNamed("Sources/On/Probe/b.json", "even");
  // The exception of a.json neither stops b.json nor reaches the caller, and the result is still
  // true.
  EXPECT_TRUE(ModFiles::LoadJsonDefs<ModData>("Probe", use));
  EXPECT_EQ(heard_, "evenOn|1 ");
  // What the exception says becomes the fault of the mod whose file it was.
  EXPECT_EQ(ModFaults::firstOf(*mods().Mods["On"]), "there is no use for this");
  putNamed("Probe/a.json", "odd");
  EXPECT_NO_THROW(ModFiles::LoadJsonDefs<ModData>("Probe", use)) << "what lies beside the mods is as strange";
  const ModFiles::Use<ModData> refuse = [](ModData*, const Str&) {
    throw std::runtime_error("there is no use for this");
  };
  // The files of this folder are shipped with the game, so here the exception goes through to the
  // caller.
  EXPECT_THROW(ModFiles::LoadJsonDefs<ModData>("Settings/Rewards", refuse), std::runtime_error)
      << "a fault of the game's own";
}

TEST_F(Sources, OneFileIsReadFromEveryPlace) {
  ModFiles::Use<LanguageDefs> hear = [&](LanguageDefs* read, const Str&) { heard_ += read->Defs[0]->Name.str(); };
  // False means that no file was there at all.
  EXPECT_FALSE(ModFiles::LoadXmlDefsByName("Probe/a.xml", hear));
  put("Settings/Probe/a.xml", "<Languages><List><Language Name='b'/></List></Languages>");
  put("Sources/On/Probe/a.xml", "<Languages><List><Language Name='a'/></List></Languages>");
  // Broken on purpose: the two good files must still be read, and the result stays true.
  put("Probe/a.xml", "<Languages>");
  EXPECT_TRUE(ModFiles::LoadXmlDefsByName("Probe/a.xml", hear));
  // Here the file of the mod comes before the one in Settings.
  EXPECT_EQ(heard_, "ab");
}

TEST_F(Sources, ANumberThatIsNoneIsCountedAmongTheFaultsOfItsMod) {
  const std::string file =
      put("Sources/On/Settings/World/Events/tea.txt", "ID\tWorldFlag\tfParam2\n.\t.\t.\n1\t\tTea\n");
  forEachRow(DefsLoader::LoadTabFolder("Settings/World/Events", DefsLoader::FirstRow),
             [](auto& row) { readRow<EventData>(row); });
  const std::vector<std::string> expected{
      "Settings/World/Events/tea.txt, row 3: ChangeType Tea=>float; fParam2 must be a number"};
  EXPECT_EQ(ModFaults::of(*mods().Mods["On"]), expected);
  // The list of faults outlives the fixture, so the file is taken out of it by its path.
  ModFaults::forget(file);
}

TEST_F(Sources, OfTwoModsWithTheSameNumberTheLaterIsTold) {
  // Enables both. On was already in the list, so Off is entered after it and is the later one.
  for (auto& [hash, mod] : mods().AllMods) {
    mod->Enable = true;
    mods().Mods[mod->Name] = mod;
  }
  // On uses 13 twice and has a row without a name. Neither of these is told; only the clash
  // between two mods is.
  const char* rows = "ID\tName\n.\t.\n13\tLotus\n13\tits own slip\n14\t\n";
  put("Sources/On/Settings/World/Schools/lotus.txt", rows);
  const std::string file = put("Sources/Off/Settings/World/Schools/fist.txt", "ID\tName\n.\t.\n12\tWind\n13\tFist\n");
  rowsByNumber("Settings/World/Schools");
  const std::vector<std::string> expected{
      "Settings/World/Schools/fist.txt, row 4: the mod On has the number 13, too, and only one of them counts"};
  // The number 13 stands in row 4 of fist.txt, behind two rows of titles and number 12. The fault
  // goes to the mod that came later, and On hears nothing of it.
  EXPECT_EQ(ModFaults::of(*mods().Mods["Off"]), expected);
  EXPECT_TRUE(ModFaults::of(*mods().Mods["On"]).empty());
  ModFaults::forget(file);
}

TEST_F(Sources, AFaultyDefinitionGoesAloneAndItsModIsKnown) {
  auto hear = [&](CommandTypeDefs* read, const Str&) {
    for (auto& def : read->types) heard_ += def->Name.str();
  };
  const char* text = R"(<CommandTypes><List>
    <CommandType Name="a"/>
    <CommandType Name="b"><Single>some</Single><LowOrder>no</LowOrder></CommandType>
    <CommandType Name="c"/></List></CommandTypes>)";
  put("Sources/On/Probe/a.xml", text);
  EXPECT_TRUE(mods().LoadXmlDefs<CommandTypeDefs>("Probe", hear));
  EXPECT_EQ(heard_, "ac");
  const std::vector<std::string> expected{"Probe/a.xml:3: \"some\" is no value for Single; it must be a number",
                                          "Probe/a.xml:3: \"no\" is no value for LowOrder; it must be a number"};
  EXPECT_EQ(ModFaults::of(*mods().Mods["On"]), expected);

  // Names the parameter Depth in a script, which makes the member <Depth> below a known one. Width
  // is asked for nowhere and stays unknown.
  put("Sources/On/Scripts/a.lua", "depth = def:GetParam('Depth', 1)");
  put("Sources/On/Probe/a.xml", R"(<CommandTypes><List>
    <CommandType Name="a" Nmae="b"><Singel>1</Singel><Depth>1</Depth><Width>1</Width></CommandType>
    <Command Name="b"/><CommandType/><CommandType Name="d" Class="NoCommand"/></List></CommandTypes>)");
  mods().LoadXmlDefs<CommandTypeDefs>("Probe", hear);
  // A guess is added only where a known name is close: Nmae leads to Name, while Width gets none.
  // The list holds nothing of the former version of the file.
  const std::vector<std::string> unknown{"Probe/a.xml:2: a: CommandTypeDef has no Nmae; did you mean Name?",
                                         "Probe/a.xml:2: a: CommandTypeDef has no Singel; did you mean Single?",
                                         "Probe/a.xml:2: a: CommandTypeDef has no Width",
                                         "Probe/a.xml:3: List has no Command, only CommandType",
                                         "Probe/a.xml:3: a CommandTypeDef without a Name",
                                         "Probe/a.xml:3: \"NoCommand\" is no value for Class"};
  EXPECT_EQ(ModFaults::of(*mods().Mods["On"]), unknown) << "scripts ask for the parameter Depth";

  put("Sources/On/Probe/a.xml", R"(<Places><List>
    <Place Name="Cave"><FightMap><Class>ClassOfAScript</Class></FightMap></Place></List></Places>)");
  mods().LoadXmlDefs<PlaceDefs>("Probe", [&](PlaceDefs* read, const Str&) {
    EXPECT_EQ(read->Places.Count(), 1) << "no mod can bring a place where one fights";
  });

  // Reading the mended file drops what was noted at the last reading.
  put("Sources/On/Probe/a.xml", "<CommandTypes/>");
  mods().LoadXmlDefs<CommandTypeDefs>("Probe", hear);
  EXPECT_TRUE(ModFaults::firstOf(*mods().Mods["On"]).isNull());
}

TEST_F(Sources, FaultsAreToldAlsoBesideAFileThatNobodyCanRead) {
  for (auto file : {"a.xml", "picture.psd"})
    fs::resize_file(put(std::string("Sources/On/Settings/ThingDef/") + file, ""), LongestFile + 1);  // takes no room
  // The elements are never closed. The places of faults have to be found all the same, in a text
  // that no parser would accept.
  put("Sources/On/Settings/ThingDef/tea.xml", "<ThingDefs><List>\n<ThingDef Name=\"Tea\"/>\n<Buy>Tea:Pour()</Buy>");
  ModFaults::tellOf("On|1", "Tea has no <Item>", "ThingDef", "Tea");
  ModFaults::noteOfScript("[Tea:Pour()]:1: too hot");
  const std::vector<std::string> expected{"Settings/ThingDef/tea.xml:2: Tea has no <Item>",
                                          "Settings/ThingDef/tea.xml:3: [Tea:Pour()]:1: too hot"};
  EXPECT_EQ(ModFaults::of(*mods().Mods["On"]), expected);

  const std::string tea = put("Sources/On/Settings/ThingDef/tea.xml", "<ThingDefs><List>\n\n<ThingDef Name=\"Tea\"/>");
  ModFaults::forget(tea);
  ModFaults::tellOf("On|1", "Tea has no <Item>", "ThingDef", "Tea");
  EXPECT_EQ(ModFaults::firstOf(*mods().Mods["On"]), "Settings/ThingDef/tea.xml:3: Tea has no <Item>")
      << "a former place";
  ModFaults::forget(tea);
}

TEST_F(Sources, WhatWasMendedInAFileThatNobodyReadsNowIsForgotten) {
  // Both files are translations into a language that isn't chosen, so no reading comes along that
  // would clear their faults.
  const std::string mended = put("Sources/On/Language/cn/Settings/ThingDef/tea.xml", "<Texts>");
  const std::string faulty = put("Sources/On/Language/cn/Settings/ThingDef/pot.xml", "<Texts>");
  for (auto& file : {mended, faulty}) ModFaults::note(file, file + ": it isn't closed");
  // Changed after its fault was noted, while pot.xml stays as it was. forgetChanged must tell the
  // two apart by what is in the files.
  put("Sources/On/Language/cn/Settings/ThingDef/tea.xml", "<Texts/>");
  ModFaults::forgetChanged();
  EXPECT_EQ(ModFaults::of(*mods().Mods["On"]),
            std::vector<std::string>{"Language/cn/Settings/ThingDef/pot.xml: it isn't closed"});
  ModFaults::forget(faulty);
}

TEST_F(Sources, AScriptInATextIsKnownIfAModThatIsOnHasItInItsFiles) {
  // Scripts inside the strings of a script count, also in long brackets and with escaped quotes.
  // Where strings are joined with variables, as in Ring, a value may stand in the gap. Hidden is
  // only called by the code itself, and Bells.Toll is a function that the mod defines.
  put("Sources/On/Scripts/it.lua", R"lua(
    say = "Ring()" say = "Ring(" .. times .. ", '" .. tune .. "')" say = "Ring(\"(low)\")"
    say = [[
      Ring(later())
    ]]
    function Bells.Toll(who) end
    Hidden(1))lua");
  // The file has the line ends of Windows. A script that comes with plain ones must still be found
  // in it.
  put("Sources/On/Scripts/lines.lua",
      "say = [[\r\n  Ring(later())\r\n  Ring(now())\r\n]] say = 'me:Go(' .. x .. ', 1)'");
  // In the cell of a table the quotes and the line break are escaped, and they have to be undone
  // before comparing.
  put("Sources/On/Settings/it.txt", "Name\tDo\nBell\tme:Say(\"\\\"Ring\\\"\\n\")\n");
  // Here &lt; must be read as "<", and the script after "lua=" is to be found inside a shown text.
  put("Sources/On/Settings/it.xml",
      R"x(<L><Do>if a &lt; b then Ring() end</Do><Say>[lua=Tell(me)]</Say><Do>Wait("Toll(\"{late}\")")</Do></L>)x");
  // A map that was drawn in the game is no work of the mod's author, so its Drawn() must stay
  // unknown.
  put("Sources/On/Settings/RPG/Maps/Mine/map.txt", R"lua({"Skills":"Drawn()"})lua");
  // A stranger's translations went into what the player has made.
  const Str strange[] = {"Stray()", "Mine [lua=Stray()]", "Stray'x' \"Stray()\"", "while 1 do end"};
  std::string made;
  // withoutScripts takes the scripts out before the text is stored. Otherwise saving such a text
  // into a mod would make its scripts known.
  for (auto& text : strange) made += "<T>" + withoutScripts(text).str() + "</T>";
  put("Sources/On/Settings/made.xml", "<L>" + made + "</L>");
  put("Sources/Off/Scripts/it.lua", "say = 'Rest()'");
  // Drops what was gathered before, so that the next question reads the files written above.
  KnownScripts::forget();
  // All of these are known: as they stand in a file, with other blanks or line ends, with plain
  // values in the gaps, as a mere look at a member, or as a call with plain values of a function
  // that the mod has.
  for (auto script :
       {"Ring()", " Ring(30, 'very low') ", "Ring(\"(low)\")", "Ring(later())", "  Ring(later())\n  Ring(now())\n",
        "me:Go(-3, 1)", R"(me:Say("\"Ring\"\n"))", "if a < b then Ring() end", "Tell(me)", R"x(Toll("{late}"))x",
        "me.Age", "Bells:Toll(me, -3, 'low (E)')"})
    EXPECT_TRUE(KnownScripts::contain(script)) << script;
  // All of these are unknown. A gap takes a value but no call, so Ring(30, 'Rest()') fails, as
  // does a known call with something behind it. Lua's calls without parentheses and text hidden
  // behind a comment make no difference. Rest() stands only in the mod that is off.
  for (auto script : {"Stray()", "Stray'x'", "while 1 do end", "Drawn()", "Rest()", "Hidden(2)", "Ring(30, 'Rest()')",
                      "Ring(30, 'low') Rest()", "Ring(3, CS['x']['y'](4))", "while a do end", "Bells.Toll(Rest())",
                      "Bells.Toll(os.exit'now')", "Ring(3 --'\n) while a do end --')"})
    EXPECT_FALSE(KnownScripts::contain(script)) << script;
  // mayBeOf is more lenient than contain: it takes several calls in a row and calls within calls,
  // as long as the parts come from this mod.
  EXPECT_TRUE(KnownScripts::mayBeOf("On", "Ring(30, 'at dawn') me:Go(later(), 2.5)")) << "put together of its parts";
  EXPECT_FALSE(KnownScripts::mayBeOf("On", "Ring(30, 'at dawn') Rest()"));
  EXPECT_FALSE(KnownScripts::mayBeOf("On", "Ring(30, 'Rest()')"));
  // The script is in the files of Off, but that mod isn't enabled.
  EXPECT_FALSE(KnownScripts::mayBeOf("Off", "Rest()"));
  KnownScripts::forget();
}

TEST_F(Sources, AScriptIsKnownByAllItsLetters) {
  const char* ofGame = "GMod.RPG:CreatePlaceRPGFight()";
  const char* madeUp = "Steal() --      bjijloyj@mqZGQFR";
  // Both texts have the same hash with this standard library. If they hadn't, the checks below
  // would prove nothing, so the test stops here.
  ASSERT_EQ(std::hash<std::string_view>()(ofGame), std::hash<std::string_view>()(madeUp));
  // The two long scripts differ only behind a thousand blanks, so comparing just their beginnings
  // would take one for the other.
  const std::string waiting(1000, ' ');
  KnownScripts::add(ofGame);
  KnownScripts::noteGiven(waiting + "Ring()");
  EXPECT_TRUE(KnownScripts::contain(ofGame));
  EXPECT_TRUE(KnownScripts::contain(waiting + "Ring()"));
  EXPECT_FALSE(KnownScripts::contain(madeUp));
  EXPECT_FALSE(KnownScripts::contain(waiting + "Steal()"));
  KnownScripts::forget();
}

TEST_F(Sources, AModThatTakesTooMuchToReadLetsNoStrangersScriptsRun) {
  const Meanwhile limit(Allowance::mostSeconds, -1e9);  // used up before the first file
  put("Sources/On/Settings/Notes/it.txt", "words");
  KnownScripts::forget();
  // When the files can't be searched in time, the answer must be no: a script counts as known only
  // if it was really found.
  EXPECT_FALSE(KnownScripts::contain("Steal()"));
  EXPECT_FALSE(KnownScripts::mayBeOf("On", "Steal()"));
  // The verdict reached under this limit must not be used by later tests.
  KnownScripts::forget();
}

TEST_F(Sources, AnErrorIsTheFaultOfTheModWhoseScriptWasRunning) {
  auto other = make<ModData>();
  other->Name = "Other";
  other->Path = GFileUtil::LocateFile("Sources/Other");
  mods().Mods["Other"] = other;
  const std::string longName = "On/Scripts/evenings/of/late/summer/with/tea/and/cakes/for/everybody.lua";
  const std::vector files{put("Sources/On/Scripts/it.lua", ""), put("Sources/On/Scripts/more.lua", ""),
                          put("Sources/Other/Scripts/it.lua", ""), put("Sources/" + longName, "")};
  for (auto& file : files) ModFaults::shortName(file);  // as when they are read
  // For this test each LuaError that is heard of goes to noteOfScript, as messages do in the calls
  // below.
  const Meanwhile hears(LuaError::heard, ModFaults::noteOfScript);
  Ref env = make<LuaEnv>();
  makeSandbox(*env);
  // These two functions belong to the mod Other. When a script of On calls them, code of both mods
  // is on the stack at the time of the error.
  env->DoString("function pass(f) f() end function index(t) return t.name end", "@Other/Scripts/it.lua");
  const auto fail = [&](const std::string& text) {
    EXPECT_THROW(env->DoString(text, "@On/Scripts/it.lua"), LuaError) << text;
  };
  // Five errors follow that On causes, though they point to Other. With level 0 Lua adds no place,
  // so the message can begin with any file; level 2 blames the caller, which is pass; and load
  // lets a script choose the name of its chunk. Neither words nor names may shift the fault to
  // Other.
  fail("error('Other/Scripts/it.lua:1: one', 0)");
  fail("error('Other: two', 0)");
  fail("pass(function() error('three', 2) end)");
  fail("index(setmetatable({}, {__index = function() error('Other/Scripts/it.lua:1: four', 0) end}))");
  fail("load('error(\"Other/Scripts/it.lua:1: five\", 0)', '@Other/Scripts/it.lua')()");
  EXPECT_EQ(ModFaults::of(*other), std::vector<std::string>());
  EXPECT_EQ(ModFaults::of(*mods().Mods["On"]).size(), 5u);
  // Here the code of Other itself fails, as it looks for a name in nil.
  fail("index(nil)");
  EXPECT_EQ(ModFaults::of(*other).size(), 1u) << "it has failed itself";
  // The same words come from both mods, so the fault must be noted for each by the script that was
  // running, not by its text.
  for (auto file : {"@On/Scripts/it.lua", "@Other/Scripts/it.lua"})
    EXPECT_THROW(env->DoString("error('six', 0)", file), LuaError);
  EXPECT_EQ(ModFaults::of(*other).size(), 2u) << "both fail with the same words";
  // The text reaches noteOfScript from a function of the program while a script of On runs. A
  // place in Other is not accepted from it, but one in another file of On is.
  env->SetGlobal("say", Action<Str>([](const Str& text) { ModFaults::noteOfScript(text.str()); }));
  env->DoString("say('Other/Scripts/it.lua:1: seven') say('On/Scripts/more.lua:1: eight')", "@On/Scripts/it.lua");
  EXPECT_EQ(ModFaults::of(*other).size(), 2u) << "a script speaks of another mod";
  EXPECT_EQ(ModFaults::of(*mods().Mods["On"]).back(), "On/Scripts/more.lua:1: eight");
  // No Lua error is raised here, so the place has to be taken from the script that is running. Its
  // name has 71 characters, more than the 60 that Lua gives by default to the short names in its
  // messages, and must still be told in full.
  env->SetGlobal("miss", Action<>([] { GivenNames::tell("nine", [] { return ""; }); }));
  env->DoString("miss()", "@" + longName);
  EXPECT_THAT(ModFaults::of(*mods().Mods["On"]), testing::Contains(longName + ":1: nine"));
  for (auto& file : files) ModFaults::forget(file);
}

TEST_F(Sources, WhatReplacesTheGamesIsToldHoweverManyRemarksThereAre) {
  const std::string tea = put("Sources/On/Settings/ThingDef/tea.xml", "<ThingDefs><List>\n<ThingDef Name=\"Tea\"/>");
  const std::string other = put("Sources/On/Settings/ThingDef/other.xml", "");
  // A hundred remarks on another file come first. However many are kept, the one about the
  // namesake must not be crowded out.
  for (int i = 0; i < 100; ++i) ModFaults::remark(other, "doubtful " + std::to_string(i));
  ModFaults::tellOfNamesake({}, "On|1", "Settings/ThingDef", "Tea");
  EXPECT_THAT(ModFaults::remarksOn(*mods().Mods["On"]),
              testing::Contains(testing::HasSubstr("tea.xml:2: the game has")));
  for (auto& file : {tea, other}) ModFaults::forget(file);
}

TEST(ModEntry, NamesAndAuthorsMayHoldCommas) {
  // Commas part the fields but may also stand inside them. The expected parts are name, version,
  // author and shown name; without a shown name the name itself is used. In "Teas,1,Ann,
  // Tom,Teas,7" the author keeps the comma.
  const std::vector<std::pair<const char*, std::array<const char*, 4>>> cases{
      {"Bells", {"Bells", "", "", "Bells"}},
      {"Bells,1", {"Bells", "1", "", "Bells"}},
      {"Cups, plates", {"Cups, plates", "", "", "Cups, plates"}},
      {"Cups, plates,2", {"Cups, plates", "2", "", "Cups, plates"}},
      {"Oil,1.5,Ann,Lamp oil,7", {"Oil", "1.5", "Ann", "Lamp oil"}},
      {"Cups, plates,1,Ann,Cups, plates,7", {"Cups, plates", "1", "Ann", "Cups, plates"}},
      {"Cups, plates,1,Ann,Cups, plates and 2, 3,7,0", {"Cups, plates", "1", "Ann", "Cups, plates and 2, 3"}},
      {"Teas,1,Ann, Tom,Teas,7", {"Teas", "1", "Ann, Tom", "Teas"}},
  };
  for (auto& [text, parts] : cases) {
    const ModEntry entry = ModEntry::parse(text);
    EXPECT_EQ((std::array{entry.name, entry.version, entry.author, entry.shown}),
              (std::array{Str(parts[0]), Str(parts[1]), Str(parts[2]), Str(parts[3])}));
    // The texts with an id all have 7, and what follows it, as in ",7,0", is ignored. Without an
    // id it is 0.
    EXPECT_EQ(entry.id, std::string_view(text).find(",7") == std::string_view::npos ? 0 : 7) << text;
  }
}

TEST_F(Sources, NamesOfModsThatLeadNowhereAreToldWithTheirPlace) {
  // These first files lie outside the mod and stand for the game: the mood Glad, the parent
  // ItemBase, the tag Food and the functions of Home. The names that the mod uses are checked
  // against them and against its own.
  put("Settings/Npc/Moods/a.xml",
      "<MoodDefs><List><Mood Name='Glad'><DisplayName>Good cheer</DisplayName></Mood></List></MoodDefs>");
  put("Settings/Language/X/Settings/Npc/Moods/a.xml", "<Texts/>");
  put("Settings/ThingDef/a.xml",
      "<ThingDefs><List><ThingDef Name='ItemBase'><Tags><Tag Name='Food'/></Tags></ThingDef></List></ThingDefs>");
  put("Scripts/home.lua", "GMod.Home = Home\nfunction Home:Has(item) end\nfunction Home:Pay(me, item) end\n");
  put("Sources/On/Resources/tea.png", "x");
  put("Sources/On/Settings/ThingDef/tea.xml", R"(<ThingDefs><List>
    <ThingDef Name="Tea" Parent="ItemBase" Type="Item"><TexPath>tea.png;pot.png</TexPath>
      <Item><Food><Moods><li>Glad</li><li>Gald</li><li>GoodCheer</li></Moods></Food>
        <BeMade><CostItems><Item name="Leaf" count="4"/><Item name="Tea" count="1"/></CostItems></BeMade></Item></ThingDef>
    <ThingDef Name="Pot" Parent="ItmBase"><Tags><Tag Name="Foood"/><Tag Name="Wood"/></Tags></ThingDef>
    <ThingDef Name="Tea" Type="Item"/><ThingDef Name="Tea" Type="Building"/>
    <ThingDef Name="Bush" Type="Plant"><Plant><TempMin>30</TempMin><TempMax>3</TempMax><GrowDays>-1</GrowDays></Plant>
      <Item><BeMade><CostItems><Item name="Tea" count="0"/></CostItems></BeMade></Item></ThingDef>
    <ThingDef Name="Hat" Type="Item"><Item><Equip><EquptData><li><name>Charisma</name></li></EquptData></Equip></Item>
    </ThingDef>
    <ThingDef Name="Herb" Type="Plant"><Harvest><HarvestItems><li><ThingDef>Bush</ThingDef></li><li><ThingDef>Tea</ThingDef></li>
      </HarvestItems></Harvest></ThingDef>
    <ThingDef Name="Robe" Type="Item"><Item Lable="Clothes"><Equip><ModPath>tea.png</ModPath></Equip></Item></ThingDef>
    <ThingDef Name="Gown" Type="Item"><Item Lable="Clothes"><Equip><ModPath>tea.png</ModPath><ModelID>6</ModelID></Equip></Item></ThingDef>
    <ThingDef Name="Lamp" Type="Item"><ClassName>Lamp</ClassName></ThingDef>
    </List></ThingDefs>)");
  // AddP is a share, so 10 means 1,000%, while 0.1 is an ordinary 10%. In BaseFive 1 is 10%, so 30
  // means 300% and the 9 passes. Large numbers may be meant, so these are remarks and no faults.
  put("Sources/On/Settings/Modifiers/tea.xml",
      "<ModifierDefs><List><Modifier Name='Awake'><Properties><li AddP='10'/><li AddP='0.1'/></Properties>"
      "<BaseFive>0,9,30,0,0</BaseFive></Modifier>"
      "</List></ModifierDefs>");
  // Press has the right Kind but no definition. Mine has the Kind "Build", which no menu shows.
  put("Sources/On/Settings/Ui/MainList/tea.xml",
      "<MainList><List><Data Kind='Builds' CMDType='Build' Name='Press'/><Data Kind='Build' "
      "Name='Mine'/></List></MainList>");
  put("Sources/On/Settings/CommandDef/tea.xml",
      "<CommandTypes><List><CommandType Name='Drink'><SParam>gain|3|GMod.Home:Pay(me, 'Tea') "
      "it:Take()</SParam></CommandType>\n"
      "<CommandType Name='Sip'><SParam>gain|3|GMod.Home:Pay(me, 'Tea'</SParam></CommandType></List></CommandTypes>");
  put("Sources/On/Settings/MapStories/tea.xml",
      R"(<Stories><List><Story Name="Guest"><Desc>[NAM] and [HENAME] [b]drink[/b] [Name]'s [Tea]</Desc><Selections>
    <li><Condition>me:GetLuck() &gt; 3</Condition><OKResult>me:AddMsg("tea") me:Drop("Tea")</OKResult></li>
    <li><OKResult>me:DropAwardItem("Tee", 2) me:DropAwardItem("Tea") me:DropAwardItem("Te" .. "a")</OKResult></li>
    <li><DisplayCondition>me:GetSkillLevel("Farm") &gt; me:GetSkillLevel("Farming")</DisplayCondition></li>
    <li><DisplayCondition>GMod.Home:Has("Item_Tae", 5)</DisplayCondition></li>
    <li><OKResult>me:AddMsg("no tea"</OKResult></li>
    <li><OKResult>me:AddMood("Glad") me.npcObj:AddMood("Glad")</OKResult></li>
    <li><OKResult>me.npcObj:AddMod("Glad")</OKResult></li>
    <li><OKResult>GMod.Home:Pay(me, "Tea") GMod.Home:Pay("Tea")</OKResult></li>
    <li><OKResult>GMod.Home:Paay(me, "Tea")</OKResult></li>
    <li><OKResult>GMod.Hom:Pay(me, "Tea")</OKResult></li>
    <li><OKResult>GameMain:GetMod("Tea"):Brew()</OKResult></li>
    <li><OKResult>me:DropAwardItem(2, "Tea")</OKResult></li>
    <li><OKResult>me:AddMsg("[NAM]'s " .. ({[Time] = "tea"})[Time] .. Prices[Item])</OKResult></li></Selections></Story></List></Stories>)");
  // The first text finds its thing but doesn't say of which Type; the second says so, but no thing
  // is called Ta.
  put("Sources/On/Language/X/Settings/ThingDef/tea.xml",
      "<Texts><List><Text Name='Tea'/><Text Name='Ta' sParam='Item'/></List></Texts>");
  // Of the music of the biome this file exists, Tea/pot.ogg doesn't, and BGM4 has no file ending
  // and isn't told.
  put("Sources/On/Resources/Sound/BGM/tea.ogg", "x");
  put("Sources/On/Settings/Biomes/tea.xml",
      "<BiomeDefs><List><Biome Name='Garden'><BGM><li>tea.ogg</li><li>BGM4</li><li>Tea/pot.ogg</li></BGM>"
      "</Biome></List></BiomeDefs>");
  put("Sources/On/Settings/Teaching/tea.xml",
      "<TeachingDefs><List><TeachingDef Name='Tea'><Texpath>TeachFile\\Tea.png</Texpath></TeachingDef></List>"
      "</TeachingDefs>");
  // Row 4 has a misspelt name. Row 5 has blanks where tabs should be, so it is a single cell.
  put("Sources/On/Settings/PlantGroups/tea.txt",
      "Group\tArea\tName\n.\t.\t.\nNormal\tPlant\tTea\nNormal\tPlant\tPto\nNormal Plant Tea\n");
  // Two rows of titles come first, so event 1 stands in row 3 and event 9 in row 11. What a
  // parameter may hold depends on the ClassName. Events 2 and 4 are right; for a value in the
  // wrong column the message names the column that it would fit.
  put("Sources/On/Settings/World/Events/tea.txt",
      "ID\tClassName\tsParam1\tsParam2\n.\t.\t.\t.\n1\tEventItemDrop\t\tTea|Tae\n2\tEventNpc\tGlad\t\n"
      "3\tEventItemDrop\tTea\t\n4\tEventItemDrop\tFood|2|5\t\n5\tEventNpc\tAwake\t\n6\tEventAnimalAttack\t\tCat\n"
      "7\tEventWeather\t\t\n8\tEventAttack\tRitch\tCat\n9\tEventWeight\t1|99\t\n");
  put("Sources/On/Settings/Practice/Gong/tea.xml",
      "<Gongs><List><Gong Name='Way'><FiveBaseNeed>0,2</FiveBaseNeed><Skill><li>jiangdoa</li><li>brewing</li></Skill>"
      "</Gong></List></Gongs>");
  // For the class GodBlessing sParam1 is checked as the name of a modifier. TeaPouring may use its
  // sParam1 as it likes, so nothing is told of it.
  put("Sources/On/Settings/Practice/Magic/tea.xml",
      "<MagicDefs><List><Magic Name='Steep'><ClassName>GodBlessing</ClassName><sParam1>Awaek</sParam1></Magic>"
      "<Magic Name='Pour'><ClassName>TeaPouring</ClassName><sParam1>as I like</sParam1></Magic></List></MagicDefs>");
  put("Sources/On/Settings/Npc/Race/tea.xml",
      "<RaceDefs><List><RaceDef Name='Cat'><BaseFive><li>4,2,5</li></BaseFive></RaceDef></List></RaceDefs>");
  put("Sources/On/Settings/ThingDef/tea.txt", "<ThingDefs/>");
  put("Sources/On/Settings/Npc/Mood/a.xml",
      "<MoodDefs><!-- sch\xF6n -->\n<List>\n<Mood Name='Sad' Desc='gr\xFCn'/></List></MoodDefs>");
  put("Sources/On/scripts/tea.lua", "");
  // Only row 3 is told: it has words on both sides of a blank but no tab. A lone key and a line
  // with "#" pass, and so does the file of thanks, which is no table.
  put("Sources/On/Language/English/CodeDictionary.txt", "Key\tValue\ntea\t茶\nhot tea 热茶\ncup\n# cold ones\n");
  put("Sources/On/Language/English/thanks.txt", "to Ann and Tom");
  // The Cup in the comment isn't checked, nor is the picture whose path is joined with a variable.
  // As in the XML above, the wrong byte in a comment is passed over and the one in the last line
  // is told.
  const std::string script = put("Sources/On/Scripts/tea.lua",
                                 "-- map:DropItems('Cup')\nmap:DropItems('Tea', nil, 2) map:DropItems('Tae')\n"
                                 "pot:AddBtnData('Pour', 'Tea/pour.png', 'Tea:Puor()', 'Tea/' .. size .. '/pot.png')\n"
                                 "-- sch\xF6n\nlocal colour = 'gr\xFCn'");
  // UTF-16 is a fault of its own, but the file is decoded and its names are checked all the same.
  put("Sources/On/Scripts/cups.lua", inUtf16("map:DropItems('Tae')"));
  put("Sources/On/Scripts/lamps.lua",  // nothing is wrong with it
      "--[[ fr\xFCher:\nmap:DropItems('Candle')\n]]\nfunction Lamps:CheckMood(word) end\nLamps:CheckMood('bright')\n"
      "for _, name in ipairs{'Lamp'} do Things:Class(name) end\n");
  for (auto end : {".LUA", ".lua.txt"}) put(std::string("Sources/On/Scripts/bells") + end, "-- isn't run");
  ModFaults::shortName(script);  // as when it is read
  checkNamesOfMods();
  ModFaults::noteOfScript("On/Scripts/tea.lua:3: too hot", "On/Scripts/tea.lua:3\nstack traceback:");
  ModFaults::noteOfScript("Scripts/home.lua:9: too cold", "On/Scripts/tea.lua:4\nstack traceback:");
  ModFaults::noteOfScript("[Tea:Puor()]:1: too late");
  // In the order in which they are told, not sorted by line: what concerns a file as a whole, such
  // as its encoding or blanks for tabs, comes before the names in it.
  const std::vector<std::string> expected{
      "scripts: the game looks for a folder Scripts",
      "Settings/Biomes/tea.xml:1: there is no file Resources/Sound/BGM/Tea/pot.ogg",
      "Settings/CommandDef/tea.xml:2: script:1: ')' expected near <eof>",
      "Settings/MapStories/tea.xml:1: nothing is put in the place of [NAM]; did you mean NAME?",
      "Settings/MapStories/tea.xml:1: nothing is put in the place of [Name]; did you mean NAME?",
      "Settings/MapStories/tea.xml:2: me has no Drop",
      "Settings/MapStories/tea.xml:3: there is no Tee in Settings/ThingDef; did you mean Tea?",
      "Settings/MapStories/tea.xml:4: there is no skill Farm; did you mean Farming?",
      "Settings/MapStories/tea.xml:5: there is no Item_Tae in Settings/ThingDef; did you mean Item_Tea?",
      "Settings/MapStories/tea.xml:6: script:1: ')' expected near <eof>",
      "Settings/MapStories/tea.xml:7: me has no AddMood; did you mean me.npcObj:AddMood?",
      "Settings/MapStories/tea.xml:8: me.npcObj has no AddMod; did you mean AddMood?",
      "Settings/MapStories/tea.xml:9: GMod.Home:Pay wants to know whom: GMod.Home:Pay(me, ...)",
      "Settings/MapStories/tea.xml:10: GMod.Home has no Paay; did you mean Pay?",
      "Settings/MapStories/tea.xml:11: there is no GMod.Hom",
      "Settings/MapStories/tea.xml:12: GameMain:GetMod(\"Tea\") has no Brew",
      "Settings/MapStories/tea.xml:13: DropAwardItem wants a name as its first value",
      "Settings/MapStories/tea.xml:14: nothing is put in the place of [NAM]; did you mean NAME?",
      "Settings/Npc/Mood/a.xml:3: this isn't saved as UTF-8",
      "Settings/Npc/Mood/a.xml: the game looks for <MoodDefs> in Settings/Npc/Moods",
      "Settings/Npc/Race/tea.xml:1: BaseFive has 3 numbers, and wants 5",
      "Settings/Practice/Gong/tea.xml:1: FiveBaseNeed has 2 numbers, and wants 5",
      "Settings/Practice/Gong/tea.xml:1: no method has the skill jiangdoa; did you mean jiangdao?",
      "Settings/Practice/Magic/tea.xml:1: there is no Awaek in Settings/Modifiers; did you mean Awake?",
      "Settings/ThingDef/tea.xml:2: there is no file Resources/pot.png",
      "Settings/ThingDef/tea.xml:3: there is no Gald in Settings/Npc/Moods; did you mean Glad?",
      "Settings/ThingDef/tea.xml:3: there is no GoodCheer in Settings/Npc/Moods; did you mean Glad?",
      "Settings/ThingDef/tea.xml:4: there is no Leaf in Settings/ThingDef",
      "Settings/ThingDef/tea.xml:5: Pot has no Type, and can't be found",
      "Settings/ThingDef/tea.xml:5: there is no ItmBase in Settings/ThingDef; did you mean ItemBase?",
      "Settings/ThingDef/tea.xml:5: the game knows no \"Foood\"; did you mean Food?",
      "Settings/ThingDef/tea.xml:6: Tea stands in Settings/ThingDef/tea.xml:2, too; the later one counts",
      "Settings/ThingDef/tea.xml:7: TempMin 30 is above TempMax 3",
      "Settings/ThingDef/tea.xml:7: \"-1\" is no value for GrowDays; it must be at least 0",
      "Settings/ThingDef/tea.xml:8: \"0\" is no value for count; it must be at least 1",
      "Settings/ThingDef/tea.xml:9: Charisma changes nobody here; the <BaseFive> of an effect that <Equip> names as "
      "its <Modifier> does",
      "Settings/ThingDef/tea.xml:11: Bush is no item, but a plant",
      "Settings/ThingDef/tea.xml:13: only hats and weapons have a ModPath; <ModelID> says how clothes look",
      "Settings/Ui/MainList/tea.xml:1: there is no Press in Settings/ThingDef",
      "Settings/Ui/MainList/tea.xml:1: no menu shows this: its Kind must be Builds or Commands",
      "Language/X/Settings/ThingDef/tea.xml:1: the text of a thing also names its Type: sParam=\"Item\", \"Building\" "
      "or "
      "\"Plant\"",
      "Language/X/Settings/ThingDef/tea.xml:1: there is no Ta in Settings/ThingDef",
      "Settings/PlantGroups/tea.txt:5: columns are parted by tabs, not by blanks",
      "Settings/PlantGroups/tea.txt:4: there is no Pto in Settings/ThingDef; did you mean Pot?",
      "Settings/ThingDef/tea.txt: the game reads definitions from files that end in .xml",
      "Settings/World/Events/tea.txt:3: there is no Tae in Settings/ThingDef; did you mean Tea?",
      "Settings/World/Events/tea.txt:5: EventItemDrop can't use Tea as its sParam1; did you mean sParam2?",
      "Settings/World/Events/tea.txt:7: EventNpc can't use Awake as its sParam1; did you mean fParam1 1?",
      "Settings/World/Events/tea.txt:8: EventAnimalAttack can't use Cat as its sParam2; did you mean sParam1?",
      "Settings/World/Events/tea.txt:9: EventWeather never comes without a name of Settings/Weather as its sParam1",
      "Settings/World/Events/tea.txt:10: there is no g_emNpcRichLable Ritch; did you mean Rich?",
      "Settings/World/Events/tea.txt:11: there is no 99 in Settings/World/Events",
      "Language/English/CodeDictionary.txt:3: columns are parted by tabs, not by blanks",
      "Scripts/cups.lua:1: this isn't saved as UTF-8",
      "Scripts/cups.lua:1: there is no Tae in Settings/ThingDef; did you mean Tea?",
      "Scripts/tea.lua:5: this isn't saved as UTF-8",
      "Scripts/tea.lua:2: there is no Tae in Settings/ThingDef; did you mean Tea?",
      "Scripts/tea.lua:3: there is no file Resources/Tea/pour.png",
      "On/Scripts/tea.lua:3: too hot",
      "On/Scripts/tea.lua:4: Scripts/home.lua:9: too cold",
      "Scripts/tea.lua:3: [Tea:Puor()]:1: too late",
  };
  // The whole list is compared, so a right name that is told by mistake fails the test just as a
  // missed one does.
  EXPECT_EQ(ModFaults::of(*mods().Mods["On"]), expected);
  const std::vector<std::string> doubtful{
      "Language/English: no language is called English; for English it must be OfficialEnglish, for Chinese cn",
      "Settings/Modifiers/tea.xml:1: AddP=\"10\" adds 1,000%; 10% is 0.1",
      "Settings/Modifiers/tea.xml:1: 30 in BaseFive adds 300%; 10% is 1",
      "Scripts/bells.LUA: the game runs scripts from files that end in .lua",
      "Scripts/bells.lua.txt: the game runs scripts from files that end in .lua"};
  // Remarks are kept apart from faults: they name what is probably, but not surely, a mistake.
  EXPECT_EQ(ModFaults::remarksOn(*mods().Mods["On"]), doubtful);
}

}  // namespace
