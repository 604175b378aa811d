/*
 * Checks how a language is found, chosen and read, and how its dictionaries reach texts and saves.
 * The fixture writes a small language called Test into the settings folder. A test then sets the
 * SystemLanguage preference and calls Init on a manager that has no language yet, which is what
 * happens at a start of the game. The manager, the preference and the translated texts of
 * GameDefine are global, so the fixture puts them back after each test.
 */
#include <filesystem>

#include "assets/own_text.h"
#include "assets/tf_mgr.h"
#include "assets/tf_mgr_sl.h"
#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/script/allowance.h"
#include "engine/app/preferences.h"
#include "game/define/game_define.h"
#include "save/records/sl_game.h"

using namespace Tolvaran;
namespace fs = std::filesystem;

namespace {

class Languages : public testing::Test {
 protected:
  Languages() {
    put("Config.xml",
        "<Languages><List><Language Name='Test'><SpaceConnect>true</SpaceConnect>"
        "<FamilyPostposition>true</FamilyPostposition></Language></List></Languages>");
    // The doubled backslash puts a backslash and an n into the file, which are read as a line
    // break. The row of "缺" has no value cell and that of "空" has an empty one: the first falls
    // back to its key, the second is translated to nothing. Value is the third column here but the
    // second in the next file.
    put("Test/CodeDictionary.txt", "Key\tNotes\tValue\n猫\\n狗\t\tcats\\nand dogs\n春\t\tspring\n缺\n空\t\t\n");
    // Files in the folder that is named like the dictionary add to it.
    put("Test/CodeDictionary/more.txt",
        "Key\tValue\n鸟\tbirds\n_结局\t/end\n_卡住时的存档\t_stuck\n是否确定退出游戏\tLeave?\n");
    put("Test/MapStoryDictionary.txt", "Key\tValue\n从前\tonce upon a time\n");
    TFMgr::Instance = new TFMgr;
  }
  ~Languages() override {
    fs::remove_all(GFileUtil::LocateFile("Settings"));
    Engine::Preferences::remove("SystemLanguage");
    // The fresh manager knows no Test language, so the texts translated next are the game's own
    // again.
    TFMgr::Instance = new TFMgr;
    GameDefine::translateTexts();
  }
  static void put(const std::string& name, const std::string& text) {
    std::string file = GFileUtil::LocateFile("Settings/Language/" + name);
    fs::create_directories(fs::path(file).parent_path());
    writeFile(file, text);
  }
};

}  // namespace

TEST_F(Languages, AreReadFromTheirDictionaries) {
  TFMgr::Instance->InitLanguages();
  EXPECT_TRUE(TFMgr::Instance->LagDefs.ContainsKey("OfficialEnglish"));  // the player's own stand beside the game's
  // Only stores the choice; the running manager keeps its language.
  TFMgr::Instance->SetLanguage("Test");
  EXPECT_TRUE(TFMgr::Instance->get_IsSimpleChinese());  // until the next start
  EXPECT_EQ(TFMgr::Instance->get_TargetLanguage(), "Test");
  // A new manager stands for the next start and takes its language from the stored preference.
  TFMgr::Instance = new TFMgr;
  TFMgr::Instance->Init();
  struct {
    const char *key, *expected;
  } cases[] = {{"猫\n狗", "cats\nand dogs"}, {"鸟", "birds"}, {"从前", "once upon a time"}, {"缺", "缺"}, {"空", ""}};
  for (auto& [key, expected] : cases) EXPECT_EQ(TFMgr::Get(key), expected);
  EXPECT_EQ(ownText("_结局"), "_结局");  // no file can be called "/end"
  EXPECT_EQ(ownText("_卡住时的存档"), "_stuck");
  EXPECT_EQ(ownText("是否确定退出游戏"), "Leave?");
  EXPECT_EQ(GameDefine::sessontxt[1], "spring");
  // FamilyPostposition puts the family name last, and SpaceConnect a space between the two.
  EXPECT_EQ(TFMgr::Instance->GetNpcFullName("Li", "Wei"), "Wei Li");
  // A full stop begins a sentence only if white space follows, so the path and the file name stay
  // as they are.
  EXPECT_EQ(TFMgr::Instance->SentenceFirstCapitalize("one day.  it rained, see ~/.local/rain.png.\nthen snow"),
            "One day.  It rained, see ~/.local/rain.png.\nThen snow");
  // Markup is stepped over, and the first letter behind it is raised.
  EXPECT_EQ(TFMgr::Instance->SentenceFirstCapitalize("<font color=red>a</font> day"), "<font color=red>A</font> day");
  // A line break alone begins no sentence.
  EXPECT_EQ(TFMgr::Instance->SentenceFirstCapitalize("it is in\n/home/a.b/.local"), "It is in\n/home/a.b/.local");
  // Abbreviations aren't known: the stop and space after "e.g." count as the end of a sentence.
  EXPECT_EQ(TFMgr::Instance->SentenceFirstCapitalize("one day.  it rained, and e.g. cats"),
            "One day.  It rained, and e.g. Cats");
}

