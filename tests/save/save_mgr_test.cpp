/*
 * Saves a tiny record through SaveMgr and checks which files stay in a slot, which give way and
 * when the game moves on to a new slot. GameWatch links the steps: after a save its LoadFile and
 * LoadFileID name what was written, and the fixture's load, file and files follow them. A save
 * with isNew opens a slot and later ones go on in it. The destructor clears these fields, or the
 * next test would continue in this one's slot. Several tests rewrite the head of a finished save
 * to stand for another clock, version, machine or owner.
 */
#include "save/save_mgr.h"
#include "core/files/file_util.h"

#include <sys/resource.h>

#include <csignal>
#include <filesystem>

#include "core/crypto/crypto.h"
#include "core/crypto/key_settings.h"
#include "core/files/file_io.h"
#include "core/files/ini.h"
#include "core/files/script_reach.h"
#include "core/script/faults.h"
#include "core/state/raised.h"
#include "core/text/date.h"
#include "core/time/machine.h"
#include "core/time/ticks.h"
#include "engine/app/preferences.h"
#include "game/enums/game_mode.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "game/stage/stage.h"
#include "save/cloud_slot_head.h"
#include "save/enums/cloud_save_state.h"
#include "save/records/sl_int_list.h"
#include "save/records/sl_teach.h"
#include "save/save_map_helper.h"
#include "save/seven_zip_helper.h"
#include "save/slot_saves.h"
#include "tests/support/run_task.h"

using namespace Tolvaran;
namespace fs = std::filesystem;

// Saves of a tiny record in place of a game.
struct Saves : testing::Test {
  Saves() {
    SaveMgr::Instance = new SaveMgr;
    watch = GameWatch::Instance();
  }
  ~Saves() {
    SaveMgr::Instance = nullptr;
    watch->LoadFile = "";
    watch->LoadFileID = 0;
  }
  // The record holds two Finished entries, so a test that saves another number of them can tell
  // which save it has loaded.
  Ref<SaveHead> save(const char* name, bool isNew, int automatic = 0) {
    return SaveMgr::Instance->Save(R"({"Finished":[3,1]})", isNew, name, automatic, g_emGameMode::Normal);
  }
  std::vector<std::string> files() const {
    std::vector<std::string> names;
    // Folders such as the picture cache are left out, and the names are sorted below because a
    // directory is listed in no fixed order.
    for (auto& entry : fs::directory_iterator(SaveMgr::slotFolder(watch->LoadFileID).str()))
      if (entry.is_regular_file()) names.push_back(entry.path().filename().string());
    std::sort(names.begin(), names.end());
    return names;
  }
  Ref<SL_TEACH> load() { return SaveMgr::Instance->Load<SL_TEACH>(watch->LoadFile); }
  std::string file() const { return SaveMgr::fileOf(watch->LoadFile).str(); }

  GameWatch* watch;
  Raised afterMods{Faults::afterMods, false};
};

// A mod may be off for an evening, or have a mistake in one version.
TEST_F(Saves, StayWholeWhileTheGameLacksSomeOfTheirThings) {
  const List<Str> lost{"Item_OfAMod"};
  save("sect", true);
  const int64_t whole = watch->LoadFileID;
  load();
  EXPECT_TRUE(SaveMgr::noteLost(lost));
  // Something was lost on loading, so this save opens a new slot and the old one keeps the mod's
  // item. The save after it may stay in the new slot, as nothing more is lost there.
  save("sect", false);
  const int64_t poorer = watch->LoadFileID;
  EXPECT_NE(poorer, whole);
  load();
  EXPECT_FALSE(SaveMgr::noteLost(lost)) << "it has none of them any more";
  save("sect", false);
  EXPECT_EQ(watch->LoadFileID, poorer);
}

TEST_F(Saves, ComeBackAndKeepTheirSlot) {
  Ref head = save("first", true);
  ASSERT_TRUE(head);
  int64_t slot = watch->LoadFileID;
  EXPECT_EQ(load()->Finished.Count(), 2);
  int length = 0;
  EXPECT_EQ(GameUlt::GetSaveHead(file(), length)->file, "first");

  save("first", false);
  EXPECT_EQ(watch->LoadFileID, slot);
  EXPECT_EQ(files(), std::vector<std::string>{"first.save"});
}

