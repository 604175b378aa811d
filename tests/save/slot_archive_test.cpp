/*
 * Packs save slots, changes what is on the disk and unpacks them again, to check that a slot is
 * replaced as a whole or not at all, and that what is replaced or deleted leaves a copy. The same
 * is asked of the cloud, of saves and maps that are copied into the save folder, and of the copies
 * kept by day below BeforeMods. The tests work on real files and on managers shared by the whole
 * process, so they remove what they have made and build the save map anew where its content
 * matters.
 */
#include "save/slot_archive.h"

#include <zip.h>

#include <filesystem>

#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/files/listing.h"
#include "core/files/script_reach.h"
#include "core/pack/zip.h"
#include "core/script/allowance.h"
#include "core/text/date.h"
#include "core/text/format.h"
#include "core/time/machine.h"
#include "game/enums/game_mode.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "online/user_mgr.h"
#include "save/cloud/cloud_save_editor.h"
#include "save/cloud_save_mgr.h"
#include "save/copied_saves.h"
#include "save/day_copies.h"
#include "save/save_head.h"
#include "save/save_map_helper.h"
#include "save/save_mgr.h"
#include "save/slot_saves.h"
#include "tests/support/run_task.h"
#include "world/rpg/rpg_map_mgr.h"

using namespace Tolvaran;
namespace fs = std::filesystem;

// Gives each test a slot of its own with one save, "first". Its number is known only after Save,
// which leaves it in GameWatch; folder and save, the bytes of first.save, follow from it. Folders
// beside the slot, such as the one with .old, aren't removed by the destructor, so a test that
// causes them has to do it.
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
  // Brings the result out of a task, as runTask is given one without a result. The lambda captures
  // nothing: work is moved into the coroutine's own frame, and result outlives it here. T needs a
  // default value.
  template <class T>
  static T run(Task<T> task) {
    T result{};
    auto keep = [](Task<T> work, T& to) -> Task<> { to = co_await std::move(work); };
    runTask(keep(std::move(task), result));
    return result;
  }
  std::string pack() const { return run(SlotArchive::pack(folder, {})); }
  // With 0 for savedAt the time of the archive's saves doesn't matter; another value has to match
  // it, or nothing is unpacked.
  bool unpack(const std::string& packed, const std::string& into, int64_t savedAt = 0) const {
    return run(SlotArchive::unpack(packed, into, {}, savedAt));
  }

  int64_t slot;
  std::string folder, save;
};

TEST_F(SlotArchives, BringASlotBack) {
  const std::string packed = pack();
  // One save is added, one overwritten and a cache folder put in. Writing the archive's files over
  // the slot would bring back first.save but leave later.save, so the last check tells replacing
  // from merging.
  SaveMgr::Instance->Save(R"({"Finished":[4]})", false, "later", 1, g_emGameMode::Normal);
  writeFile(folder + "/first.save", "spoiled");
  fs::create_directories(folder + "/cache/first");  // of an early version, which doesn't tell what it shows
  EXPECT_TRUE(unpack(packed, folder));
  EXPECT_FALSE(fs::exists(folder + "/cache/first"));
  EXPECT_EQ(readFile(folder + "/first.save"), save);
  EXPECT_FALSE(fs::exists(folder + "/later.save"));
}

