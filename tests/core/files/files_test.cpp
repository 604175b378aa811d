/*
 * Checks the file layer on real files in the data folder: paths, plain and encrypted texts,
 * replacing files, and the readers of ini and tab texts. RecordFile carries state between its
 * calls: it remembers that a file could not be read or was not there, and refuses to write over it
 * until a read succeeds. Tests that leave files or static settings behind put them back, since
 * later tests use the same names.
 */
#include <filesystem>
#include <fstream>

#include "core/crypto/crypto.h"
#include "core/crypto/key_settings.h"
#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/files/ini.h"
#include "core/files/record_file.h"
#include "core/files/tab_table.h"

using namespace Tolvaran;

TEST(GFileUtil, PathsJoinWithOneSlash) {
  EXPECT_EQ(GFileUtil::Join("a\\b", "/c"), "a/b/c");
  EXPECT_EQ(GFileUtil::Join("x/", "/a", "b"), "x/a/b");
  EXPECT_EQ(GFileUtil::Join("", "a"), "/a");
  EXPECT_EQ(GFileUtil::Join("x", ""), "x/");
}

TEST(GFileUtil, SavesOfAnAccountHaveAFolder) {
  GFileUtil::SetPlayerSaveID("42");
  EXPECT_EQ(GFileUtil::GetSaveFolder(), GFileUtil::DataFolder() + "/saves/42/");
  // The ID stays set between calls; emptying it leads back to the plain folder, for later tests
  // too.
  GFileUtil::SetPlayerSaveID("");
  EXPECT_EQ(GFileUtil::GetFilePathInSave("one", "save"), GFileUtil::DataFolder() + "/saves/one.save");
}

TEST(GFileUtil, ReadsPlainAndEncryptedTexts) {
  auto stored = [](std::string_view bytes) {
    writeFile(GFileUtil::LocateFile("text"), bytes);
    return GFileUtil::ReadTXT("text").value_or("(none)");
  };
  EXPECT_EQ(GFileUtil::ReadTXT("missing"), std::nullopt);
  EXPECT_EQ(stored(""), "(none)");
  EXPECT_EQ(stored("a"), "a");
  EXPECT_EQ(stored("\xEF\xBB\xBF天"), "天");
  EXPECT_EQ(stored(std::string(3, 0)), "");
  // An encrypted text stands behind ten zero bytes, and its byte order mark is dropped after
  // decryption.
  EXPECT_EQ(stored(std::string(10, 0) + AES::Encrypt2Byte("\xEF\xBB\xBF地", KeySettings::current().TextFilePassword)),
            "地");
  EXPECT_THROW(stored(std::string(10, 0) + "odd"), CryptoError);
}

// Folders come from strangers, too.
TEST(Writing, FollowsNoLinkAndTakesEveryName) {
  const std::string folder = GFileUtil::LocateFile("written"), other = folder + "/other", file = folder + "/x.save";
  std::filesystem::create_directories(folder);
  writeFile(other, "the player's");
  // The name used while writing is taken by a link; writing through it would overwrite the other
  // file.
  std::filesystem::create_symlink(other, file + ".writing");
  writeFile(file, "a save");
  EXPECT_EQ(readFile(other), "the player's");
  EXPECT_EQ(readFile(file), "a save");
  // 255 characters is the usual limit of a file name, so an ending such as ".writing" no longer
  // fits.
  const std::string longest = folder + "/" + std::string(255, 'x');
  writeFile(longest, "y");
  EXPECT_EQ(readFile(longest), "y");
  writeFile(longest, "a secret", 0600);
  EXPECT_EQ(std::filesystem::status(longest).permissions(), std::filesystem::perms(0600));
  std::filesystem::remove_all(folder);
}

TEST(RecordFile, IsNotWrittenOverUnread) {
  const std::string file = GFileUtil::LocateFile("record");
  writeFile(file, "whole");
  // One byte over the limit makes reading fail, yet the first five bytes stay, so cutting back to
  // 5 restores "whole".
  std::filesystem::resize_file(file, LongestFile + 1);  // can't be read
  EXPECT_ANY_THROW(RecordFile::read(file));
  RecordFile::putAside(file);
  std::filesystem::resize_file(file, 5);
  // The file could be read again, but nobody has done so; the write is allowed only after the
  // `read` below.
  EXPECT_ANY_THROW(RecordFile::write(file, "empty"));
  EXPECT_EQ(RecordFile::read(file), "whole");
  RecordFile::write(file, "changed");
  EXPECT_EQ(readFile(file), "changed");
  std::filesystem::remove(file);
}