TEST_F(Saves, OnlyThreeAutomaticOnesStay) {
  save("main", true);
  // With three automatic ones allowed, d pushes out a, and e pushes out b. The main save isn't
  // counted.
  for (auto name : {"a", "b", "c", "d", "e"}) save(name, false, 1);
  EXPECT_EQ(files(), (std::vector<std::string>{"c.save", "d.save", "e.save", "main.save"}));
  const ScriptActs script;
  const GameActs itself;  // which saves before a script's journey
  // For a script the latest one gives way instead of the oldest, so that it can't push out the
  // player's c and d however often it saves.
  for (auto name : {"f", "g", "h"}) save(name, false, 1);
  EXPECT_EQ(files(), (std::vector<std::string>{"c.save", "d.save", "h.save", "main.save"})) << "made within minutes";
}

TEST_F(Saves, TheOldestAutomaticOnesGoWhateverTheClockSays) {
  save("main", true);
  for (auto name : {"a", "b", "c"}) save(name, false, 1);
  int length = 0;
  Ref tomorrow = GameUlt::GetSaveHead(file(), length);
  // c now claims to be from tomorrow, as after a clock was set back. It must neither outstay its
  // turn nor cost the later d and e their places.
  tomorrow->SaveTicks += Ticks(std::chrono::hours(24)).count();
  // The new head may differ in length, so the file is put together from it and the old body, which
  // begins at length.
  writeFile(file(), GameUlt::SaveHeadText(tomorrow) + readFile(file())->substr(size_t(length)));
  for (auto name : {"d", "e"}) save(name, false, 1);
  EXPECT_EQ(files(), (std::vector<std::string>{"c.save", "d.save", "e.save", "main.save"}));
}

TEST_F(Saves, TheFurthestStaysUntilTheGameGetsBeyondIt) {
  save("main", true);
  const auto saveAt = [&](const char* name, float time) {
    // The head can only be changed once the save is written, so the slot was already thinned out
    // with the old GameTime.
    save(name, false, 1);
    int length = 0;
    Ref head = GameUlt::GetSaveHead(file(), length);
    head->GameTime = time;
    SaveMgr::writeHead(file(), head);
  };
  for (auto name : {"a", "b"}) saveAt(name, 50);
  for (auto name : {"c", "d", "e"}) saveAt(name, 10);  // played on from an earlier save
  // By age alone b would have gone. It is the later of the two that got to 50, so it stays beside
  // the newest two, d and e.
  EXPECT_EQ(files(), (std::vector<std::string>{"b.save", "d.save", "e.save", "main.save"}));
  // At 60 the game has passed b, which now goes by age like the others.
  for (auto name : {"f", "g", "h"}) saveAt(name, 60);
  EXPECT_EQ(files(), (std::vector<std::string>{"f.save", "g.save", "h.save", "main.save"}));
}

TEST_F(Saves, ThoseOfALaterVersionStay) {
  save("main", true);
  const int64_t slot = watch->LoadFileID;
  int length = 0;
  Ref head = GameUlt::GetSaveHead(file(), length);
  // This stands for a save of a later version, which the next save under its name must not
  // overwrite.
  head->V = 99;
  SaveMgr::writeHead(file(), head);
  save("main", false);
  EXPECT_NE(watch->LoadFileID, slot);
}

// The game is still open here, and the folder is kept in step with another machine's.
TEST_F(Saves, WhatAnotherMachineHasSavedMeanwhileStays) {
  for (const int automatic : {0, 1}) {
    save("main", true);
    save("a", false, automatic);
    const int64_t slot = watch->LoadFileID;
    const std::string theirs = file();
    int length = 0;
    Ref head = GameUlt::GetSaveHead(theirs, length);
    head->C1 = "another";
    SaveMgr::writeHead(theirs, head);
    const auto before = readFile(theirs);
    // By hand the save has the same name as theirs, automatically a new one. In both cases the
    // whole slot is left alone and a new one begins.
    save(automatic ? "b" : "a", false, automatic);
    EXPECT_NE(watch->LoadFileID, slot);
    EXPECT_EQ(readFile(theirs), before);
    const int64_t next = watch->LoadFileID;
    // Only the first save after the discovery moves; this one stays in the slot that it opened.
    save("c", false, 1);
    EXPECT_EQ(watch->LoadFileID, next);
  }
}