TEST_F(SlotArchives, KeepEachSlotThatTheyReplace) {
  const std::string packed = pack();
  const std::string all = GFileUtil::GetSaveFolder() + "/BeforeMods",
                    today = all + formatDate(Machine::now(), "/yyyy-MM-dd/");
  // This slot belongs to nobody's copies. Links among the old days lead to it, and clearing those
  // days may remove the links but not what they point to.
  const fs::path another = GFileUtil::GetSaveFolder() + "/4711/another.save";
  fs::create_directories(another.parent_path());
  writeFile(another.string(), save);
  for (int progress = 1; progress <= 10; ++progress) {
    SaveMgr::Instance->Save(formatText(R"({"Finished":[{0}]})", progress), false, "first", 0, g_emGameMode::Normal);
    // Without today's folder, round 1 can't lean on a copy that the fixture's Save may have
    // caused. The slot it replaces must get a name that isn't a plain slot number, as that name is
    // left for the slot as it was before the day's first save.
    if (progress == 1) fs::remove_all(today);  // the day begins with a replaced slot
    const std::string later = readFile(folder + "/first.save").value();
    EXPECT_TRUE(unpack(packed, folder));
    const auto copies = CopiedSaves::below(all);
    // Each round saves another number, so the bytes alone tell which copy belongs to it.
    const auto copy = std::ranges::find_if(copies, [&](auto& file) { return readFile(file) == later; });
    ASSERT_NE(copy, copies.end()) << progress;
    const std::string name = fs::path(*copy).parent_path().filename();
    EXPECT_FALSE(SaveMgr::slotIn(name)) << "the slot of that number has no copy today";
    if (progress > 1) continue;
    // Seven old days are made once, after round 1. Together with today that is one too many: in
    // the end 2020-01-01 is empty and 2020-01-02 still has its copy. The links named like days of
    // 2019 lead to the save folder itself, so following one while clearing would delete the games.
    for (int day = 1; day <= 7; ++day) {
      fs::create_directories(all + formatText("/2020-01-0{0}/", day));
      fs::copy(today + name, all + formatText("/2020-01-0{0}/", day) + name);
      fs::create_directory_symlink(another.parent_path(), all + formatText("/2020-01-0{0}/9", day));
      fs::create_directory_symlink(GFileUtil::GetSaveFolder(), all + formatText("/2019-01-0{0}", day));
    }
  }
  EXPECT_TRUE(fs::exists(another)) << "what a link among them leads to goes as if it were one of them";
  // With this folder gone the links lead to nothing, and the counts below can't include its save.
  fs::remove_all(another.parent_path());
  EXPECT_EQ(CopiedSaves::below(all + "/2020-01-01").size(), 0U) << "they pile up";
  EXPECT_EQ(CopiedSaves::below(all + "/2020-01-02").size(), 1U);
  // Unpacking in round 1 has put the first save back, so this is what the slot held when round 2
  // saved.
  EXPECT_EQ(readFile(today + std::to_string(slot) + "/first.save"), save) << "it isn't as it was before the first save";
}

