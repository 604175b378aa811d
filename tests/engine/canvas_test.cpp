/*
 * Draws shapes and sprites on a 96 by 96 canvas and checks single pixels of the result. SetUp
 * opens the device and paints the canvas black, and each test then draws and asks shown for
 * colours. The first call of shown finishes the canvas and keeps the captured picture, so all
 * drawing has to come before it.
 */
#include "engine/draw/canvas.h"

#include "core/script/faults.h"
#include "engine/draw/device.h"

using namespace Tolvaran;
using namespace Tolvaran::Engine;

namespace {

constexpr Color32 red{255, 0, 0}, green{0, 255, 0}, blue{0, 0, 255}, black{0, 0, 0};

class CanvasTest : public testing::Test {
 protected:
  void SetUp() override {
    ASSERT_TRUE(Device::open({.width = 96, .height = 96}));
    canvas.begin(96, 96);
    canvas.fill({0, 0, 96, 96}, black);
  }
  void TearDown() override { Device::close(); }

  // Counted from the top left.
  Color32 shown(int x, int y) {
    if (picture.empty()) {
      canvas.finish();
      picture = Device::capture();
    }
    // Rows of an image count from the bottom, so 5 from the top is row 90.
    return picture.at(x, 95 - y);
  }

  Canvas canvas;
  Image picture;
};

// A picture whose four quarters have different colours: red and green above, blue and black below.
Ref<Sprite> quarters() {
  Image image(16, 16);
  // Row 0 is the lowest, so y from 8 up is the upper half.
  for (int y = 0; y < 16; y++)
    for (int x = 0; x < 16; x++) image.at(x, y) = y >= 8 ? (x < 8 ? red : green) : (x < 8 ? blue : black);
  auto texture = make<Texture>(std::move(image));
  // Smoothing would mix the colours where the quarters meet.
  texture->setFilter(Filter::Nearest);
  return make<Sprite>(texture);
}

TEST_F(CanvasTest, PicturesStandUprightAndCanBeMirrored) {
  auto sprite = quarters();
  canvas.picture(*sprite, {0, 0, 40, 40});
  canvas.picture(*sprite, {48, 0, 40, 40}, {255, 255, 255}, {.x = true});
  EXPECT_EQ(shown(5, 5), red);
  EXPECT_EQ(shown(35, 5), green);
  EXPECT_EQ(shown(5, 35), blue);
  EXPECT_EQ(shown(53, 5), green);
  EXPECT_EQ(shown(83, 35), blue);
}

TEST_F(CanvasTest, LaterDrawingCoversEarlierWhateverTheBatches) {
  auto sprite = quarters();
  for (int i = 0; i < 4; i++) {
    canvas.fill({float(i * 20), 0, 30, 30}, blue);
    canvas.picture(*sprite, {float(i * 20), 0, 10, 10});
  }
  // The second picture starts at 20 and its left half is red up to 25. At 32 it has ended, and the
  // blue square below it shows.
  EXPECT_EQ(shown(22, 2), red);
  EXPECT_EQ(shown(32, 2), blue);
  EXPECT_LE(canvas.batchCount(), 8u);
}

TEST_F(CanvasTest, ClipCutsTurnedShapes) {
  canvas.pushClip({0, 0, 48, 96});
  // An eighth of a turn makes the square a diamond reaching 28 pixels from its centre at 48, 48.
  // The point 52, 48 lies inside it but right of the clip, and 30, 30 is outside since 18 + 18 is
  // more than 28.
  canvas.setPlace(Affine::move({48, 48}) * Affine::turn(0.785398f));
  canvas.fill({-20, -20, 40, 40}, red);
  EXPECT_EQ(shown(24, 48), red);
  EXPECT_EQ(shown(52, 48), black);
  EXPECT_EQ(shown(30, 30), black);
}

TEST_F(CanvasTest, ClockHandRevealsFromTheTop) {
  auto sprite = make<Sprite>(Texture::white());
  // 0.3 of a circle is 108 degrees from the top. The point 90, 50 lies at about 93 degrees and is
  // shown, while 70, 90 at about 152 is not.
  canvas.picture(*sprite, {0, 0, 96, 96}, green, {}, Reveal::Clockwise, 0.3f);
  EXPECT_EQ(shown(60, 5), green);
  EXPECT_EQ(shown(90, 50), green);
  EXPECT_EQ(shown(70, 90), black);
  EXPECT_EQ(shown(30, 30), black);
}

TEST_F(CanvasTest, NinePartsKeepTheirBorders) {
  Image image(9, 9, green);
  for (int i = 0; i < 9; i++) image.at(i, 0) = image.at(i, 8) = image.at(0, i) = image.at(8, i) = red;
  auto texture = make<Texture>(std::move(image));
  texture->setFilter(Filter::Nearest);
  Sprite frame(texture, {0, 0, 9, 9}, {0, 0}, 100, {3, 3, 3, 3});
  // The middle stretches but the red line stays one pixel wide: column 0 is red and column 1
  // already green.
  canvas.ninePart(frame, {0, 0, 96, 48});
  EXPECT_EQ(shown(0, 20), red);
  EXPECT_EQ(shown(1, 20), green);
  EXPECT_EQ(shown(95, 20), red);
  EXPECT_EQ(shown(50, 47), red);
  EXPECT_EQ(shown(50, 46), green);
}

TEST_F(CanvasTest, WhatIsSmallFindsRoomOverAnyNumberOfPanes) {
  const Raised afterMods(Faults::afterMods);
  for (int i = 0; i < 1000; i++) canvas.fill({0, 0, 96, 96}, i < 500 ? blue : green);
  canvas.fill({0, 0, 8, 8}, red);
  // Green was painted last, so blue here means that late full-size panes were left out, while the
  // small square after them still found room.
  EXPECT_EQ(shown(48, 48), blue);
  EXPECT_EQ(shown(4, 4), red);
}

TEST_F(CanvasTest, GreyAndAlpha) {
  canvas.setGrey(true);
  canvas.fill({0, 0, 20, 20}, green);
  canvas.setGrey(false);
  canvas.setAlpha(0.5f);
  canvas.fill({40, 0, 20, 20}, green);
  Color32 grey = shown(5, 5);
  EXPECT_EQ(grey.r, grey.g);
  // Green weighs 0.587 in the usual brightness formula, and 255 * 0.587 is about 150. Half alpha
  // over black gives 128.
  EXPECT_NEAR(grey.g, 150, 2);
  EXPECT_NEAR(shown(45, 5).g, 128, 2);
}

}  // namespace
