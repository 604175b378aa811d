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
  EXPECT_FLOAT_EQ(run.positionOf(3), 20);
  EXPECT_FLOAT_EQ(run.positionOf(text.size()), run.width());
  EXPECT_EQ(run.byteAt(-5), 0u);
  EXPECT_EQ(run.byteAt(22), 3u);
  EXPECT_EQ(run.byteAt(1000), text.size());
}

TEST(Text, DamagedAndUnknownCharactersAreHarmless) {
  for (std::string_view text : {"\xff\xfe", "\xe5\xa4", "a\xf0\x9f", "\xf3\xb0\x80\x80", ""}) {
    TextRun run(text, {});
    EXPECT_GE(run.width(), 0);
    EXPECT_EQ(run.positionOf(text.size()), run.width());
  }
}

TEST(Text, LettersFillTheirMeasure) {
  ASSERT_TRUE(Device::open({.width = 200, .height = 60}));
  TextRun run("口口口", {.size = 30});
  Canvas canvas;
  canvas.begin(200, 60);
  canvas.fill({0, 0, 200, 60}, {0, 0, 0});
  canvas.text(run, {10, 40}, {255, 255, 255});
  canvas.finish();
  Image picture = Device::capture();
  int left = 200, right = 0;
  for (int y = 0; y < 60; y++)
    for (int x = 0; x < 200; x++)
      if (picture.at(x, y).r > 128) {
        left = std::min(left, x);
        right = std::max(right, x);
      }
  EXPECT_NEAR(left, 13, 4);
  EXPECT_NEAR(right, 10 + run.width() - 3, 4);
  Device::close();
}

}  // namespace
