/*
 * Covers the handling of languages: guessing and converting encodings, masking words, cutting
 * Chinese text into words and looking up translations. The tests that need files write them first
 * into the folders that LocateFile names, because the classes read them from there.
 */
#include <filesystem>

#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/text/i18n.h"
#include "core/text/segmenter.h"
#include "core/text/text_encoding.h"
#include "core/text/word_filter.h"

using namespace Tolvaran;
using Encoding = KEncodingConverter;

TEST(KEncodingConverter, GuessesAndConverts) {
  // The bytes D2 BB are a character in GB2312 but also a valid pair in UTF-8, and UTF-8 wins. CA
  // C7 can't be UTF-8, as C7 doesn't continue a character.
  const std::pair<std::string, const char*> cases[] = {{"plain", "UTF-8"},     {"", "UTF-8"},
                                                       {"\x80", "UTF-8"},      {"天地玄黄", "UTF-8"},
                                                       {"\xCA\xC7", "GB2312"}, {"\xD2\xBB", "UTF-8"}};
  for (auto& [bytes, name] : cases) EXPECT_EQ(Encoding::GetEncodingName(bytes), name) << bytes;
  EXPECT_EQ(Encoding::GB2312Probability("\xCA\xC7"), 109);

  std::string folder = GFileUtil::LocateFile("encodings");
  std::filesystem::create_directories(folder);
  writeFile(folder + "/a.TXT", "\xCA\xC7");
  writeFile(folder + "/b.ini", "\xEF\xBB\xBFx");
  writeFile(folder + "/c.png", "\xCA\xC7");
  EXPECT_THAT(Encoding::ConvertUTF8File(true, folder), testing::HasSubstr("encodingName:[GB2312], BOM:[False]"));
  Encoding::ConvertUTF8File(false, folder);
  // The ending counts without regard to capitals, so a.TXT is converted. The .ini loses its
  // three-byte mark, and the .png keeps its bytes although they are the same as in a.TXT.
  EXPECT_EQ(readFile(folder + "/a.TXT"), "是");
  EXPECT_EQ(readFile(folder + "/b.ini"), "x");
  EXPECT_EQ(readFile(folder + "/c.png"), "\xCA\xC7");
}

TEST(WordFilter, MasksTheLongestWords) {
  WordFilter filter({"坏", "坏人", "bad", ""});
  // One star stands for a character, not a byte. "坏人" is taken before the shorter "坏", and the
  // empty word in the list matches nothing.
  EXPECT_EQ(filter.masked("这坏人 is bad, 坏"), "这** is ***, *");
  EXPECT_FALSE(filter.finds("人"));
}

TEST(JiebaHelper, WordsOfAText) {
  EXPECT_FALSE(JiebaHelper::NewWordBegin(0));
  std::string folder = GFileUtil::LocateFile("Settings/Jieba");
  std::filesystem::create_directories(folder);
  writeFile(folder + "/dict.txt", "今天 100 t\n天气 50 n\n天 20 n\n很 30 d\n好 30 a\n");
  writeFile(folder + "/prob_trans.json",
            R"({"B":{"E":-0.1,"M":-3},"E":{"B":-0.7,"S":-0.7},"M":{"E":-0.5,"M":-1},"S":{"B":-0.7,"S":-0.7}})");
  // "玄黄" is not in the dictionary. These tables make it likelier as a beginning and an end (-1
  // each) than as two single characters (-9 each), so it stays one word.
  writeFile(folder + "/prob_emit.json", R"({"B":{"玄":-1},"M":{},"E":{"黄":-1},"S":{"玄":-9,"黄":-9}})");
  JiebaHelper::InitSegmenter();
  JiebaHelper::BeginWordSegment("今天天气，玄黄1.5%.");
  std::string cut;
  for (int i = 0; i < 12; ++i) cut += JiebaHelper::NewWordBegin(i) ? '|' : '.';
  // The words are 今天, 天气, the comma, 玄黄, 1.5% and the full stop. Character 9 is inside the number,
  // and 12 is just past the end.
  EXPECT_EQ(cut, "|.|.||.|...|");
  EXPECT_TRUE(JiebaHelper::GetInWord(4)->onlySpecial);
  EXPECT_TRUE(JiebaHelper::GetInWord(9)->needWholeWarp);
  EXPECT_FALSE(JiebaHelper::GetInWord(12));
}

TEST(KI18N, LineFeedsStandAsTyped) {
  std::filesystem::create_directories(GFileUtil::LocateFile("setting/i18n"));
  // The key and value hold a backslash and an n, two characters that are read as a line feed.
  // Unknown keys come back unchanged, as "x\r" does, and so do those of a language without a file.
  writeFile(GFileUtil::LocateFile("setting/i18n/en_US.txt"), "Id\tValue\nx\ty\n你\\n好\thel\\nlo\n");
  KI18N texts(LanguageEnum::en_US), missing(LanguageEnum::vi_VN);
  EXPECT_EQ(texts.Str("你\n好"), "hel\nlo");
  EXPECT_EQ(texts.Str("x\r"), "x\r");
  EXPECT_EQ(missing.Str("你"), "你");
}