TEST_F(SlotArchives, ACopyInTheCloudStaysHereBeforeAnotherGameTakesItsPlace) {
  auto& cloud = *CloudSaveMgr::Instance();
  const std::string copy = CloudFolder::copyOf(slot, ".7z"), head = CloudFolder::copyOf(slot, ".meta"),
                    copies = GFileUtil::GetSaveFolder() + "/BeforeMods";
  fs::create_directories(CloudFolder::ofPlayer());
  runTask(cloud.LoadCloudSaveMap());
  runTask(cloud.UploadSave(slot));
  const auto sent = readFile(copy), sentHead = readFile(head);
  ASSERT_TRUE(sent);
  // From here on the archive in the cloud counts as unknown to this machine, so an upload has to
  // keep its content here before it overwrites it.
  CloudSaveMgr::forgetPast(slot);  // another machine has sent it
  SaveMgr::Instance->Save(R"({"Finished":[4]})", false, "first", 0, g_emGameMode::Normal);
  fs::remove_all(copies);
  // Half an archive can't be unpacked, so no copy can be made of it. The upload must then leave
  // the cloud as it is, which the unchanged head shows.
  writeFile(copy, sent->substr(0, sent->size() / 2));
  runTask(cloud.UploadSave(slot));
  EXPECT_EQ(readFile(head), sentHead) << "what couldn't be kept is gone";
  writeFile(copy, *sent);
  runTask(cloud.UploadSave(slot));
  EXPECT_NE(readFile(head), sentHead);
  const auto kept = CopiedSaves::below(copies);
  ASSERT_EQ(kept.size(), 1U);
  EXPECT_EQ(readFile(kept[0]), save);
  EXPECT_FALSE(fs::exists(SlotArchive::unpackingPlace(folder)));

  // The slot still lies here with what was uploaded last, so deleting it in the cloud loses
  // nothing and makes no copy.
  fs::remove_all(copies);
  SaveMapHelper::BuildSaveMap();
  runTask(cloud.DeleteSave(slot));
  EXPECT_FALSE(fs::exists(copies)) << "what is here is fetched";
  runTask(cloud.UploadSave(slot));
  SaveMgr::removeSlot(slot);
  // Removing a slot leaves a copy by itself. It is cleared away so that the one counted below can
  // come only from DeleteSave.
  fs::remove_all(copies);
  SaveMapHelper::BuildSaveMap();
  runTask(cloud.DeleteSave(slot));
  EXPECT_EQ(CopiedSaves::below(copies).size(), 1U) << "the only copy is lost at once";
  EXPECT_FALSE(fs::exists(copy));

  writeFile(copy, *sent);  // by another machine, while the player looks at the list
  writeFile(head, *sentHead);
  // The first call passes over an archive that has appeared since the list was last loaded; the
  // second one removes it.
  runTask(cloud.ClearCloudSaves());
  EXPECT_TRUE(fs::exists(copy)) << "what he hasn't seen is gone";
  runTask(cloud.ClearCloudSaves());
  EXPECT_FALSE(fs::exists(copy));
  // The manager lives on after the test, so it has to read the emptied cloud or it would still
  // list this slot.
  fs::remove_all(CloudFolder::root());
  runTask(cloud.LoadCloudSaveMap());
}

TEST_F(SlotArchives, LeaveWhatThePlayerKeeps) {
  const std::string packed = pack();
  // Folders with these endings may already be the player's own. Neither unpacking nor removing may
  // use them as a place for its work.
  for (auto name : {".old", ".new"}) fs::copy(folder, folder + name);
  writeFile(folder + "/first.save.bak", "his");
  // mine.save isn't in the archive, yet it has to lie in the slot after unpacking and after
  // removeSlot, and then it becomes the main save.
  fs::copy(folder + "/first.save", folder + "/mine.save");
  SaveMapHelper::BuildSaveMap();
  EXPECT_TRUE(unpack(packed, folder));
  EXPECT_EQ(readFile(folder + "/mine.save"), save);
  // On POSIX systems a file can be deleted or replaced if its folder is writable, whatever its own
  // permissions say. So the refusals below must come from a look at the file itself.
  fs::permissions(folder + "/first.save", fs::perms::owner_write, fs::perm_options::remove);
  EXPECT_FALSE(unpack(packed, folder));
  EXPECT_ANY_THROW(SaveMgr::removeSlot(slot)) << "he has protected it";
  fs::permissions(folder + "/first.save", fs::perms::owner_write, fs::perm_options::add);
  SaveMgr::removeSlot(slot);
  EXPECT_FALSE(fs::exists(folder + "/first.save"));
  EXPECT_EQ(readFile(folder + "/mine.save"), save);
  EXPECT_EQ(SaveMapHelper::ReadSlot(slot)->MainSave->Head->file, "mine");
  EXPECT_EQ(readFile(folder + "/first.save.bak"), "his");
  for (auto name : {".old", ".new"}) {
    EXPECT_EQ(readFile(folder + name + "/first.save"), save);
    fs::remove_all(folder + name);
  }
}