TEST_F(Saves, ReadOnlyOnesStay) {
  save("main", true);
  const int64_t slot = watch->LoadFileID;
  save("a", false, 1);
  const std::string kept = file();
  fs::permissions(kept, fs::perms::owner_read);
  // Four more would normally push out the first, but it is read-only. The last one wants its very
  // name and is called aa instead.
  for (auto name : {"b", "c", "d", "e", "a"}) save(name, false, 1);
  EXPECT_TRUE(fs::exists(kept));
  EXPECT_EQ(watch->LoadFile, Str(std::to_string(slot) + "/aa"));
  fs::permissions(SaveMgr::fileOf(std::to_string(slot) + "/main").str(), fs::perms::owner_read);
  // A save by hand keeps its name, so with a read-only file in its place it has to go to a new
  // slot.
  save("main", false);
  EXPECT_NE(watch->LoadFileID, slot);
}

TEST_F(Saves, ChangedOrForeignOnesAreRefused) {
  save("game", true);
  std::string bytes = *readFile(file());
  std::string changed = bytes;
  // The record ends in 1]}, so this turns the 1 into a 2. The text remains well-formed, and only a
  // check of the contents can notice the change.
  changed[changed.size() - 3] = '2';
  writeFile(file(), changed);
  EXPECT_FALSE(load());
  EXPECT_EQ(GameWatch::ErrCode, 1);

  // With the genuine bytes back, the owner alone is wrong, which is told apart by its own error
  // code.
  writeFile(file(), bytes);
  SaveMgr::DoBindToUser(file(), "somebody else");
  EXPECT_FALSE(load());
  EXPECT_EQ(GameWatch::ErrCode, 3);
  // Without the check of the owner the same file loads, so nothing else is wrong with it.
  EXPECT_TRUE(SaveMgr::Instance->Load<SL_TEACH>(watch->LoadFile, false));
}

TEST_F(Saves, WithoutAnAccountTheyLoadAnywhere) {
  save("game", true);
  // Another ID on this machine has the same effect as carrying the save to another one.
  writeFile(GFileUtil::LocateFile("player.id"), std::string(32, 'b'));
  EXPECT_TRUE(load());
  SaveMgr::DoBindToUser(file(), std::string(32, 'a'));  // as the first versions did on another machine
  EXPECT_TRUE(load());
  // Later tests would otherwise run under this ID.
  std::filesystem::remove(GFileUtil::LocateFile("player.id"));
}

TEST_F(Saves, DamagedHeadIsKeptAndTheGameGoesOnInANewSlot) {
  save("game", true);
  int64_t slot = watch->LoadFileID;
  std::string damaged = file();
  writeFile(damaged, "no head at all");
  EXPECT_FALSE(load());
  // The old file has the name this save would take. As its head can't be read, it is left as it is
  // and the save goes elsewhere.
  ASSERT_TRUE(save("game", false));
  EXPECT_NE(watch->LoadFileID, slot);
  EXPECT_EQ(*readFile(damaged), "no head at all");
  EXPECT_TRUE(load());
}

TEST_F(Saves, ArentLostBehindAllThatAStrangerHasPutBesideHis) {
  save("m", true);
  const int64_t slot = watch->LoadFileID;
  // From a to q these are 17 files of 1 MiB without a readable head, and the ! sorts their names
  // before the player's own.
  for (char name = 'a'; name < 'r'; ++name)
    writeFile(SaveMgr::slotFolder(slot).str() + "/!" + name + ".save", std::string(1 << 20, 'A'));
  for (auto name : {"evening", "night"}) save(name, false, 1);
  EXPECT_NE(watch->LoadFileID, slot);
  EXPECT_EQ(SlotSaves(watch->LoadFileID).automatic.size(), 1u);
}

TEST_F(Saves, AnAutomaticOneNeverTakesTheMainSavesPlace) {
  save("12241800", true);
  int64_t slot = watch->LoadFileID;
  // The name is taken by the main save, so an a is appended.
  save("12241800", false, 1);
  EXPECT_EQ(files(), (std::vector<std::string>{"12241800.save", "12241800a.save"}));

  // Once the main save is damaged, the automatic ones leave the slot too. Both end up in the same
  // new one, so the second doesn't move again.
  writeFile(SaveMgr::fileOf(std::to_string(slot) + "/12241800").str(), "damaged");
  save("a", false, 1);
  save("b", false, 1);
  EXPECT_NE(watch->LoadFileID, slot);
  EXPECT_EQ(files(), (std::vector<std::string>{"a.save", "b.save"}));
}

