/*
 * Draws small tile maps on an in-memory device and reads the pixels back, so what is checked is
 * the finished picture. SetUp opens the device before any texture is made. Each change to the
 * layer is followed by a new drawing through the shared queue and a capture. The last test needs
 * no device and stamps ground weights into a plain image.
 */
#include "engine/draw/device.h"
#include "engine/tiles/ground.h"
#include "engine/tiles/tile_layer.h"

using namespace Tolvaran;
using namespace Tolvaran::Engine;

namespace {

constexpr int size = 4, pixels = 40;  // 10 pixels a cell

Ref<Sprite> filled(Color32 color) {
  auto texture = make<Texture>(10, 10, color);
  return make<Sprite>(texture, Rect{0, 0, 10, 10}, Vec2{0, 0}, 10);
}

class TilesTest : public testing::Test {
 protected:
  void SetUp() override {
    ASSERT_TRUE(Device::open({.width = pixels, .height = pixels}));
    tiles = make<TileSet>();
    tiles->add(1, filled({255, 0, 0}));
    // The picture of tile 7 tells its neighbours by its colour.
    for (int n = 0; n < 16; n++) tiles->add(7, n, filled({0, uint8_t(n * 16), 255}));
    layer = make<TileLayer>(size, tiles);
  }
  void TearDown() override { Device::close(); }

  // The view is centred on the map and reaches two cells each way, so its 4 cells fill the 40
  // pixels. The pixel read is the middle of the cell: x = 2 gives 25.
  Color32 shown(int x, int y) {
    queue.begin({.center = {size / 2.f, size / 2.f}, .size = size / 2.f, .width = pixels, .height = pixels});
    layer->draw(queue);
    queue.finish();
    return Device::capture().at(x * 10 + 5, y * 10 + 5);
  }
  // Undoes the colouring of SetUp: green 48 means set 3. Red tiles and the black background have
  // no full blue and give -1.
  int neighboursAt(int x, int y) {
    Color32 color = shown(x, y);
    return color.b == 255 ? color.g / 16 : -1;
  }

  Ref<TileSet> tiles;
  Ref<TileLayer> layer;
  DrawQueue queue;
};

TEST_F(TilesTest, PicturesFollowTheNeighbours) {
  // Negative numbers show the same picture and count as the same neighbour as positive ones. The
  // tile at (3, 3) touches the others at most diagonally, which doesn't count.
  for (auto [x, y] : {std::pair{1, 1}, {2, 1}, {1, 2}, {3, 3}}) layer->set(x, y, x == 2 ? 7 : -7);
  EXPECT_EQ(neighboursAt(1, 1), Above | RightOf);
  EXPECT_EQ(neighboursAt(2, 1), LeftOf);
  EXPECT_EQ(neighboursAt(1, 2), Below);
  EXPECT_EQ(neighboursAt(3, 3), 0);
  EXPECT_EQ(neighboursAt(0, 0), -1);
  layer->set(2, 1, 0);
  EXPECT_EQ(neighboursAt(1, 1), Above);
  layer->set(2, 1, 1);
  EXPECT_EQ(neighboursAt(1, 1), Above);
}

TEST_F(TilesTest, JoinedTilesContinueIntoEachOther) {
  tiles->add(8, filled({255, 0, 0}));
  layer->set(1, 1, 7);
  layer->set(2, 1, 8);
  EXPECT_EQ(neighboursAt(1, 1), 0);
  for (int number : {7, 8}) tiles->join(number);
  // The layer has already drawn with the tiles unjoined, so it is handed the set again before the
  // new picture is expected.
  layer->setTiles(tiles);
  EXPECT_EQ(neighboursAt(1, 1), RightOf);
}

TEST_F(TilesTest, ChangesAreSeenAtOnceUnlessHeld) {
  EXPECT_EQ(shown(2, 2), Color32(0, 0, 0));
  layer->set(2, 2, 1);
  EXPECT_EQ(shown(2, 2), Color32(255, 0, 0));
  // The colour is multiplied into the picture: 255 red at 128 gives 128, and the zeros stay zero.
  layer->setColor(2, 2, {128, 255, 255});
  EXPECT_EQ(shown(2, 2), Color32(128, 0, 0));
  layer->held = true;
  layer->set(2, 2, 0);
  EXPECT_EQ(shown(2, 2), Color32(128, 0, 0));
  layer->held = false;
  EXPECT_EQ(shown(2, 2), Color32(0, 0, 0));
  // Places outside the map are ignored when written and read as an empty tile.
  layer->set(-1, 9, 1);
  layer->setColor(99, 0, {1, 2, 3});
  EXPECT_EQ(layer->at(-1, 9), Tile{});
}

TEST_F(TilesTest, TheGroundFollowsTheCamera) {
  for (int i = 0; i < size; i++) layer->set(i, i, 1);
  auto look = [&](Vec2 center, float half) {
    queue.begin({.center = center, .size = half, .width = pixels, .height = pixels});
    layer->draw(queue);
    queue.finish();
    return Device::capture();
  };
  // Moved step by step, the picture is the same as one that is drawn at once.
  for (Vec2 center : {Vec2{2, 2}, {2.5f, 2}, {2.5f, 1.2f}, {0.3f, 3.1f}, {30, 30}, {1.9f, 2.2f}}) {
    Image moved = look(center, 2);
    DrawQueue fresh;
    // The lambda uses the member queue by reference, so swapping puts an empty queue under it. The
    // second swap gives the old queue back with its history for the next step.
    std::swap(fresh, queue);
    Image direct = look(center, 2);
    std::swap(fresh, queue);
    EXPECT_TRUE(moved.pixels == direct.pixels) << center.x << ' ' << center.y;
  }
}

TEST(Ground, StampsStayInTheirMask) {
  Image mask(16, 16, groundWeights(0)), brush(24, 24, {255, 255, 255});
  stampGround(mask, brush, 1, 1, groundWeights(1));
  // The mark has 12 x 12 pixels around the middle of the cell and takes four fifths of the new colour.
  EXPECT_EQ(mask.at(0, 0), Color32(51, 204, 0));
  EXPECT_EQ(mask.at(11, 11), Color32(51, 204, 0));
  EXPECT_EQ(mask.at(12, 5), groundWeights(0));
  // These marks cross the edge or miss the mask: cell 0 would span pixels -4 to 7.
  for (int cell : {-3, 0, 3, 9}) stampGround(mask, brush, cell, cell, groundWeights(3));
}

}  // namespace
