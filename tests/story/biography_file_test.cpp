/*
 * Writes lives into the slot folder 77 and reads them back by id, to show which ones stay when
 * records grow too long, too many or contradictory. The fixture makes the folder before a test and
 * removes it afterwards, so no test sees another's lives. Lives get in through append, as the
 * game's own or as notes, while hide, replaceWith and read work on what the file then holds.
 */
#include "story/biographies/biography_file.h"

#include <filesystem>

#include "core/files/file_io.h"
#include "core/json/json.h"
#include "core/script/allowance.h"
#include "core/state/puts_back.h"
#include "save/save_mgr.h"
#include "save/slot_saves.h"

using namespace Tolvaran;

// Two lives with the same id are the same person only if the seed agrees too, so tests change the
// seed to make a stranger. "Ming" is a short name, by which a test can tell that a life came back
// uncut.
static Ref<NpcBiographyData> life(int id, BiographyType ending, int seed = 1, const std::string& name = "Ming") {
  auto data = make<NpcBiographyData>();
  data->id = id;
  data->seed = seed;
  data->type = int(ending);
  data->name = name;
  return data;
}

struct Lives : testing::Test {
  Lives() { std::filesystem::create_directories(SaveMgr::slotFolder(77).str()); }
  ~Lives() { std::filesystem::remove_all(SaveMgr::slotFolder(77).str()); }
  // Reads the file anew on each call, so it shows what was written and not what a test still holds
  // in memory. The id has to be in the file.
  int ending(int id) const { return file.read().get(id)->type; }

  // Made before the constructor's body runs, thus before the folder is there.
  BiographyFile file{"77/first"};
};