// Paints a number; below 0 there is no room for it on the disk, and below -1 nothing can be painted.
struct Painted : Stage {
  struct Ground : MapPicture {
    // Painting happens at the call and writing in the function that is returned, so either can
    // fail by itself. The function holds copies of number and folder and doesn't depend on later
    // changes of the map.
    std::function<void()> SaveRender(const Str& folder) override {
      if (number < -1) throw std::runtime_error("no picture");
      return [number = number, folder = folder.str()] {
        if (number < 0) throw std::runtime_error("full");
        fs::create_directories(folder);
        writeFile(folder + "/ground", std::to_string(number));
      };
    }
    int number = 0;
  };
  MapPicture* get_MapPicture() override { return ground; }
  // Even a message that can't be shown must not stop a save.
  void ShowLoading(const Str&, const Str&, const Str&) override { throw std::runtime_error("no note"); }
  Ref<Ground> ground = new Ground;
};

TEST_F(Saves, HaveThePictureOfTheirOwnMapOrNone) {
  Ref stage = new Painted;
  Stage::Set(stage);
  auto saveAs = [&](int number) {
    stage->ground->number = number;
    watch->set_CoroutineTip(std::to_string(number));  // a save begins with it
    // Only the first call opens a slot. The others save over the same file, so a picture of the
    // former map could be left behind.
    EXPECT_TRUE(save("main", watch->LoadFileID == 0));
    return readFile(SaveMgr::GetSaveCacheDir().str() + "/ground").value_or("none");
  };
  EXPECT_EQ(saveAs(1), "1");  // complete when the save is, so that the slot may be deleted
  EXPECT_EQ(saveAs(2), "2");
  // The note in the folder says which save the picture belongs to. If it names another, the folder
  // is treated as if there were none.
  writeFile(SaveMgr::GetSaveCacheDir().str() + "/of.txt", "another save");  // somebody has mixed up the folders
  EXPECT_TRUE(SaveMgr::GetSaveCacheDir().empty());
  // The save succeeds without its picture, and the 2 from before must be gone, as it would show
  // the wrong map.
  EXPECT_EQ(saveAs(-1), "none");
  EXPECT_EQ(saveAs(-2), "none");
  Stage::Set(nullptr);
  watch->set_CoroutineTip({});
}

// It is made on the thread that writes, where nobody can be told of anything.
TEST_F(Saves, AreWrittenEvenIfTheDaysCopyFails) {
  struct Heard : Stage {
    void ShowTip(const Str& text) override { tip = text; }
    Str tip;
  };
  Ref stage = new Heard;
  Stage::Set(stage);
  const std::string copies = GFileUtil::GetSaveFolder() + "/BeforeMods";
  save("main", true);
  auto saveAgain = []() -> Task<> {
    co_await SaveMgr::Instance->SaveOnThread(R"({"Finished":[4]})", false, "main", 0, g_emGameMode::Normal, 0, false);
  };
  fs::remove_all(copies);
  // A file where the folder of copies should be makes the copy fail, whatever rights the program
  // has.
  writeFile(copies, "in its place");
  runTask(saveAgain());
  // One entry instead of two shows that the new record was written despite the failure, and the
  // tip has to name the path that caused it.
  EXPECT_EQ(load()->Finished.Count(), 1);
  EXPECT_NE(stage->tip.sv().find(copies), std::string::npos);

  fs::remove(copies);
  stage->tip = {};
  // The day's copy is taken before the save is replaced, so it must equal the file as it is now
  // and not the one written next.
  const auto former = readFile(file());
  runTask(saveAgain());
  const std::string kept = copies + formatDate(Machine::now(), "/yyyy-MM-dd/") + std::to_string(watch->LoadFileID);
  EXPECT_EQ(readFile(kept + "/main.save"), former);
  EXPECT_TRUE(stage->tip.empty());
  Stage::Set(nullptr);
}

TEST_F(Saves, NamesDontLeaveTheirSlot) {
  EXPECT_FALSE(save("../away", true));
  // With the ending appended, two dots become the harmless file name ...save, whereas a slash
  // would lead to another folder.
  EXPECT_TRUE(save("..", true));
  EXPECT_TRUE(save("a", false, 1));
  EXPECT_TRUE(save("..", false));
  EXPECT_EQ(files(), (std::vector<std::string>{"...save", "a.save"}));
}

// Files end after 200 bytes. Unless the signal is ignored, it ends the program in the middle of writing.
static void fillDisk() {
  // The hard limit is lowered as well and an ordinary process can't raise it again, so this is
  // called only in the child process of a death test.
  rlimit limit{200, 200};
  setrlimit(RLIMIT_FSIZE, &limit);
}