TEST(RecordFile, OnADiskThatComesLaterStays) {
  const std::string file = GFileUtil::LocateFile("record");
  // Finding no file is remembered as well: one that turns up later holds content the program has
  // not seen.
  EXPECT_FALSE(RecordFile::read(file));
  writeFile(file, "whole");
  EXPECT_ANY_THROW(RecordFile::write(file, "empty"));
  EXPECT_EQ(RecordFile::read(file), "whole");
  std::filesystem::remove(file);
}

// With the keys of the program in place of those that its settings name, nothing of the player's makes sense.
TEST(RecordFile, StaysWhileItsKeyIsMissing) {
  const std::string file = GFileUtil::LocateFile("record");
  writeFile(file, "whole");
  RecordFile::lacksKeys = true;
  RecordFile::putAside(file);
  // The flag is static, so it must be reset; the refusal to write outlasts it.
  RecordFile::lacksKeys = false;
  EXPECT_ANY_THROW(RecordFile::write(file, "empty"));
  EXPECT_EQ(readFile(file), "whole");
  std::filesystem::remove(file);
}

TEST(FileTools, SayWhatWentWrong) {
  std::string folder = GFileUtil::LocateFile("tools");
  EXPECT_EQ(FileTools::Write("x", folder, "a"), "");
  EXPECT_EQ(FileTools::Write("y", folder, "b"), "");
  // An empty result means success, and an existing target is not overwritten: b keeps its "y".
  EXPECT_THAT(FileTools::CopyFile(folder + "/a", folder + "/b"), testing::StartsWith("Fail:"));
  EXPECT_EQ(readFile(folder + "/b"), "\xEF\xBB\xBFy");
  EXPECT_EQ(FileTools::DeleFile(folder + "//a"), "");
  EXPECT_EQ(FileTools::DeleFile(folder + "/a"), "No exists :" + folder + "/a");
  EXPECT_EQ(FileTools::Write("mine", folder, "notes"), "");
  // Only the listed names are deleted, so "notes" keeps the folder alive; once that is deleted
  // too, the folder goes with it.
  EXPECT_EQ(FileTools::DeleDirectory(folder, {"a", "b"}), "");
  EXPECT_FALSE(std::filesystem::exists(folder + "/b"));
  EXPECT_EQ(FileTools::DeleDirectory(folder, {"notes"}), "");
  EXPECT_EQ(FileTools::DeleDirectory(folder, {"notes"}), "No exists " + folder);
}

TEST(KIniReader, KeepsWhatCanBeRead) {
  KIniObject ini = KIniReader::OpenString(
      "\xEF\xBB\xBFlost=1\n[ A ] rest\r\n a = b=c ; d\n;x=1\na=2\n=9\nn = many\n[B[]\nb=1\n[A]\nc=1\n[C]\n[C]\nd=1");
  const KIniObject& read = ini;
  // Only the first = splits the line, and the later a=2 does not replace this value.
  EXPECT_EQ(read.GetValue<std::string>("A", "a", ""), "b=c ; d");
  // The default stands in for a missing value only; "many" is there and counts as 0.
  EXPECT_EQ(read.GetValue<int>("A", "n", 1), 0);
  // The second [A] is dropped with its c, but the second [C] counts, as the first one was empty.
  EXPECT_EQ(read.GetValue<int>("A", "c", 5), 5);
  EXPECT_EQ(read.GetValue<int>("C", "d", 5), 1);
  EXPECT_EQ(read.Sections().size(), 2u);
}

TEST(KTabReader, CellsByRowAndTitle) {
  auto table = KTabReader::OpenString("A\tB\r\n1\r\n\r\n1,5\t 12 \t3");
  ASSERT_TRUE(table);
  // Titles are row 1, and the blank line keeps its number as row 3.
  EXPECT_EQ(table->Row(), 4);
  EXPECT_EQ(table->GetValue<int>(2, "B", 7), 7);
  EXPECT_EQ(table->GetValue<std::string>(3, "A", "x"), "");
  EXPECT_EQ(table->GetValue<int>(4, "B", 0), 12);
  // The comma is no decimal point: "1,5" becomes 15.
  EXPECT_EQ(table->GetValue<float>(4, "A", 0), 15.f);
  EXPECT_EQ(table->GetValue<int>(4, 3, 0), 3);
  EXPECT_EQ(table->GetValue<int>(4, "C", -1), -1);
  EXPECT_FALSE(table->SetValue(2, "B", 1));
}

TEST(KTabReader, TitlesAreThereOnce) {
  EXPECT_FALSE(KTabReader::OpenString("A\t\t\n1"));
  EXPECT_FALSE(KTabReader::OpenString(""));
}