TEST_F(Languages, ShippedSavesAreTranslatedWhereTheirTablesSay) {
  put("Test/SL/Settings/TeachFile/First/a_Dictionary.txt", "山\tmountain\n水\twater\n");
  // Both dictionaries translate "山"; the expected "mountain" shows that the first file wins.
  put("Test/SL/Settings/TeachFile/First/b_Dictionary.txt", "山\thill\n");
  // Each row names a field to translate. The last three lead nowhere in this save, as HotNpc holds
  // a single list, and must be passed over without an error.
  put("Test/SL/Settings/TeachFile/First/a_Config.txt",
      "g\tSeed\ng\tVersion\ng\tMapSize\ng\tWorld.areas.3.Name\ng\tHotNpc.7.x\ng\tNoSuch\n");
  Engine::Preferences::set("SystemLanguage", std::string("Test\nx\ny\n1"));
  TFMgr::Instance->Init();
  auto save = make<SaveLoad::SL_GAME>();
  save->Seed = "山", save->Version = "火", save->ModSave = "水";
  save->HotNpc = {List<int>{1}};
  // The save doesn't lie beneath the folder given last, so it stays untouched.
  TFMgr_SL::get_Instance()->Translate(save, "/Settings/TeachFile/First.save", "/Elsewhere");
  EXPECT_EQ(save->Seed, "山");
  TFMgr_SL::get_Instance()->Translate(save, "/Settings/TeachFile/First.save", "/Settings/TeachFile");
  // "火" is listed in the table but in no dictionary, "水" is in a dictionary but its field isn't
  // listed: both stay.
  EXPECT_EQ(save->Seed + save->Version + save->ModSave, "mountain火水");
}

// Its name would be several lines of the setting, and lead to any file.
TEST_F(Languages, OneThatIsCalledLikeNoFolderIsNotOffered) {
  // The character reference is read as a line break within the name.
  put("Config.xml", "<Languages><List><Language Name='Test&#10;../x'/></List></Languages>");
  TFMgr::Instance->InitLanguages();
  EXPECT_EQ(TFMgr::Instance->LagDefs.Count(), 1);  // the game's
}

// They are read before there is a menu in which their mod could be switched off.
TEST_F(Languages, WhatIsTooDearToReadIsLeftOut) {
  // The padding is 64 MiB of blanks against a limit of 1 MiB. Blanks are harmless to both formats,
  // so only the size can be the reason for leaving a file out.
  constexpr size_t Long = 64 << 20;  // more than other tests have left for the next one
  const size_t usual = std::exchange(Allowance::mostBytes, 1 << 20);
  put("Config.xml", "<Languages>" + std::string(Long, ' ') + "<List><Language Name='Test'/></List></Languages>");
  put("Test/SL/Settings/TeachFile/First/a_Dictionary.txt", "山\tmountain\n" + std::string(Long, '\n'));
  put("Test/SL/Settings/TeachFile/First/a_Config.txt", "g\tSeed\n");
  Engine::Preferences::set("SystemLanguage", std::string("Test\nx\ny\n1"));
  TFMgr::Instance->Init();
  auto save = make<SaveLoad::SL_GAME>();
  save->Seed = "山";
  TFMgr_SL::get_Instance()->Translate(save, "/Settings/TeachFile/First.save", "/Settings/TeachFile");
  // The limit is shared by the whole program, so it is put back before the results are looked at.
  Allowance::mostBytes = usual;
  EXPECT_FALSE(TFMgr::Instance->LagDefs.ContainsKey("Test"));
  EXPECT_EQ(save->Seed, "山");
}

// The running game goes on in Chinese, and so does the next start.
TEST_F(Languages, AMissingOneFallsBack) {
  Engine::Preferences::set("SystemLanguage", std::string("Gone\nx\ny\n1"));
  TFMgr::Instance->Init();
  EXPECT_EQ(TFMgr::Get("春"), "春");
  EXPECT_TRUE(Engine::Preferences::getText("SystemLanguage").starts_with("cn\n"));
}