TEST_F(SlotArchives, StayAmongTheCopiesForSomeDaysOnceThePlayerDeletesThem) {
  const std::string copies = GFileUtil::GetSaveFolder() + "/BeforeMods";
  fs::remove_all(copies);
  const auto removeByScript = [this] {
    // While this object lives, the removal counts as a script's. It ends with the lambda, even by
    // an exception, so the later call is the player's own.
    const ScriptActs script;
    SaveMgr::removeSlot(slot);
  };
  EXPECT_ANY_THROW(removeByScript());
  EXPECT_FALSE(fs::exists(copies)) << "a script could fill the disk";
  SaveMgr::removeSlot(slot);
  EXPECT_FALSE(fs::exists(folder));
  const auto kept = CopiedSaves::below(copies);
  ASSERT_EQ(kept.size(), 1U);
  EXPECT_EQ(readFile(kept[0]), save);
}

TEST_F(SlotArchives, LeaveAPackedSlotThatHasItsName) {
  const std::string packed = pack();
  fs::remove_all(folder);
  // A plain file now has the name that the slot's folder needs. It has to move aside, under the
  // same name with an apostrophe, and not be overwritten.
  writeFile(folder, "PK");
  EXPECT_TRUE(unpack(packed, folder));
  EXPECT_EQ(readFile(folder + "/first.save"), save);
  EXPECT_EQ(readFile(folder + "'"), "PK");
  EXPECT_TRUE(CopiedSaves::isPacked(folder + "'"));
  fs::remove(folder + "'");
}

TEST_F(SlotArchives, TellTheNewestSaveWhateverThePlayerCallsIt) {
  const std::string early = pack();
  const int64_t savedEarly = SlotSaves(slot).newest();
  SaveMgr::Instance->Save(R"({"Finished":[4]})", false, "later", 1, g_emGameMode::Normal);
  // The file's name no longer agrees with the one it was saved under, so newest must find it among
  // all the saves by its time.
  fs::rename(folder + "/later.save", folder + "/mine.save");
  const std::string late = pack();
  const int64_t savedLate = SlotSaves(slot).newest();
  EXPECT_GT(savedLate, savedEarly);
  // mine.save is newer than all in the early archive. If it stayed in the slot, it would still be
  // the newest after going back, so it has to go to the .old folder.
  EXPECT_TRUE(unpack(early, folder, savedEarly));
  EXPECT_EQ(SlotSaves(slot).newest(), savedEarly) << "what he has given up is the newest";
  EXPECT_TRUE(fs::exists(folder + ".old/mine.save"));
  EXPECT_TRUE(unpack(late, folder, savedLate));
  EXPECT_EQ(SaveMapHelper::ReadSlot(slot)->AutoSaves[0]->Head->file, "mine");
  fs::remove_all(folder + ".old");
}

TEST_F(SlotArchives, LeaveASlotThatIsntListed) {
  const std::string packed = pack();
  writeFile(folder + "/first.save", save);
  SaveMgr::Instance->Save(R"({"Finished":[4]})", false, "second", 0, g_emGameMode::Normal);
  const auto second = readFile(folder + "/second.save");
  // ReadSlot gives nothing for this slot although its saves are there. Unpacking can't rely on the
  // list, then, and has to put second.save aside all the same.
  EXPECT_FALSE(SaveMapHelper::ReadSlot(slot));
  EXPECT_TRUE(unpack(packed, folder));
  EXPECT_EQ(readFile(folder + ".old/second.save"), second);
  fs::remove_all(folder + ".old");
}

TEST_F(SlotArchives, DeleteOnlyTheLinkToASlotElsewhere) {
  const std::string elsewhere = folder + ".elsewhere";
  // The slot's folder becomes a link to the real one. Deleting through it would empty a folder
  // that the player keeps elsewhere.
  fs::rename(folder, elsewhere);
  fs::create_directory_symlink(elsewhere, folder);
  SaveMgr::removeSlot(slot);
  EXPECT_FALSE(fs::is_symlink(folder));
  EXPECT_EQ(readFile(elsewhere + "/first.save"), save);
  fs::remove_all(elsewhere);
}

