/*
 * Writes the player's global data, preferences and replays and checks what comes back after
 * reloads, damage, other owners, other keys and scripts that keep too much. A typical test puts a
 * new GlobleDataMgr into the static Instance, changes it, calls SaveData and then LoadData, and
 * fetches Instance again, since a pointer from before the load may be outdated. Instance and file
 * outlast a test, so tests set up or remove what they rely on. Calls in the scope of a ScriptActs
 * count as a script's and meet stricter limits.
 */
#include <filesystem>

#include "core/crypto/key_settings.h"
#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/files/ini.h"
#include "core/files/script_reach.h"
#include "core/files/unread_files.h"
#include "core/files/write_fence.h"
#include "core/json/players_record.h"
#include "core/script/limits.h"
#include "game/g_env.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "game/replay/replay_stream.h"
#include "online/player_data_mgr.h"
#include "save/globle_data_mgr.h"
#include "save/kept_by_scripts.h"
#include "save/my_player_prefs.h"
#include "save/player_file.h"
#include "story/progress/achievement_mgr.h"
#include "ui/framework/input_key_data.h"
#include "world/schools/school_globle_mgr.h"

using namespace Tolvaran;

TEST(GlobleDataMgr, ComesBackFromItsFile) {
  GlobleDataMgr::Instance = new GlobleDataMgr;
  auto data = GlobleDataMgr::Instance;
  data->SetFloat("a", 2.7f);
  data->SetString("a", "text");
  data->SetInt("b", 2, false);
  EXPECT_TRUE(data->AddNewFood("rice"));
  EXPECT_FALSE(data->AddNewFood("rice"));
  data->SetMiniHelp(7);
  // The index runs from 1 to 5 and begins again, so the sixth call gives 1 and the next one would
  // give 2.
  for (int expected : {1, 2, 3, 4, 5, 1}) EXPECT_EQ(data->GetAutoSaveIndex(), expected);
  GlobleDataMgr::SaveData();

  GlobleDataMgr::LoadData();
  data = GlobleDataMgr::Instance;
  // 2.7 is cut to 2, and the text under the same key is stored apart from it.
  EXPECT_EQ(data->GetInt("a"), 2);
  EXPECT_EQ(data->GetString("a"), "text");
  EXPECT_EQ(data->GetInt("b"), 2);
  EXPECT_TRUE(data->CheckMiniHelp(7));
  EXPECT_EQ(data->GetAutoSaveIndexNoAdd(), 2);
  EXPECT_FALSE(data->modifier);
  // Deleting a key removes its number as well as its text, so both getters fall back to their
  // defaults.
  data->DeleteKey("a");
  EXPECT_EQ(data->GetString("a", "gone"), "gone");
  EXPECT_EQ(data->GetInt("a", 5), 5);
}

TEST(GlobleDataMgr, EmptyEntriesOfADamagedFileCostNothingElse) {
  const std::string file = GlobleDataMgr::get_path().str() + "/GlobalData.gsave";
  auto mine = make<GameUlt::FileHead>();
  // The head has to name this player; otherwise the file would be passed over as somebody else's
  // and its entries never tried.
  mine->UserID = GameUlt::get_FileHeadUserID();
  PlayerFile{mine, R"({"PlayerSchools": {"a": null, "Cloud": {"Name": "Cloud Gate"}}, "NpcDatas": [null, {"age": 7}],
                       "InputKeyDatas": {"a": null}, "NewFood": ["rice"], "BlueprintLabel": null, "AutoSave": -9})"}
      .write(file, KeySettings::current().PlayerData);
  GlobleDataMgr::LoadData();
  auto& data = *GlobleDataMgr::Instance;
  EXPECT_EQ(data.PlayerSchools.Count(), 1);
  EXPECT_EQ(data.PlayerSchools["Cloud"]->Name, "Cloud Gate");
  // The null before it is dropped, so the NPC of age 7 moves from place 1 to 0. The check must
  // stop the test here if the list is empty, as the next line reads its first element.
  ASSERT_EQ(data.NpcDatas.Count(), 1);
  EXPECT_EQ(data.NpcDatas[0]->age, 7);
  EXPECT_TRUE(data.InputKeyDatas.empty());
  EXPECT_EQ(data.NewFood[0], "rice");
  // The stored -9 is outside the cycle of 1 to 5, which therefore starts anew.
  EXPECT_EQ(data.GetAutoSaveIndex(), 1);
}

