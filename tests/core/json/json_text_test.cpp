/*
 * Checks the JSON writer and reader on the level of single values. The writer is driven in
 * document order, a name before each value in an object. The reader is asked in the same order:
 * `nextMember` or `nextElement` must say that there is more before a value is taken, and `finish`
 * checks that nothing follows. The tests compare exact texts, floats that return unchanged, and
 * errors with their place.
 */
#include <bit>

#include "core/json/json_reader.h"
#include "core/json/json_writer.h"

using namespace Tolvaran;

namespace {

TEST(JsonText, WritesAndReadsBack) {
  JsonWriter out;
  out.beginObject();
  out.name("Name|F");
  // Only the quote, the backslash and control characters are escaped; the Chinese character stays
  // as UTF-8.
  out.text("石\"\\\n\x01");
  out.name("Numbers");
  out.beginArray();
  out.integer(INT64_MIN);
  out.real(0.1f);
  out.real(3.f);
  out.real(1e30);
  // JSON has no number for infinity, so it is written as a text, which `real32` accepts.
  out.real(std::numeric_limits<float>::infinity());
  out.endArray();
  out.name("Empty");
  out.beginObject();
  out.endObject();
  out.name("None");
  out.null();
  out.endObject();
  const std::string json =
      R"({"Name|F":"石\"\\\n\u0001","Numbers":[-9223372036854775808,0.1,3.0,1e+30,"Infinity"],"Empty":{},"None":null})";
  EXPECT_EQ(out.str(), json);

  JsonReader in(json);
  in.beginObject();
  ASSERT_TRUE(in.nextMember());
  EXPECT_EQ(in.name(), "Name|F");
  EXPECT_EQ(in.text(), "石\"\\\n\x01");
  ASSERT_TRUE(in.nextMember());
  in.beginArray();
  std::string numbers;
  while (in.nextElement()) {
    // The first number is INT64_MIN, which needs the integer path. The others are cut to four
    // characters, so 1e30 shows as "1000".
    numbers += numbers.empty() ? std::to_string(in.integer()) : " " + std::to_string(in.real32()).substr(0, 4);
  }
  EXPECT_EQ(numbers, "-9223372036854775808 0.10 3.00 1000 inf");
  ASSERT_TRUE(in.nextMember());
  // Skipping returns the raw text of the value.
  EXPECT_EQ(in.skip(), "{}");
  ASSERT_TRUE(in.nextMember());
  EXPECT_TRUE(in.null());
  EXPECT_FALSE(in.nextMember());
  in.finish();
}

TEST(JsonText, FloatsAreShortAndExact) {
  // The fewest digits that still give the same float, with .0 on whole numbers: 0.7 needs one
  // digit, a third needs 0.33333334.
  const std::pair<float, const char*> cases[] = {{0.f, "0.0"},
                                                 {-0.5f, "-0.5"},
                                                 {0.7f, "0.7"},
                                                 {0.05f, "0.05"},
                                                 {999.999f, "999.999"},
                                                 {1000.f, "1000.0"},
                                                 {0.0001f, "1e-04"},
                                                 {-12.f, "-12.0"},
                                                 {1.001f, "1.001"},
                                                 {1e-20f, "1e-20"},
                                                 {1 / 3.f, "0.33333334"},
                                                 {16777216.f, "16777216.0"},
                                                 {3.4028235e38f, "3.4028235e+38"}};
  for (auto [value, text] : cases) {
    JsonWriter out;
    out.real(value);
    EXPECT_EQ(out.str(), text);
  }
  uint32_t bits = 1;
  for (int i = 0; i < 100000; ++i) {
    // Unsigned overflow wraps, so each run tests the same sequence. Odd rounds take the bits as a
    // float, which may be infinite or NaN; even rounds take thousandths below 2000.
    bits = bits * 1664525 + 1013904223;
    const float value = i % 2 ? std::bit_cast<float>(bits) : float(bits % 2000000) / 1000;
    if (!std::isfinite(value)) continue;
    JsonWriter out;
    out.beginArray();
    out.real(value);
    out.endArray();
    JsonReader in(out.str());
    in.beginArray();
    in.nextElement();
    ASSERT_EQ(in.real32(), value) << out.str();
  }
}

TEST(JsonText, UnicodeEscapes) {
  // The two halves of a surrogate pair make one character. A half on its own becomes U+FFFD, and
  // the x behind it is kept.
  JsonReader in(R"(["\u77f3\ud83d\ude00\u00e9", "\ud83dx", "\ude00", "a\/b"])");
  in.beginArray();
  std::string all;
  while (in.nextElement()) all += std::string(in.text()) + "|";
  EXPECT_EQ(all, "石😀é|\uFFFDx|\uFFFD|a/b|");
}

TEST(JsonText, ErrorsNameThePlace) {
  // The error comes at bracket 501, so 500 levels are allowed; without a limit, recursion this
  // deep could exhaust the stack.
  const std::string deep(100000, '[');
  const std::pair<std::string, const char*> cases[] = {
      {"", "a.json:1:1: a value is missing"},
      {"{\"a\": 1,\n \"b\" 2}", "a.json:2:6: expected : after the name"},
      {"{\"a\": 1 \"b\": 2}", "a.json:1:9: expected , or }"},
      {"{\"a\": 1", "a.json:1:8: expected , or }"},
      {"[1, 2", "a.json:1:6: expected , or ]"},
      {"[1,]", "a.json:1:4: a value is missing"},
      {"{\"a\": 1,\n}", "a.json:2:1: there is a comma too many before this }"},
      {"[\"abc", "a.json:1:2: the text has no end"},
      {"[\"abc\\", "a.json:1:7: the text has no end"},
      {"[\"\\u12", "a.json:1:5: expected four hexadecimal digits"},
      {"[\"\\x\"]", "a.json:1:4: unknown escape in a text"},
      {"[tru]", "a.json:1:2: expected true"},
      {"[1.2.3]", "a.json:1:2: expected a number"},
      {"[-]", "a.json:1:2: expected a number"},
      {"[] []", "a.json:1:4: more text after the end"},
      {deep, "a.json:1:501: nested too deeply"},
  };
  for (auto& [json, message] : cases) {
    try {
      JsonReader in(json, "a.json");
      // Skipping must find the same errors as reading, though it hands out no values; only
      // `finish` sees the second [] in "[] []".
      in.skip();
      in.finish();
      ADD_FAILURE() << "no error: " << json;
    } catch (const JsonError& e) { EXPECT_STREQ(e.what(), message); }
  }
}

}  // namespace
