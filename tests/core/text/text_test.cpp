/*
 * Checks the small text tools by tables of input and expected output: formats, number parsing,
 * Unicode, durations, dates, hints for misspelt names and the order of names. Many rows stand for
 * an edge, such as rounding at a half, a value out of range or broken bytes. Faulty input mostly
 * gives a fallback or stays as written; the strict functions throw instead.
 */
#include "core/text/date.h"
#include "core/text/first_hints.h"
#include "core/text/name_order.h"
#include "core/text/strict_format.h"
#include "core/text/string_util.h"
#include "core/text/unicode.h"

using namespace Tolvaran;

TEST(Format, NumbersTakeTheFormAskedFor) {
  // Floats show at most 7 digits and doubles 15, so 0.1 + 0.2 reads 0.3. Halves are rounded away
  // from zero: 2.5 gives 3 and 0.125 gives 0.13. A value that rounds to zero loses its minus. The
  // choice between "day" and "days" goes by the number as printed: 1.2 under N0 reads "1" and
  // takes "day", while 1 under N1 reads "1.0" and takes "days".
  const std::pair<std::string, const char*> cases[] = {
      {formatText("{0}", 0.1f), "0.1"},
      {formatText("{0}", 1 / 3.0f), "0.3333333"},
      {formatText("{0}", 0.1 + 0.2), "0.3"},
      {formatText("{0}", 12345678.f), "1.234568E+07"},
      {formatText("{0}", 0.00001f), "1E-05"},
      {formatText("{0}", INT64_MIN), "-9223372036854775808"},
      {formatText("{0}", -100), "-100"},
      {formatText("{0:N0}", 1234567.5), "1,234,568"},
      {formatText("{0:N0}", 2.5f), "3"},
      {formatText("{0:N0}", -0.4f), "0"},
      {formatText("{0:F2}", 0.125), "0.13"},
      {formatText("{0:f1}", 9.96f), "10.0"},
      {formatText("{0:F2}", 5), "5.00"},
      {formatText("{0:P2}", 0.25f), "25.00%"},
      {formatText("{0:P0}", 0), "0%"},
      {formatText("{0:D2}{0:X2}{0:x}", 10), "100Aa"},
      {formatText("{0:X2}", -1), "FFFFFFFF"},
      {formatText("{0:00}.{1:000}", 7, 42), "07.042"},
      {formatText("{0:0.##}|{1:0.#}|{2:0.00}", 1.5, 2.0, 0.005), "1.5|2|0.01"},
      {formatText("{0:+#;-#;0}{1:+#;-#;0}{2:+#;-#;0}", 3, -4, 0), "+3-40"},
      {formatText("[{0,-5}][{0,5}]{{{1}}}", "ab", true), "[ab   ][   ab]{True}"},
      {formatText("{0:N0|day|days}, {1:|day|days}, {2:N1|day|days}", 1.2f, "1", 1), "1 day, 1 day, 1.0 days"},
      {formatText("{0:N0|day|days}, {1:|day|days}", 0, 1000), "0 days, 1000 days"},
      {formatText("{0:A} met {1:a}{2:a}.", "Otter", "Grey wolf", ""), "An otter met a grey wolf."},
  };
  for (auto& [text, expected] : cases) EXPECT_EQ(text, expected);
}

TEST(Format, WhatDoesNotFitStaysAsItIsWritten) {
  const Arg one[] = {1};
  for (std::string text : {"{1}", "{", "{0", "}", "{x}", "{0:Q}", "{-1}", "{99999999999}"}) {
    // The valid "{0}" in front must still be filled in when the rest is broken. The strict form
    // refuses the same text.
    EXPECT_EQ(formatText("{0} " + text, 1), "1 " + text);
    EXPECT_THROW(formatStrictly(text, one), FormatError) << text;
  }
  std::string often;
  for (int i = 0; i < 3000; ++i) often += "{0}";
  // The inner call gives 12000 bytes, and 3000 of those would be 36 million. The result has to
  // stay below 2 MiB, so the growth is limited.
  EXPECT_LT(formatText(often, formatText(often, "word")).size(), size_t(2 << 20));
}

TEST(Replacing, NothingIsFoundNowhere) {
  // An empty search text leaves the input as it is. What was put in is not searched again, or "-"
  // to "--" would never end.
  EXPECT_EQ(replaceAll("a-b", "", "x") + replaceAll("a-b", "-", "--"), "a-ba--b");
}

TEST(Convert, OnlyWholeValuesCount) {
  EXPECT_EQ(toValue<int>(" 12 "), 12);
  EXPECT_EQ(toValue<int>("12.5", 7), 7);
  // Too large for an int, so the fallback is given and not a cut-off number.
  EXPECT_EQ(toValue<int>("99999999999", 7), 7);
  EXPECT_EQ(toValue<int>("+-1", 7), 7);
  EXPECT_EQ(toValue<uint64_t>("18446744073709551615"), UINT64_MAX);
  // The comma is passed over as a mark between digits, not read as a decimal point.
  EXPECT_EQ(toValue<float>("1,5"), 15.f);
  EXPECT_EQ(toValue<float>("0.7"), 0.7f);
  EXPECT_EQ(toValue<float>("infx", 2.f), 2.f);
  EXPECT_EQ(toValue<float>("", 2.f), 2.f);
  // An empty text is no number, but it is a whole text, so here the fallback isn't used.
  EXPECT_EQ(toValue<std::string>("", "x"), "");
}

