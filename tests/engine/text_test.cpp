/*
 * Checks the measuring and drawing of text lines. A TextRun is laid out from a string and a style
 * without any device, and most tests only ask it for widths and positions. Where the visible shape
 * matters, the run is drawn on a canvas and the bounds of the lit pixels are compared with its
 * measures.
 */
#include "engine/draw/canvas.h"
#include "engine/draw/device.h"
#include "engine/text/text_run.h"

using namespace Tolvaran;
using namespace Tolvaran::Engine;

namespace {

TEST(Text, MeasuresAreLinearInSizeAndNeedNoScreen) {
  TextRun small("天苍历 Disciple 12", {.size = 10}), large("天苍历 Disciple 12", {.size = 40});
  EXPECT_GT(small.width(), 60);
  EXPECT_FLOAT_EQ(large.width(), small.width() * 4);
  EXPECT_FLOAT_EQ(TextRun("天苍", {.size = 20}).width(), 40);
}

TEST(Text, PositionsFollowCharacters) {
  std::string text = "修仙ab";
  TextRun run(text, {.size = 20});
  EXPECT_FLOAT_EQ(run.positionOf(0), 0);
  // Positions are asked for by byte, and each of the two Chinese characters takes three. Byte 3 is
  // therefore the start of the second, 20 along, and the point 22 leads back to it. Points outside
  // the line give its nearest end.
  EXPECT_FLOAT_EQ(run.positionOf(3), 20);
  EXPECT_FLOAT_EQ(run.positionOf(text.size()), run.width());
  EXPECT_EQ(run.byteAt(-5), 0u);
  EXPECT_EQ(run.byteAt(22), 3u);
  EXPECT_EQ(run.byteAt(1000), text.size());
}

TEST(Text, DamagedAndUnknownCharactersAreHarmless) {
  // Bytes that never occur in UTF-8, characters cut off after two bytes, one from the private
  // area, and nothing at all.
  for (std::string_view text : {"\xff\xfe", "\xe5\xa4", "a\xf0\x9f", "\xf3\xb0\x80\x80", ""}) {
    TextRun run(text, {});
    EXPECT_GE(run.width(), 0);
    EXPECT_EQ(run.positionOf(text.size()), run.width());
  }
}

// Where letters are seen that begin in the middle of the left edge; y points up.
struct Ink {
  // The bounds start the wrong way round, so that the first lit pixel sets all four. If nothing is
  // lit they stay so.
  int left = 200, right = 0, bottom = 100, top = -100;
};
// Opens and closes a device of its own, so the caller must have none open. The baseline lies at
// row 100, and heights count from there: row 130 is 30 above it.
Ink inkOf(const TextRun& run) {
  EXPECT_TRUE(Device::open({.width = 200, .height = 200}));
  Canvas canvas;
  canvas.begin(200, 200);
  canvas.fill({0, 0, 200, 200}, {0, 0, 0});
  canvas.text(run, {0, 100}, {255, 255, 255});
  canvas.finish();
  const Image picture = Device::capture();
  Ink ink;
  for (int y = 0; y < 200; y++)
    for (int x = 0; x < 200; x++)
      if (picture.at(x, y).r > 128)
        ink = {std::min(ink.left, x), std::max(ink.right, x), std::min(ink.bottom, y - 100),
               std::max(ink.top, y - 100)};
  Device::close();
  return ink;
}

TEST(Text, LettersFillTheirMeasure) {
  TextRun run("口口口", {.size = 30});
  const Ink ink = inkOf(run);
  EXPECT_NEAR(ink.left, 3, 4);
  EXPECT_NEAR(ink.right, run.width() - 3, 4);
}

TEST(Text, AccentsUponAccentsStayOffTheNextLine) {
  // What a letter may usually stand out beyond its line: 0.12 * 30 + 1 = 4.6 pixels.
  constexpr float Size = 30, Usual = 0.12f * Size + 1;
  const TextStyle style{.size = Size};
  const auto pile = [](const char* accent, int count) {
    std::string text = "i";
    while (count-- > 0) text += accent;
    return text;
  };
  for (const char* accent : {"\u0304", "\u0323"})  // above and below
    for (int count : {1, 2, 3, 40}) {
      TextRun run(pile(accent, count), style);
      const Ink ink = inkOf(run);
      EXPECT_LE(ink.top, run.ascent() + Usual) << count << " accents above";
      EXPECT_GE(ink.bottom, -run.descent() - Usual) << count << " accents below";
      // Even forty accents must not stretch the line to 75 pixels.
      EXPECT_LT(run.height(), 2.5f * Size);
    }
  // What people write is whole.
  EXPECT_EQ(TextRun("x\u0323\u0304\u0303\u0301", style).glyphs().size(), 5u);
  // Letters that carry two marks as a matter of course must not make their line higher than a
  // plain one.
  EXPECT_EQ(TextRun("Ế Ặ Ữ", style).height(), TextRun("E", style).height());
}

}  // namespace
