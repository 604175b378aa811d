#include "save/slot_archive.h"

#include <filesystem>

#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/tasks/scheduler.h"
#include "game/enums/game_mode.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "save/save_head.h"
#include "save/save_map_helper.h"
#include "save/save_mgr.h"

using namespace Tolvaran;
namespace fs = std::filesystem;

struct SlotArchives : testing::Test {
  SlotArchives() {
    SaveMgr::Instance = new SaveMgr;
    SaveMgr::Instance->Save(R"({"Finished":[3,1]})", true, "first", 0, g_emGameMode::Normal);
    slot = GameWatch::Instance()->LoadFileID;
    folder = SaveMgr::slotFolder(slot).str();
    save = readFile(folder + "/first.save").value();
  }
  ~SlotArchives() {
    SaveMgr::Instance = nullptr;
    GameWatch::Instance()->LoadFile = "";
    GameWatch::Instance()->LoadFileID = 0;
    fs::remove_all(folder);
  }
  template <class T>
  static T run(Task<T> task) {
    T result{};
    auto keep = [](Task<T> work, T& to) -> Task<> { to = co_await std::move(work); };
    TaskScheduler scheduler;
    auto routine = scheduler.start(keep(std::move(task), result));
    while (!routine->ended()) {
      scheduler.beginFrame(0.02, 0.02);
      scheduler.frame();
    }
    return result;
  }
  std::string pack() const { return run(SlotArchive::pack(folder, {})); }
  bool unpack(const std::string& packed, const std::string& into, int64_t savedAt = 0) const {
    return run(SlotArchive::unpack(packed, into, {}, savedAt));
  }

  int64_t slot;
  std::string folder, save;
};

TEST_F(SlotArchives, BringASlotBack) {
  std::string packed = pack();
  writeFile(folder + "/first.save", "spoiled");
  writeFile(folder + "/later.save", "spoiled");
  EXPECT_TRUE(unpack(packed, folder));
  EXPECT_EQ(readFile(folder + "/first.save"), save);
  EXPECT_FALSE(fs::exists(folder + "/later.save"));
}

TEST_F(SlotArchives, LeaveThePlayersOwnCopies) {
  const std::string packed = pack();
  for (auto name : {".old", ".new"}) fs::copy(folder, folder + name);
  writeFile(folder + "/first.save.bak", "his");
  fs::copy(folder + "/first.save", folder + "/mine.save");
  SaveMapHelper::BuildSaveMap();
  EXPECT_TRUE(unpack(packed, folder));
  EXPECT_EQ(readFile(folder + "/first.save.bak"), "his");
  EXPECT_EQ(readFile(folder + "/mine.save.kept"), save);
  fs::rename(folder + "/mine.save.kept", folder + "/mine.save");
  SlotArchive::remove(folder);
  EXPECT_FALSE(fs::exists(folder + "/first.save"));
  EXPECT_EQ(readFile(folder + "/mine.save.kept"), save);
  EXPECT_FALSE(SaveMapHelper::ReadSlot(slot)) << "a deleted game is listed again";
  EXPECT_EQ(readFile(folder + "/first.save.bak"), "his");
  for (auto name : {".old", ".new"}) {
    EXPECT_EQ(readFile(folder + name + "/first.save"), save);
    fs::remove_all(folder + name);
  }
}

TEST_F(SlotArchives, DeleteOnlyTheLinkToASlotElsewhere) {
  const std::string elsewhere = folder + ".elsewhere";
  fs::rename(folder, elsewhere);
  fs::create_directory_symlink(elsewhere, folder);
  SlotArchive::remove(folder);
  EXPECT_FALSE(fs::is_symlink(folder));
  EXPECT_EQ(readFile(elsewhere + "/first.save"), save);
  fs::remove_all(elsewhere);
}

TEST_F(SlotArchives, LeaveTheSlotWhenTheyAreCutShort) {
  const std::string beside = (fs::path(folder).parent_path() / ("." + std::to_string(slot))).string();
  fs::rename(folder, beside + ".replaced");
  fs::create_directory(beside + ".unpacking");
  SaveMapHelper::BuildSaveMap();
  EXPECT_FALSE(fs::exists(beside + ".unpacking"));
  EXPECT_TRUE(SaveMapHelper::SaveMaps.ContainsKey(slot));
  EXPECT_EQ(readFile(folder + "/first.save"), save);
}

TEST_F(SlotArchives, NeverReplaceASlotByNonsense) {
  std::string whole = pack(), damaged = save;
  damaged.back() ^= 1;
  writeFile(folder + "/first.save", damaged);
  std::string withDamagedSave = pack();
  writeFile(folder + "/first.save", "no save");
  std::string withoutSave = pack();
  writeFile(folder + "/first.save", save);
  for (auto& packed :
       {std::string(), std::string(500, 'x'), whole.substr(0, whole.size() / 2), withDamagedSave, withoutSave}) {
    EXPECT_FALSE(unpack(packed, folder));
    EXPECT_EQ(readFile(folder + "/first.save"), save);
  }
  std::string another = SaveMgr::slotFolder(slot + 1).str();
  EXPECT_FALSE(unpack(whole, another));
  int length = 0;
  const int64_t savedAt = GameUlt::GetSaveHead(folder + "/first.save", length)->SaveTicks;
  EXPECT_TRUE(unpack(whole, folder, savedAt));
  EXPECT_FALSE(unpack(whole, folder, savedAt + 1));
  EXPECT_FALSE(fs::exists(another));
}

TEST_F(SlotArchives, TakeNothingAlongThatLiesElsewhere) {
  const std::string secret = GFileUtil::LocateFile("secret"), link = folder + "/notes.qmnb";
  writeFile(secret, "the player's");
  fs::create_symlink(secret, link);
  EXPECT_FALSE(SlotArchive::holds(link));
  EXPECT_TRUE(SlotArchive::holds(folder + "/first.save"));
  fs::remove(secret);
}