TEST_F(Saves, NoneIsLostOnAFullDisk) {
  save("main", true);
  for (auto name : {"a", "b", "c"}) save(name, false, 1);
  auto before = files();
  auto failTwice = [&] {
    // With the signal ignored, a write beyond the limit returns an error, which arrives here as a
    // system_error.
    signal(SIGXFSZ, SIG_IGN);
    fillDisk();
    int failures = 0;
    for (auto [name, automatic] : {std::pair{"main", 0}, {"d", 1}}) try {
        save(name, false, automatic);
      } catch (const std::system_error&) { ++failures; }
    // The number of failures leaves the child as its exit code. _exit skips the destructors and
    // exit handlers that it has inherited from the test program.
    _exit(failures);
  };
  EXPECT_EXIT(failTwice(), testing::ExitedWithCode(2), "");
  // Three automatic ones were there, so d would have pushed out a. That may happen only after d is
  // complete, or the failure would cost a save.
  EXPECT_EQ(files(), before);
  EXPECT_TRUE(SaveMgr::Instance->Load<SL_TEACH>(std::to_string(watch->LoadFileID) + "/main"));
}

TEST_F(Saves, TheOldOneOutlivesAProgramThatIsKilledWhileWriting) {
  for (bool isNew : {true, false}) save("main", isNew);  // the second leaves the day's copy
  // The signal now ends the child in the middle of writing. The new bytes go to a file with the
  // ending .writing first, so main.save is still the old one.
  EXPECT_EXIT((fillDisk(), save("main", false)), testing::KilledBySignal(SIGXFSZ), "");
  EXPECT_EQ(files(), (std::vector<std::string>{"main.save", "main.save.writing"}));
  EXPECT_TRUE(load());
  // The next save in the slot clears away the unfinished file.
  save("a", false, 1);
  EXPECT_EQ(files(), (std::vector<std::string>{"a.save", "main.save"}));
}

TEST_F(Saves, AFolderInTheWayOfOneIsPutAside) {
  save("main", true);
  const std::string inTheWay = SaveMgr::fileOf(watch->LoadFile).str() + ".writing";
  fs::create_directories(inTheWay);
  writeFile(inTheWay + "/notes", "mine");
  // The folder has the name of the file that is written first, so this save fails. After another
  // save it has been moved aside with its contents, and the name is free.
  EXPECT_THROW(save("main", false), std::system_error);
  save("a", false, 1);
  EXPECT_TRUE(save("main", false));
  EXPECT_EQ(readFile(inTheWay + ".damaged/notes"), "mine");
}

TEST_F(Saves, WhatThePlayerHasPutBesideThemStays) {
  save("main", true);
  const std::string slot = SaveMgr::slotFolder(watch->LoadFileID).str();
  for (auto folder : {"/cache/gone", "/cache/mine"}) fs::create_directories(slot + folder);
  // Only this folder has a note that names a save, and that save doesn't exist. The one without a
  // note can't be shown to be the game's and has to stay.
  writeFile(slot + "/cache/gone/of.txt", "a save that is gone");
  for (auto own : {"/notes.part", "/cache/mine/notes"}) writeFile(slot + own, "mine");
  save("a", false, 1);
  EXPECT_FALSE(fs::exists(slot + "/cache/gone"));
  for (auto own : {"/notes.part", "/cache/mine/notes"}) EXPECT_EQ(readFile(slot + own), "mine");
}

TEST_F(Saves, TheKeyOfTheirHeadsIsASetting) {
  save("game", true);
  KeySettings usual = KeySettings::current();
  // The head was encrypted with the usual key, so it can't be read under another. The settings are
  // shared by the whole program and must be put back before the next load.
  KeySettings::current().Load(KIniReader::OpenString("[Keys]\nSaveHead=another", "settings"));
  EXPECT_FALSE(load());
  KeySettings::current() = usual;
  EXPECT_TRUE(load());
}

TEST_F(Saves, PackedOnesAreRead) {
  save("game", true);
  // This replaces the file with another record, so a 7 proves that the new form was read and not
  // the save from before.
  SaveMgr::BuildSaveFile(R"({"Finished":[7]})", file(), 1.2f, g_emGameMode::Normal);
  EXPECT_EQ(load()->Finished[0], 7);
}

