/*
 * Packs small folders and unpacks them again, then feeds the unpacker archives with hostile names,
 * sizes and structure. The fixture empties its working folder and writes the same two files before
 * each test, so tests don't depend on each other. Calls that return a bool do the whole work at
 * once, while the others give a task that runTask carries to its end. Results are checked by what
 * then lies in the out folder.
 */
#include "core/pack/zip.h"

#include <zip.h>

#include <filesystem>

#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/files/there.h"
#include "tests/support/run_task.h"

using namespace Tolvaran;
namespace fs = std::filesystem;

namespace {

struct Zip : testing::Test {
  std::string root = GFileUtil::LocateFile("zip");
  std::string top = root + "/Top", archive = root + "/a.zip", out = root + "/out";
  Zip() {
    fs::remove_all(root);
    fs::create_directories(top + "/Sub");
    writeFile(top + "/a.txt", "first");
    writeFile(top + "/Sub/b.txt", std::string(100000, 'b'));
  }
  // A missing file reads as "(none)", so one comparison covers both absence and content.
  std::string unpacked(const std::string& name) { return readFile(out + "/" + name).value_or("(none)"); }

  // Uses libzip directly, so names go into the archive as they are given. Each entry contains the
  // three bytes "new".
  static std::string archiveWith(const std::vector<std::string>& names) {
    std::string file = GFileUtil::LocateFile("made.zip");
    zip_t* zip = zip_open(file.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    // The last 0 tells libzip not to free the buffer, which is a literal.
    for (auto& name : names) zip_file_add(zip, name.c_str(), zip_source_buffer(zip, "new", 3, 0), 0);
    zip_close(zip);
    return readFile(file).value();
  }
};

}  // namespace

TEST_F(Zip, FilesNamedByAnotherSystemComeAlong) {
  // These two bytes are not valid UTF-8, as in names written under an older encoding.
  writeFile(top + "/\xBD\xA3.txt", "sword");
  ASSERT_TRUE(ZipHelper::Zip(top, archive));
  ASSERT_TRUE(ZipHelper::UnZip(archive, out));
  // Three entries: a.txt, Sub and the file with the odd name.
  EXPECT_EQ(std::distance(fs::directory_iterator(out + "/Top"), {}), 3);
}

TEST_F(Zip, FoldersComeBack) {
  for (std::string password : {"", "secret"}) {
    ASSERT_TRUE(ZipHelper::Zip(top, archive, password));
    ASSERT_TRUE(ZipHelper::UnZip(archive, out, password));
    EXPECT_EQ(unpacked("Top/a.txt"), "first");
    EXPECT_EQ(unpacked("Top/Sub/b.txt").size(), 100000u);
  }
  // Files of the earlier rounds would otherwise still be there and hide that a.txt is absent
  // below.
  fs::remove_all(out);
  EXPECT_FALSE(ZipHelper::UnZip(archive, out, "wrong"));
  ASSERT_TRUE(ZipHelper::ZipNoTopDirectory(top, archive));
  ASSERT_TRUE(ZipHelper::UnZip(archive, out));
  // Files directly in the top folder are left out, and only those in its subfolders come along.
  EXPECT_EQ(unpacked("a.txt"), "(none)");
  EXPECT_EQ(unpacked("Sub/b.txt").size(), 100000u);
  EXPECT_FALSE(ZipHelper::Zip(root + "/missing", archive));
  EXPECT_FALSE(ZipHelper::UnZip(root + "/missing", out));
}

TEST_F(Zip, NothingIsWrittenOutside) {
  // Seen from out, the first and third names both lead to root/evil, and the second is absolute.
  // The good entry shows that refusing them doesn't stop the rest.
  runTask(ZipHelper::UnZip(archiveWith({"../evil", "/evil", "a/../../evil", "good"}), out, "", {}, {}));
  EXPECT_EQ(unpacked("good"), "new");
  EXPECT_FALSE(fs::exists(root + "/evil"));
  EXPECT_FALSE(fs::exists("/evil"));
}

TEST_F(Zip, FilesTakeNoMoreRoomThanTheyMay) {
  constexpr int64_t RoomForOne = 5000;
  // Both files have only 3 bytes, yet the second no longer fits into 5000, so a file is charged
  // for more than its content.
  runTask(ZipHelper::UnZip(archiveWith({"first", "second"}), out, "", {}, {}, RoomForOne));
  EXPECT_NE(unpacked("first"), "(none)");
  EXPECT_EQ(unpacked("second"), "(none)");
  runTask(ZipHelper::UnZip(archiveWith({"a/b/c/d/third"}), out, "", {}, {}, 3 * RoomForOne));
  EXPECT_EQ(unpacked("a/b/c/d/third"), "(none)");  // its folders take some, too
  std::string deep;
  for (int i = 0; i < 1000; ++i) deep += "a/";
  runTask(ZipHelper::UnZip(archiveWith({deep + "fourth", "fifth"}), out, "", {}, {}));
  // The entry is refused before its thousand folders are begun, and the next entry is still
  // unpacked.
  EXPECT_FALSE(isThere(out + "/a/a"));
  EXPECT_EQ(unpacked("fifth"), "new");
}

TEST_F(Zip, WhatTakesHoursToOpenIsRefused) {
  // Length of the record that closes a zip archive when no comment follows it.
  constexpr size_t End = 22;
  std::vector<std::string> names;
  for (int i = 0; i <= 10000; ++i) names.push_back(std::to_string(i));
  std::string ofManyEnds = archiveWith({"0"});
  for (int i = 0; i < 10; ++i) ofManyEnds += ofManyEnds.substr(ofManyEnds.size() - End);
  // A file that is said to take nearly 2^64 bytes: thousands like it could stand for the same ones
  std::string ofHugeFile = archiveWith({"0"});
  const size_t entry = ofHugeFile.find("PK\1\2"), end = ofHugeFile.size() - End;
  const std::string size = std::string("\1\0\x8\0", 4) + std::string(8, '\xf0');
  ofHugeFile.replace(entry + 20, 4, 4, '\xff');  // the size stands behind the name
  ofHugeFile[entry + 30] += char(size.size());
  // The inserted block has 12 bytes, 4 of header and 8 of size. Both the entry's length of extra
  // data and the directory's total length must grow by that much, or the archive would be refused
  // merely for being inconsistent.
  ofHugeFile[end + 12] += char(size.size());
  ofHugeFile.insert(end, size);
  for (auto& bytes : {archiveWith(names), ofManyEnds, ofHugeFile}) {
    writeFile(archive, bytes);
    EXPECT_FALSE(ZipHelper::UnZip(archive, out));
    EXPECT_EQ(unpacked("0"), "(none)");
  }
}

TEST_F(Zip, OnlyWhatChangedIsUnpacked) {
  fs::create_directories(out);
  writeFile(out + "/changed", "old");
  ZipHelper::Changes changes{{"added", 0}, {"changed", 1}, {"removed", 2}};
  int64_t last = -1;
  runTask(ZipHelper::UnZip(archiveWith({"same", "added", "changed", "removed"}), out, "", changes,
                           [&](int64_t done, int64_t) { last = done; }));
  // The entry marked 2 and the one not listed are skipped, though the archive has both.
  EXPECT_EQ(unpacked("added") + unpacked("changed") + unpacked("removed") + unpacked("same"), "newnew(none)(none)");
  EXPECT_GT(last, 0);
}

TEST_F(Zip, LongWorkIsDoneInParts) {
  std::vector<std::string> names;
  for (int i = 0; i < 25; ++i) names.push_back("f" + std::to_string(i));
  EXPECT_EQ(runTask(ZipHelper::UnZip(archiveWith(names), out, "", {}, {})), 2);

  std::vector<int> files;
  runTask(ZipHelper::IZipFiles({top + "/a.txt", "missing", top + "/Sub/b.txt"}, archive, "", 6,
                               [&](int file, int, int64_t, int64_t) { files.push_back(file); }));
  // Files are numbered from 1 and a missing one keeps its number, so the callback sees 1 and 3 but
  // not 2.
  EXPECT_EQ(files.back(), 3);
  EXPECT_THAT(files, testing::Not(testing::Contains(2)));
  ASSERT_TRUE(ZipHelper::UnZip(archive, out));
  EXPECT_EQ(unpacked("b.txt").size(), 100000u);
}

TEST_F(Zip, ArchivesInMemory) {
  EXPECT_EQ(ZipHelper::GetZipStream({}), std::nullopt);
  auto bytes = ZipHelper::GetZipStream({top + "/a.txt", "missing"}, "", 0);
  ASSERT_TRUE(bytes);
  runTask(ZipHelper::UnZip(*bytes, out, "", {}, {}));
  EXPECT_EQ(unpacked("a.txt"), "first");
}