// A file from elsewhere can have lives that this game would never write.
TEST_F(Lives, OfAnyLengthStayWhileOthersAreHidden) {
  auto endless = life(1, BiographyType::Died), marked = life(2, BiographyType::Died);
  endless->fivevalues = List<float>::make();
  for (int i = 0; i < 40'000; ++i) endless->fivevalues.Add(0.123456f);
  marked->npcrolepaint = std::string(40'000, '\1');
  file.append({endless, marked, life(3, BiographyType::Died)});
  file.hide([](auto& life) { return life.id == 3; });
  EXPECT_EQ(file.read().Count(), 2);
  // A new call replaces the former choice: the count goes from 3 to 2 and back to 3, so hiding
  // must not delete the life from the file.
  file.hide([](auto&) { return false; });
  EXPECT_EQ(file.read().Count(), 3);
  BiographyFile::shorten(*marked);
  EXPECT_LT(BiographyFile::textOf(*marked).size(), 101'000u);
}

// A few packed kilobytes can hold a great many of them, in each block.
TEST_F(Lives, ThatTakeTooLongToReadGiveWayToLaterOnes) {
  // Indexed by id, so that blocks[1] holds the file of life 1.
  std::string blocks[4];
  for (int id : {1, 2, 3}) {
    auto endless = life(id, BiographyType::Died);
    if (id < 3) endless->npcrolepaint = std::string(3 << 20, 'x');
    const BiographyFile alone("77/alone" + std::to_string(id));
    alone.append({endless});
    blocks[id] = *readFile(SlotSaves::livesOf(SaveMgr::fileOf("77/alone" + std::to_string(id)).str()).string());
  }
  std::string all = blocks[1];
  // Files can be joined end to end and still be read. Here 22 blocks with 3 MiB of text each make
  // 66 MiB, and it is the earliest, life 1, that is given up. The 21 copies of life 2 count as
  // one.
  for (int i = 0; i < 21; ++i) all += blocks[2];
  writeFile(SlotSaves::livesOf(SaveMgr::fileOf("77/first").str()).string(), all + blocks[3]);
  const auto known = file.read();
  EXPECT_EQ(known.Count(), 2);
  EXPECT_TRUE(known.ContainsKey(2) && known.ContainsKey(3));

  const BiographyFile copy("77/second");
  copy.replaceWith(file);
  // Even with so little time, the answer has to hold life 3, which comes from the last block.
  const Meanwhile seconds(Allowance::mostSeconds, 0.05);
  EXPECT_TRUE(copy.hide([](auto&) { return false; }).ContainsKey(3)) << "whoever lies in a tomb is recorded again";
}

// Where a mod lets hundreds die, the others' lives stay, also those of earlier saves.
TEST_F(Lives, OfManyWhoDieTogetherStayShort) {
  file.append({life(1, BiographyType::Died)});
  // Each evening brings one short life and 500 with names of 90,000 characters, some 45 MB
  // together. With the first life that makes 1 + 3 * 501 = 1504, so none may be dropped; only the
  // long ones may be cut.
  for (int evening = 0; evening < 3; ++evening) {
    List<Ref<NpcBiographyData>> dead{life(2 + evening, BiographyType::Died)};
    for (int i = 0; i < 500; ++i)
      dead.Add(life(1000 * (evening + 1) + i, BiographyType::Died, 1, std::string(90'000, 'x')));
    file.append(dead);
  }
  const auto known = file.read();
  EXPECT_EQ(known.Count(), 1504);
  for (int id : {1, 2, 3, 4}) EXPECT_EQ(known.get(id)->name, "Ming");
}

TEST_F(Lives, StayWhereTheyFillAllTheRoom) {
  constexpr size_t Share = (4 << 20) / 2;
  List<Ref<NpcBiographyData>> dead{life(1, BiographyType::Died), life(2, BiographyType::Died)};
  // The size is taken while the title is still empty, and the title fills up the rest of the
  // share. Two such lives come to about 4 MiB.
  for (auto& one : dead) one->title = std::string(Share - toJson(one).size(), 'x');
  file.append(dead);
  EXPECT_EQ(file.read().Count(), 2);
}

// What is told later counts, whoever tells it. Strangers take nobody's place, and don't push out those who were there.
TEST_F(Lives, ThatScriptsNoteCountLikeOthersAndHaveLimitedRoom) {
  file.append({life(1, BiographyType::Died), life(2, BiographyType::Died)});
  AllNoted noted;
  noted[true].add(*life(1, BiographyType::Ascended));
  noted[true].add(*life(3, BiographyType::DiscipleLeft));
  // Has the id of life 2 but another seed, so it is a stranger and life 2 remains Died.
  noted[false].add(*life(2, BiographyType::Ascended, /*seed=*/9));
  AllNoted before;
  before[false].add(*life(3, BiographyType::Died));
  // Goes in first, so that life 3 is already there as Died when the later note says DiscipleLeft.
  file.append({}, before);
  file.append({}, noted);
  EXPECT_EQ(ending(1), int(BiographyType::Ascended));
  EXPECT_EQ(ending(2), int(BiographyType::Died));

  AllNoted flood;
  // Ids 1000 to 3999 with about 3 MB of names, more than is kept. The last one, 3999, must still
  // get in, and adding the same flood twice must not push out life 3.
  for (int i = 0; i < 3000; ++i) flood[false].add(*life(1000 + i, BiographyType::Died, i, std::string(1000, 'x')));
  for (int evening = 0; evening < 2; ++evening) file.append({}, flood);
  EXPECT_EQ(ending(3), int(BiographyType::DiscipleLeft));
  EXPECT_EQ(ending(3999), int(BiographyType::Died));
  EXPECT_LT(file.read().Count(), 2000);

  // Tiny ones cost as much to compare as others.
  for (int i = 0; i < 3000; ++i) flood[false].add(*life(5000 + i, BiographyType::Died, i, ""));
  file.append({}, flood);
  // Lives 1 to 3 and at most 2000 others, although the flood now has 6000 and half of them are
  // tiny.
  EXPECT_LE(file.read().Count(), 2003);

  file.append({life(1, BiographyType::Died)});
  EXPECT_EQ(ending(1), int(BiographyType::Died));
}