// Merges two machines' changes to a common file. The first write makes the common state, the
// second stands for the other machine. Then the common file is put back and loaded, theirs is laid
// over it behind the game's back, and the last write has to join its own changes with what it
// finds there.
TEST(GlobleDataMgr, TakesInWhatAnotherMachineHasWritten) {
  const std::string file = GlobleDataMgr::get_path().str() + "/GlobalData.gsave";
  GlobleDataMgr::Instance = new GlobleDataMgr;
  auto write = [](auto change) {
    change(*GlobleDataMgr::Instance);
    GlobleDataMgr::SaveData();
  };
  write([](auto& data) {
    data.SetInt("theirs", 1), data.SetInt("ours", 1), data.SetInt("gone", 1), data.SetInt("off", 1);
  });
  const auto before = readFile(file);
  write([](auto& data) {
    data.SetInt("theirs", 2), data.SetInt("off", 0), data.AddNewFood("rice"), data.AddStringS("seen", "sea");
  });
  const auto theirs = readFile(file);
  // Instance must know only the common state before it makes its own changes, or theirs would
  // already be in memory and nothing would need merging.
  writeFile(file, *before);
  GlobleDataMgr::LoadData();
  writeFile(file, *theirs);
  write([](auto& data) { data.SetInt("ours", 2), data.DeleteKey("gone"), data.AddNewFood("fish"); });
  GlobleDataMgr::LoadData();
  auto& data = *GlobleDataMgr::Instance;
  EXPECT_EQ(data.GetInt("theirs"), 2);
  EXPECT_EQ(data.GetInt("ours"), 2);
  // The default 5 tells a stored 0 from a lost entry: the other machine has set the value to 0,
  // not deleted it.
  EXPECT_EQ(data.GetInt("off", 5), 0);
  // Their file still has 1 here, but the deletion made on this side wins.
  EXPECT_EQ(data.GetInt("gone"), 0);
  // Lists are united: rice comes from the other machine and fish from this one.
  EXPECT_EQ(data.NewFood.Count(), 2);
  EXPECT_TRUE(data.GetStringS("seen").Contains("sea"));
}

// A friend's settings may lie in the player's folder for an evening. Earlier versions wrote with their keys.
TEST(GlobleDataMgr, OutlivesSettingsWithOtherKeys) {
  const std::string settings = GFileUtil::LocateFile("Settings"),
                    text = "[Keys]\nPlayerData=a\nUserHead=b\nSaltKey=0123456789abcdef";
  // Each call expects the number that the one before has left and stores one more, so a load that
  // fails anywhere in the chain shows up as a wrong count.
  const auto games = [](int expected) {
    GlobleDataMgr::LoadData();
    EXPECT_EQ(GlobleDataMgr::Instance->GetInt("games"), expected);
    GlobleDataMgr::Instance->SetInt("games", expected + 1);
    GlobleDataMgr::SaveData();
  };
  const KeySettings usual = KeySettings::current();
  GlobleDataMgr::Instance = new GlobleDataMgr;
  // The first file is written with the friend's keys, as if by an earlier version, and the usual
  // ones are put back before anything is read.
  KeySettings::current().Load(KIniReader::OpenString(text));
  GlobleDataMgr::Instance->SetInt("games", 1);
  GlobleDataMgr::SaveData();
  KeySettings::current() = usual;
  std::filesystem::create_directories(settings);
  writeFile(settings + "/genv.txt", text);
  GEnv::ReadEnv();
  int length = 0;
  EXPECT_TRUE(GameUlt::GetFileHead(GlobleDataMgr::get_path() + "/GlobalData.gsave", length)) << "it is everybody's";
  // The first call reads the file made with the friend's keys, the second what was saved while the
  // settings lie in the folder, and the third, further down, the same data after they are gone.
  games(1);
  games(2);
  std::filesystem::remove_all(settings);
  GEnv::ReadEnv();
  games(3);
}