TEST_F(SlotArchives, LeaveTheSlotWhenTheyAreCutShort) {
  const std::string beside = (fs::path(folder).parent_path() / ("." + std::to_string(slot))).string();
  // This is the state between two steps of a replacement: the old slot is moved aside, the new one
  // isn't in place yet. BuildSaveMap has to bring the old one back and drop the unfinished folder.
  fs::rename(folder, beside + ".replaced");
  fs::create_directory(beside + ".unpacking");
  SaveMapHelper::BuildSaveMap();
  EXPECT_FALSE(fs::exists(beside + ".unpacking"));
  EXPECT_TRUE(SaveMapHelper::SaveMaps.ContainsKey(slot));
  EXPECT_EQ(readFile(folder + "/first.save"), save);
}

TEST_F(SlotArchives, NeverReplaceASlotByNonsense) {
  std::string whole = pack(), damaged = save;
  // One bit of the last byte changes. The archive made from it is whole, so only a check of the
  // save inside can refuse it.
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
  // The archive is good but was made from another slot, so it may not be unpacked under this
  // number, nor leave a folder there.
  EXPECT_FALSE(unpack(whole, another));
  int length = 0;
  const int64_t savedAt = GameUlt::GetSaveHead(folder + "/first.save", length)->SaveTicks;
  EXPECT_TRUE(unpack(whole, folder, savedAt));
  EXPECT_FALSE(unpack(whole, folder, savedAt + 1));
  EXPECT_FALSE(fs::exists(another));
}

TEST_F(SlotArchives, TakeNothingAlongThatLiesElsewhere) {
  const std::string secret = GFileUtil::LocateFile("secret"), link = folder + "/first.qmnb";
  writeFile(secret, "the player's");
  // The link has the name of a file that belongs to first.save. Followed, it would carry a file
  // from outside the slot into an archive or a new slot.
  fs::create_symlink(secret, link);
  EXPECT_EQ(SlotSaves(slot).filesToPack(), std::vector{folder + "/first.save"});
  SaveMapHelper::BuildSaveMap();
  const List<int64_t> others = SaveMapHelper::AllSaves;
  CopiedSaves::list(folder + "/first.save");
  SaveMapHelper::BuildSaveMap();
  EXPECT_EQ(SaveMapHelper::AllSaves.Count(), others.Count() + 1);
  for (int64_t id : SaveMapHelper::AllSaves) {
    if (others.Contains(id)) continue;
    EXPECT_FALSE(fs::exists(SaveMgr::slotFolder(id).str() + "/first.qmnb"));
    SaveMgr::removeSlot(id);
  }
  fs::remove(secret);
}

TEST_F(SlotArchives, AHiddenLinkMovesNobodysGames) {
  const fs::path saves = fs::path(folder).parent_path(), link = saves / ("." + std::to_string(slot) + ".replaced");
  fs::copy(folder + "/first.save", saves / "stray.save");
  // The link is named like a slot moved aside by a replacement that was cut short, and leads to
  // the save folder itself. Taken for such a slot, it would put all the games in the place of one.
  fs::create_directory_symlink(".", link);
  SaveMapHelper::BuildSaveMap();
  // exists on the path alone would follow the link and tell about its target; symlink_status looks
  // at the link itself.
  EXPECT_FALSE(fs::exists(fs::symlink_status(link)));
  EXPECT_EQ(readFile(folder + "/first.save"), save);
  EXPECT_TRUE(fs::exists(saves / "stray.save"));
  fs::remove(saves / "stray.save");
  fs::remove(folder + ".old");
}