TEST(SevenZip, PacksAndRefusesDamage) {
  std::string text;
  // The largest product, 19999 * 19999 = 399'960'001, still fits into an int.
  for (int i = 0; i < 20000; ++i) text += std::to_string(i * i % 977);
  for (const std::string& original : {text, std::string()}) {
    std::string packed = SevenZip::SevenZipHelper::Zip(original);
    EXPECT_EQ(packed[0], 0x5D);
    EXPECT_EQ(SevenZip::SevenZipHelper::Unzip(packed), original);
  }
  std::string packed = SevenZip::SevenZipHelper::Zip(text, "head");
  EXPECT_EQ(SevenZip::SevenZipHelper::Unzip(packed, 2000), text);
  // Half of the data must end in an exception and not in half of the text.
  EXPECT_THROW(SevenZip::SevenZipHelper::Unzip(packed.substr(0, packed.size() / 2), 2000), std::runtime_error);
  EXPECT_THROW(SevenZip::SevenZipHelper::Unzip("short"), std::runtime_error);
}

// Other programs read heads without knowing which members may be missing.
TEST_F(Saves, HeadsHoldEveryMember) {
  save("whole", true);
  int length = 0;
  Ref head = GameUlt::GetSaveHead(file(), length);
  std::string text = readFile(file())->substr(0, length);
  std::string plain = AES::Decrypt2Str(text, KeySettings::current().SaveHead);
  // The names come from the class itself, so a member added later is checked without a change
  // here.
  for (const Member& member : SaveHead::classInfo()->saved)
    EXPECT_NE(plain.find("\"" + std::string(member.name) + "\":"), std::string::npos) << member.name;
  // The ID has to be the last member, directly before the closing brace.
  EXPECT_TRUE(plain.ends_with("\"ID\":" + std::to_string(head->SaveID) + "}")) << plain;
}

// Ticks of the last save here and in the cloud, of the copy that both had in common, and of the one that the cloud's
// goes on from (0: nobody knows).
TEST(CloudCopies, AreNeverReplacedByAGameThatLacksTheirProgress) {
  using State = g_emCloudSaveState;
  struct Case {
    int64_t local, cloud, common;
    State state;
    int64_t former = 0;
  };
  constexpr int64_t Slot = 77;
  // The time of the common copy is kept in the preferences under the slot's number, here as
  // InStepWithCloud.77.
  const std::string key = "InStepWithCloud." + std::to_string(Slot);
  Ref slot = new SaveSlotData;
  slot->ID = Slot;
  slot->MainSave = new SaveFileData;
  slot->MainSave->Head = new SaveHead;
  slot->MainSave->Head->SaveID = Slot;
  slot->CloudData = new CloudSlotHead;
  slot->CloudData->ID = Slot;
  // If the cloud still has the common copy, a later local save may be uploaded: 7, 5, 5. If only
  // the cloud has moved on, it may be downloaded: 5, 7, 5. Moves on both sides, as in 7, 6, 5, or
  // no known common copy are a conflict unless both are equal. A cloud copy that goes on from 4
  // has never seen the local 5, so it conflicts too, while one that goes on from 7 is accepted.
  for (auto& [local, cloud, common, state, former] : {Case{5, 5, 0, State::Normal},
                                                      {7, 5, 5, State::NeedUpload},
                                                      {7, 5, 0, State::Conflict},
                                                      {5, 7, 5, State::NeedDownload},
                                                      {5, 7, 5, State::NeedDownload, 5},
                                                      {5, 7, 5, State::Conflict, 4},
                                                      {5, 9, 5, State::NeedDownload, 7},
                                                      {7, 6, 5, State::Conflict},
                                                      {7, 6, 0, State::Conflict},
                                                      {6, 7, 0, State::Conflict},
                                                      {7, 5, 7, State::Conflict},
                                                      {4, 5, 5, State::NeedDownload}}) {
    // A common time of 0 removes the entry, so the case really runs without one and not with what
    // the case before has stored.
    common ? Engine::Preferences::set(key, std::to_string(common)) : Engine::Preferences::remove(key);
    slot->MainSave->Head->SaveTicks = local;
    slot->CloudData->LastModifier = cloud;
    slot->CloudData->GoesOnFrom = former ? List<int64_t>{former} : List<int64_t>();
    EXPECT_EQ(slot->GetCloudState(), state) << local << " here, " << cloud << " there, " << common << " in common";
  }
  // Preferences outlive the test, so its entry is removed.
  Engine::Preferences::remove(key);
}