TEST(Unicode, BrokenBytesReadAsMarks) {
  // E4 B8 begins a character of three bytes that is cut short. Each of its two bytes gives a mark
  // of its own.
  EXPECT_EQ(toChars("a\xFFz\xE4\xB8"), U"a\uFFFDz\uFFFD\uFFFD");
  EXPECT_EQ(fromUtf16(toUtf16("天𠀀a")), "天𠀀a");
  EXPECT_EQ(firstChars("天地人", 2), "天地");
}

TEST(KStringUtl, Durations) {
  // At most the two largest parts that aren't zero are shown: 3661 drops its second, and 86430
  // goes straight from the day to the 30 seconds.
  const std::pair<int, const char*> chinese[] = {
      {0, ""}, {59, "59秒"}, {61, "1分1秒"}, {3661, "1小时1分"}, {86430, "1天30秒"}, {90061, "1天1小时"}};
  for (auto [seconds, text] : chinese) EXPECT_EQ(KStringUtl::FormatTime(seconds), text);
  EXPECT_EQ(KStringUtl::FormatTimeToEnglish(3725), "2:05");
  // In this form a day has 12 hours: 43200 seconds are "1d", and 90061 is two of those plus 3661.
  const std::pair<int, const char*> library[] = {
      {3661, "1h1m1s"}, {43200, "1d"}, {45296, "1d34m56s"}, {90061, "2d1h1m1s"}};
  for (auto [seconds, text] : library) EXPECT_EQ(VUD::KStringUtl::FormatTime(seconds), text);
}

TEST(KStringUtl, SmallConversions) {
  float v[3] = {9, 9, 9};
  EXPECT_TRUE(KStringUtl::Parse("(1, 2)", v));
  // The text has two numbers, so the third place keeps its 9.
  EXPECT_THAT(v, testing::ElementsAre(1, 2, 9));
  // 52 is twice 26 and 0 over, which gives two "z" and an "a". Written this way, the texts sort in
  // the order of their indexes.
  EXPECT_EQ(KStringUtl::Index2SortString(52), "zza");
  EXPECT_EQ(KStringUtl::ConvertNumb(35) + KStringUtl::ConvertNumb(100), "三十五");
  EXPECT_EQ(KStringUtl::CleanStringColor("[#ff0000]x[-]y"), "xy");
  EXPECT_EQ(KStringUtl::CleanStringColor("[[x]"), "[[x]");
  EXPECT_THROW(KStringUtl::CleanStringColor("[[a]b]"), std::invalid_argument);
  // The text holds both special signs and the escape sign itself, so a sign left unescaped would
  // show on the way back.
  EXPECT_EQ(VUD::KStringUtl::UnEscapeString(VUD::KStringUtl::EscapeString("a.b\\=", ".=", '\\'), '\\'), "a.b\\=");
}

TEST(Date, PartsStandWhereTheFormSays) {
  std::tm parts{};
  // tm counts years from 1900 and months from 0, so 125 and 2 mean March 2025. The -1 lets mktime
  // find out about summer time.
  parts.tm_year = 125, parts.tm_mon = 2, parts.tm_mday = 4, parts.tm_hour = 15, parts.tm_min = 6, parts.tm_sec = 7,
  parts.tm_isdst = -1;
  auto time = std::chrono::system_clock::from_time_t(mktime(&parts));
  EXPECT_EQ(formatDate(time, "yyyy年MM月dd日HH:mm:ss"), "2025年03月04日15:06:07");
  EXPECT_EQ(formatDate(time, "yyyy/M/d H:m:s"), "2025/3/4 15:6:7");
}

TEST(DidYouMean, NamesWhatTheAuthorForgot) {
  const std::vector<std::string> known{"Item_Safflower", "Safflower", "Item_OsmFlower", "MiningSpeed", "MoveSpeed"};
  // The hint covers a forgotten prefix and near spellings. "Item_Tea" shares its prefix with known
  // names, but that alone is not near enough.
  const std::pair<const char*, const char*> cases[] = {{"OsmFlower", "; did you mean Item_OsmFlower?"},
                                                       {"MovingSpeed", "; did you mean MoveSpeed?"},
                                                       {"Minnigspeed", "; did you mean MiningSpeed?"},
                                                       {"Item_Tea", ""}};
  for (auto [unknown, hint] : cases) EXPECT_EQ(didYouMean(unknown, known), hint);
  FirstHints hints;
  int given = 0;
  while (given < 1000 && !hints("OsmFlower", known).empty()) ++given;
  EXPECT_EQ(given, 100) << "a table of wrong names takes for ever";
}

TEST(NameOrder, GoesByTheSoundOfChineseNamesAndNotByCapitals) {
  std::vector<std::string> names{"banana", "钱", "Cherry", "白菜", "apple", "张", "Apple pie", "陈", "白"};
  std::ranges::sort(names, {}, placeAmongNames);
  // By sound the Chinese names go bai, baicai, chen, qian, zhang and stand before the Latin ones.
  // A name comes before a longer one that begins with it, and "Cherry" follows "banana" despite
  // its capital.
  EXPECT_THAT(names, testing::ElementsAre("白", "白菜", "陈", "钱", "张", "apple", "Apple pie", "banana", "Cherry"));
}