TEST_F(SlotArchives, CopiedSavesBecomeGamesOfTheirOwn) {
  const fs::path saves = fs::path(folder).parent_path(), copy = saves / "of a friend.save";
  fs::copy(folder + "/first.save", copy);
  SaveMgr::DoBindToUser(copy.string(), "7_google");  // made with an account
  // Binding to a user may change the file, so its bytes are read only now. Listing must then work
  // from a file that can't be written and leave it unchanged.
  const auto given = readFile(copy);
  fs::permissions(copy, fs::perms::owner_read);
  const fs::path packed = saves / (std::to_string(slot + 1) + ".zip");
  writeFile(packed, ZipHelper::GetZipStream({folder + "/first.save"}, {}, 0).value());
  const auto listed = [] {
    SaveMapHelper::BuildSaveMap();
    return SaveMapHelper::AllSaves.Count();
  };
  const int before = listed();
  const List<int64_t> others = SaveMapHelper::AllSaves;
  CopiedSaves::list(copy);
  CopiedSaves::list(packed);
  EXPECT_EQ(readFile(copy), given);
  SaveMgr::Instance->Save(R"({"Finished":[4]})", false, "later", 1, g_emGameMode::Normal);
  writeFile(folder + "/first.qmnb", "lives");
  CopiedSaves::list(folder + "/later.save");
  // The three are the friend's save, the packed one and later.save. Each becomes a new slot, while
  // the sources stay where they are.
  EXPECT_EQ(listed(), before + 3);
  int withLives = 0;
  for (int64_t id : SaveMapHelper::AllSaves) {
    if (others.Contains(id)) continue;
    EXPECT_TRUE(UserMgr::Instance()->mayUse(SaveMapHelper::SaveMaps[id]->MainSave->Head->UserID));
    // first.qmnb lies in the slot from which later.save was listed, so it goes along under that
    // save's name. The other two come without one, hence a sum of 1.
    withLives += readFile(SaveMgr::slotFolder(id).str() + "/later.qmnb") == "lives";
    SaveMgr::removeSlot(id);
  }
  EXPECT_EQ(withLives, 1);
  writeFile(saves / "broken.save", "nonsense");
  EXPECT_ANY_THROW(CopiedSaves::list(saves / "broken.save"));
  EXPECT_EQ(listed(), before);
  for (auto& file : {saves / "broken.save", copy, packed}) fs::remove(file);
}

TEST_F(SlotArchives, MapsOfAFriendsFolderLeadNowhere) {
  const fs::path saves = fs::path(folder).parent_path();
  const std::string day = "BeforeMods/2026-12-30/", maps = "Settings/RPG/Maps/The lake";
  // Writes both files of a map, so that a refusal by isMap is due to the place and not to a
  // missing file.
  const auto put = [&](const std::string& place, const std::string& text) {
    fs::create_directories(saves / place);
    writeFile(saves / place / "size.txt", "64");
    writeFile(saves / place / "map.txt", text);
    return saves / place / "map.txt";
  };
  // The day's folder counts only directly in the save folder, not below a friend's folder.
  EXPECT_FALSE(CopiedSaves::isMap(put("From Anna/" + day + maps, "{}")));
  // Each of these is wrong in one way: no folder of maps, the right path but below another one,
  // and a folder deeper than a map. The empty string makes the first element a std::string like
  // the others, as the list needs a single type.
  for (auto& place : {"Settings/World/Events/The lake" + std::string(), "Settings/World/Events/" + maps, maps + "/x"})
    EXPECT_FALSE(CopiedSaves::isMap(put(day + place, "{}"))) << place;
  // Between the day and Settings there may be the folder of a mod.
  const fs::path map = put(day + "Mods/Mine/" + maps, "{}"), edited = GFileUtil::LocateFile("Mods/Edited");
  EXPECT_TRUE(CopiedSaves::isMap(map));
  CopiedSaves::listMap(map, edited);
  EXPECT_EQ(readFile(edited / "The lake/map.txt"), "{}");
  fs::remove_all(edited);
  // The place is still right but the text is a table, so it is refused only when listed. The
  // edited folder was removed before, so a map found there would come from this attempt.
  put(day + "Mods/Mine/" + maps, "ID\tKind\n1\tEnemy");
  EXPECT_ANY_THROW(CopiedSaves::listMap(map, edited));
  EXPECT_FALSE(fs::exists(edited / "The lake"));
  for (auto place : {saves / "From Anna", saves / "BeforeMods", edited}) fs::remove_all(place);
}