TEST(GlobleDataMgr, IsFilledByNoGame) {
  GlobleDataMgr::Instance = new GlobleDataMgr;
  auto data = GlobleDataMgr::Instance;
  // One character more than a name may have. Entries called so must be missing after the reload,
  // while their neighbours stay.
  const std::string tooLong(PlayersRecord::LongestName + 1, 'x');
  auto sect = make<SchoolData>();
  sect->Name = "Cloud Gate";
  data->PlayerSchools[tooLong] = sect;
  data->PlayerSchools["Cloud"] = sect;
  data->AddNewFood(tooLong);
  data->AddNewFood("rice");
  data->InputKeyDatas[tooLong] = make<InputKeyData>();
  {
    ScriptActs script;
    PlayerDataMgr::Instance()->PlayerAchievementData = make<PlayerAchievementData>();
    auto deeds = make<AchievementMgr>();
    // A script asks for 10'000 in steps of 1, and part of it must be refused.
    for (int i = 0; i < 10'000; ++i) deeds->AddCount(AchievementMgr::Kind::Fish_Count, 1, true);
    EXPECT_LT(deeds->GetCount(AchievementMgr::Kind::Fish_Count), 10'000);
    EXPECT_FALSE(data->AddNewFood(std::string(PlayersRecord::MostOfGame, 'x')));
    // The million only ends the loop if nothing is ever refused. The room of one game should hold
    // more than 1000 such names but fewer than 10'000.
    int i = 0;
    while (i < 1'000'000 && data->AddNewFood("Food_" + std::to_string(i))) ++i;
    EXPECT_LT(i, 10'000);
    EXPECT_GT(i, 1000);
    // A new game gives scripts fresh room, so a short name is accepted again at once.
    PlayersRecord::beginGame();
    EXPECT_TRUE(data->AddNewFood("tea"));
  }
  GlobleDataMgr::SaveData();
  GlobleDataMgr::LoadData();
  data = GlobleDataMgr::Instance;
  EXPECT_EQ(data->PlayerSchools.Count(), 1);
  EXPECT_EQ(data->PlayerSchools["Cloud"]->Name, "Cloud Gate");
  EXPECT_EQ(data->NewFood[0], "rice");
  EXPECT_EQ(data->InputKeyDatas.Count(), 0);
}

TEST(GlobleDataMgr, KeepsWhatThePlayerSetsWhenItIsFull) {
  GlobleDataMgr::Instance = new GlobleDataMgr;
  auto& data = *GlobleDataMgr::Instance;
  const std::string letters(900, '\1');  // in the file six times as long
  {
    ScriptActs script;
    EXPECT_ANY_THROW(data.SetString("Mod.x", std::string(1 << 20, '\1')));
    // The name has 904 characters. Counted once, 904 + MostOfOne - 1000 would stay 96 below the
    // limit; a refusal needs it to be counted for the number too.
    const Str both = "Mod." + std::string(900, 'x');
    data.SetInt(both, 1);
    EXPECT_ANY_THROW(data.SetString(both, std::string(KeptByScripts::MostOfOne - 1000, 'x')));
    const std::string text(100'000, 'x');
    const auto fill = [&] {
      // A hundred texts of 100'000 make ten million characters, and somewhere on the way a call
      // has to throw.
      for (int i = 0; i < 100; ++i) data.SetString("Mod.Bad." + std::to_string(i), text);
    };
    EXPECT_ANY_THROW(fill());
  }
  for (size_t i = 0; i < PlayersRecord::MostBytes / letters.size() / 6; ++i) {
    auto sect = make<SchoolData>();
    sect->Name = letters;
    data.PlayerSchools[std::to_string(i)] = sect;
  }
  // Added last and by the player's own side, these two must survive even though the record is too
  // full to keep everything.
  data.PlayerSchools["Cloud"] = make<SchoolData>();
  data.SetInt("PlayersChoice", 1);
  GlobleDataMgr::SaveData();
  GlobleDataMgr::LoadData();
  EXPECT_EQ(GlobleDataMgr::Instance->GetInt("PlayersChoice"), 1);
  EXPECT_TRUE(GlobleDataMgr::Instance->PlayerSchools.ContainsKey("Cloud"));
}

TEST(KeptByScripts, AreDroppedWhereOneModHasTooMuch) {
  auto values = Dict<Str, Str>::make();
  KeptByScripts::Keepers keepers = KeptByScripts::Keepers::make();
  values["Mod.Evening"] = std::string(KeptByScripts::MostBytes, 'x');
  keepers["Mod.Evening"] = "Bell";
  values["Mod.Old"] = std::string(KeptByScripts::MostBytes, 'x');  // nobody knows whose it is
  values["Mod.Song"] = "years of work";
  keepers["Mod.Song"] = "Chime";
  // Bell's value and the one without a keeper each have the size of the whole allowance and go.
  // Chime's small one stays, and the keeper of a dropped value is dropped with it.
  KeptByScripts::dropExcess(keepers, values);
  EXPECT_EQ(values.Count(), 1);
  EXPECT_EQ(values["Mod.Song"], "years of work");
  EXPECT_EQ(keepers.Count(), 1);
}

TEST(KeptByScripts, GiveWayWhereTheirModIsGone) {
  auto values = Dict<Str, Str>::make();
  KeptByScripts::Keepers keepers = KeptByScripts::Keepers::make();
  const auto keep = [&](const std::string& name, size_t size) {
    ScriptActs script;
    // The check comes before the value is stored, because it may first remove others from the same
    // maps to make room.
    KeptByScripts::check(name, Str(std::string(size, 'x')), keepers, values);
    values[name] = std::string(size, 'x');
  };
  // Thirty packs with an eighth of MostOfOne each hold 3.75 times what one may have.
  for (int i = 0; i < 30; ++i) {  // each leaves the others some room
    const std::string pack = "Mod.Pack" + std::to_string(i);
    values[pack] = std::string(KeptByScripts::MostOfOne / 8, 'x');
    keepers[pack] = "Pack" + std::to_string(i);
  }
  keep("Mod.Song", 1000);
  EXPECT_EQ(values.Count(), 31);
  // Now room is needed, and all thirty packs give way. The two songs remain, together 1000 below
  // MostOfOne without their names, and no keeper is left.
  keep("Mod.Songs", KeptByScripts::MostOfOne - 2000);
  EXPECT_EQ(values.Count(), 2);
  EXPECT_EQ(keepers.Count(), 0);
}

TEST(GlobleDataMgr, LeavesOtherPlayersFilesAlone) {
  GlobleDataMgr::Instance = new GlobleDataMgr;
  GlobleDataMgr::Instance->SetInt("mine", 1);
  GlobleDataMgr::SaveData();
  Str file = GlobleDataMgr::get_path() + "/GlobalData.gsave";
  GameUlt::DoBindFileHeadToUser(file, "somebody else");
  auto before = readFile(file.str());
  // Without an instance, the load can't fall back on the 1 that is still in memory.
  GlobleDataMgr::Instance = nullptr;
  GlobleDataMgr::LoadData();
  EXPECT_EQ(GlobleDataMgr::Instance->GetInt("mine"), 0);
  GlobleDataMgr::Instance->SetInt("mine", 2);
  GlobleDataMgr::SaveData();
  // The other player's file keeps its bytes, yet the load below finds the 2, so this player's data
  // must have gone to a file of its own.
  EXPECT_EQ(readFile(file.str()), before);
  GlobleDataMgr::Instance = nullptr;
  GlobleDataMgr::LoadData();
  EXPECT_EQ(GlobleDataMgr::Instance->GetInt("mine"), 2);
  // A file bound to somebody else would get in the way of later tests.
  std::filesystem::remove(file.str());
}

TEST(GlobleDataMgr, PutsADamagedFileAside) {
  std::string file = GlobleDataMgr::get_path().str() + "/GlobalData.gsave";
  std::filesystem::create_directories(GlobleDataMgr::get_path().str());
  UnreadFiles::takeDamaged();  // of other tests
  // The second round finds the first name taken and needs another. The text of each file is its
  // expected ending, so a mix-up of the two would show.
  for (const char* aside : {".damaged", ".damaged2"}) {
    writeFile(file, aside);
    GlobleDataMgr::LoadData();
    EXPECT_EQ(UnreadFiles::takeDamaged(), file + aside) << "the player is told";
    GlobleDataMgr::SaveData();
    EXPECT_EQ(readFile(file + aside), aside);
    EXPECT_NE(readFile(file), aside);
  }
  std::filesystem::remove(file);
  GlobleDataMgr::LoadData();
  EXPECT_EQ(UnreadFiles::takeDamaged(), "") << "at the first start there is none";
}

TEST(GlobleDataMgr, ComesAlongToAnotherMachine) {
  GlobleDataMgr::Instance = new GlobleDataMgr;
  GlobleDataMgr::Instance->SetInt("mine", 1);
  GlobleDataMgr::SaveData();
  // An owner of 32 characters is accepted as this player on another machine, unlike the words used
  // in LeavesOtherPlayersFilesAlone.
  GameUlt::DoBindFileHeadToUser(GlobleDataMgr::get_path() + "/GlobalData.gsave", std::string(32, 'a'));
  GlobleDataMgr::Instance = nullptr;
  GlobleDataMgr::LoadData();
  EXPECT_EQ(GlobleDataMgr::Instance->GetInt("mine"), 1);
}

TEST(MyPlayerPrefs, KeepTheirValues) {
  MyPlayerPrefs::set_Instance(nullptr);
  EXPECT_EQ(MyPlayerPrefs::GetInt("fps", 1), 1);
  MyPlayerPrefs::SetInt("fps", 2);
  MyPlayerPrefs::SetFloat("fps", 0.5f);
  MyPlayerPrefs::Save();
  // Dropping the instance makes the next getter read the file instead of memory.
  MyPlayerPrefs::set_Instance(nullptr);
  EXPECT_EQ(MyPlayerPrefs::GetInt("fps"), 2);
  EXPECT_EQ(MyPlayerPrefs::GetFloat("fps"), 0.5f);
  MyPlayerPrefs::DeleteKey("fps");
  EXPECT_FALSE(MyPlayerPrefs::HasKey("fps"));
}

TEST(PlayerFile, WritesSomeSecondsLaterWhatScriptsWantKept) {
  GlobleDataMgr::Instance = new GlobleDataMgr;
  const std::string file = GlobleDataMgr::get_path().str() + "/GlobalData.gsave";
  std::filesystem::remove(file);
  const auto keep = [](int bells) {
    ScriptActs script;
    GlobleDataMgr::Instance->SetInt("Mod.Bells", bells);
    GlobleDataMgr::SaveData();
    MyPlayerPrefs::SetInt("Mod.Bells", bells);
    MyPlayerPrefs::Save();
  };
  keep(1);
  PlayerFile::writeWhatWaits(3);
  // The wait counts from the first save and isn't started again by this one: 3 seconds after
  // keep(1) there is no file, but 3 seconds after keep(2), 6 in all, there is. It then holds the
  // newer value.
  keep(2);
  EXPECT_FALSE(std::filesystem::exists(file));
  PlayerFile::writeWhatWaits(3);
  GlobleDataMgr::LoadData();
  MyPlayerPrefs::set_Instance(nullptr);
  EXPECT_EQ(GlobleDataMgr::Instance->GetInt("Mod.Bells"), 2);
  EXPECT_EQ(MyPlayerPrefs::GetInt("Mod.Bells"), 2);
}

TEST(ReplayStream, TakesNoMoreOfTheDiskThanScriptsMay) {
  const int64_t before = ScriptLimits::mostBytesWritten - 10'000;
  Str text = std::string(1000, 'x');
  // Only 10'000 bytes are left to scripts, so twenty texts of 1000 characters can't fit. The count
  // outlives the test and is therefore taken back at the end.
  takeMoreRoom("earlier files", before);
  {
    ReplayStream stream(GFileUtil::LocateFile("full.replay"), ReplayStream::Way::Write);
    EXPECT_THROW(for (int i = 0; i < 20; ++i) stream.pass(text), std::system_error);
  }
  takeMoreRoom("earlier files", -before);
}
