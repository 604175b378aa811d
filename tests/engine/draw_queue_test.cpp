/*
 * Queues sprites for a small view, draws them and checks pixels of the captured picture. A queue
 * begins with a view, takes sprites and draws them sorted in finish, so capture has to follow it.
 * Each test opens the device for itself and closes it at its end.
 */
#include "engine/draw/draw_queue.h"

#include "engine/draw/device.h"

using namespace Tolvaran;
using namespace Tolvaran::Engine;

namespace {

constexpr Color32 red{255, 0, 0}, green{0, 255, 0}, blue{0, 0, 255};

TEST(DrawQueue, SortsByLayerThenOrderThenDepth) {
  ASSERT_TRUE(Device::open({.width = 80, .height = 40}));
  auto square = make<Sprite>(make<Texture>(100, 100, Color32{255, 255, 255}));
  // A higher layer wins over any order, as UI does here against order 9, and a higher order wins
  // over depth. Within one order the smaller depth is on top, so -2 covers -1. On a full tie the
  // sprite added last covers the other.
  struct Case {
    DrawOrder first, second;
    bool secondOnTop;
  } const cases[] = {
      {{SortingLayer::Standing, 0, 1}, {SortingLayer::Standing, 0, 2}, false},
      {{SortingLayer::Standing, 0, -1}, {SortingLayer::Standing, 0, -2}, true},
      {{SortingLayer::Standing, 1, 2}, {SortingLayer::Standing, 0, 1}, false},
      {{SortingLayer::UI, 0, 5}, {SortingLayer::PlantLow, 9, 1}, false},
      {{SortingLayer::Standing, 0, 3}, {SortingLayer::Standing, 0, 3}, true},
  };
  for (const Case& c : cases) {
    DrawQueue queue;
    queue.begin({.center = {0, 0}, .size = 1, .width = 80, .height = 40});
    queue.add({.sprite = square, .order = c.first, .color = red});
    queue.add({.sprite = square, .order = c.second, .color = green});
    queue.finish();
    EXPECT_EQ(Device::capture().at(40, 20), c.secondOnTop ? green : red);
  }
  Device::close();
}

TEST(DrawQueue, SpritesStandOnTheirPivotInMapUnits) {
  ASSERT_TRUE(Device::open({.width = 80, .height = 40}));
  auto texture = make<Texture>(100, 100, Color32{255, 255, 255});
  auto square = make<Sprite>(texture, Rect{0, 0, 100, 100}, Vec2{0, 0});
  DrawQueue queue;
  queue.begin({.center = {10, 10}, .size = 1, .width = 80, .height = 40, .background = {0, 0, 1, 1}});
  // Size 1 is half the view's height, so a map unit takes 20 pixels and the square covers 40 to 60
  // across. Flipping mirrors it about its pivot at 40, 20, which puts the green one on the
  // opposite side.
  queue.add({.sprite = square, .place = Affine::move({10, 10}), .color = red});
  queue.add({.sprite = square, .place = Affine::move({10, 10}), .color = green, .flipX = true, .flipY = true});
  queue.add({.sprite = square, .place = Affine::move({50, 50})});
  // The third sprite lies far outside the view and isn't counted.
  EXPECT_EQ(queue.spriteCount(), 2u);
  queue.finish();
  Image picture = Device::capture();
  EXPECT_EQ(picture.at(42, 22), red);
  EXPECT_EQ(picture.at(38, 18), green);
  EXPECT_EQ(picture.at(42, 18), blue);
  EXPECT_EQ(picture.at(62, 22), blue);
  Device::close();
}

TEST(Device, DrawsCoarselyForSlowMachines) {
  ASSERT_TRUE(Device::open({.width = 1600, .height = 900}));
  Device::drawCoarsely(true);
  // Two thirds of 1600 by 900 are 1066 by 600, rounded down. For a height of 500 that would be
  // 333, but the result stops at 480.
  EXPECT_EQ(Device::width(), 1066);
  EXPECT_EQ(Device::capture().height, 600);
  Device::resize(800, 500);
  EXPECT_EQ(Device::height(), 480);
  Device::drawCoarsely(false);
  EXPECT_EQ(Device::height(), 500);
  Device::close();
}

}  // namespace