TEST(DayCopies, KeepWhatIsDeletedOnAnotherDisk) {
  const fs::path saves = fs::path(GFileUtil::DataFolder()) / "saves", disk = saves.string() + " on a disk";
  fs::create_directories(saves / "Blueprint/Mine");
  // The save folder is moved and a link put in its place, as when a player keeps it on another
  // disk. The copy must still be filed by the path below the data folder, saves/Blueprint/Mine,
  // and not by where the link leads.
  fs::rename(saves, disk);
  fs::create_directory_symlink(disk, saves);
  const fs::path file = saves / "Blueprint/Mine/it.xml";
  writeFile(file, "drawn");
  DayCopies::keepDeleted(file);
  const std::string today = (saves / "BeforeMods" / formatDate(Machine::now(), "yyyy-MM-dd")).string();
  EXPECT_EQ(readFile(today + "/saves/Blueprint/Mine/it.xml"), "drawn");
  // This removes just the link, and must come before the rename, which needs the name.
  fs::remove(saves);
  fs::rename(disk, saves);
  for (auto folder : {"Blueprint", "BeforeMods"}) fs::remove_all(saves / folder);
}

TEST(DayCopies, KeepAMapOnceMoreAfterHalfAnHour) {
  const std::string maps = "Settings/RPG/Maps/", map = GFileUtil::LocateFile(maps + "The lake"),
                    today =
                        GFileUtil::GetSaveFolder() + "/BeforeMods" + formatDate(Machine::now(), "/yyyy-MM-dd/") + maps;
  fs::create_directories(map);
  // Each round keeps the map before drawing on it. The first finds no map.txt yet, the second
  // keeps "morning", and the third comes too soon after it, so "noon" gets no copy.
  for (auto drawn : {"morning", "noon", "evening"}) {
    DayCopies::keepMap(map);
    writeFile(map + "/map.txt", drawn);
  }
  EXPECT_EQ(readFile(today + "The lake/map.txt"), "morning");
  EXPECT_FALSE(fs::exists(today + "The lake~2"));
  // The age of a copy is read from its folder's time. Set back by an hour, it is past the half
  // hour, and the next call makes a second copy.
  fs::last_write_time(today + "The lake", fs::file_time_type::clock::now() - std::chrono::hours(1));
  DayCopies::keepMap(map);
  EXPECT_EQ(readFile(today + "The lake~2/map.txt"), "evening");

  // What he deletes is kept as it is then, however soon.
  writeFile(map + "/map.txt", "night");
  // The copy with ~2 is only moments old, but a deletion doesn't wait for the half hour, as there
  // will be no later chance.
  EXPECT_EQ(RPGMapMgr::deleteMap(map), "");
  EXPECT_FALSE(fs::exists(map));
  EXPECT_EQ(readFile(today + "The lake~3/map.txt"), "night");
  fs::remove_all(today);
  fs::remove_all(map);
}

TEST_F(SlotArchives, APackedSlotTakesNoLongerThanItMay) {
  const fs::path saves = fs::path(folder).parent_path(), packed = saves / "gift";
  zip_t* zip = zip_open(packed.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
  constexpr int Many = 10'000;
  for (int i = 0; i < Many; ++i) zip_dir_add(zip, std::to_string(i).c_str(), 0);
  // libzip writes the file only on closing, so this must come before the archive is listed.
  zip_close(zip);
  // The limit is shared by the whole process. EXPECT_THROW catches what is thrown, so the usual
  // value is put back even if the expectation fails.
  const double usual = std::exchange(Allowance::mostSeconds, 0.05);
  EXPECT_THROW(CopiedSaves::list(packed), Allowance::TooCostly);
  Allowance::mostSeconds = usual;
  // Giving up halfway must also clear away the folder in which the unpacking had begun.
  EXPECT_TRUE(
      std::ranges::none_of(entriesIn(saves), [](auto& entry) { return entry.path().extension() == ".unpacking"; }));
  fs::remove(packed);
}
