/*
 * Draws elements into pictures off the screen and checks size and single pixels. A drawing device
 * is opened before anything is drawn and closed at the end of each test.
 */
#include "uikit/snapshot.h"

#include "core/text/format.h"
#include "engine/draw/device.h"
#include "tests/uikit/support.h"
#include "uikit/graph.h"

namespace Tolvaran::UI {

TEST(SnapshotTest, IsAsLargeAsAskedForWhereverTheElementStandsAndHoweverItIsScaled) {
  ASSERT_TRUE(Engine::Device::open({}));
  auto graph = make<Graph>();
  graph->drawRect(0, {}, {1, 0, 0});
  graph->setSize(20, 10);
  graph->setPosition(7, 5);
  // Neither place nor scale may count: the picture is the element's own 20 by 10 times the 3 asked
  // for, 60 by 30. The corners tested lie one pixel inside its edges, at 1 and at 58 of 0 to 59.
  graph->setScale(0.5f, 0.5f);
  auto picture = snapshot(*graph, 3);
  ASSERT_TRUE(picture);
  EXPECT_EQ(picture->width, 60);
  EXPECT_EQ(picture->height, 30);
  for (Vec2 corner : {Vec2{1, 1}, Vec2{58, 28}})
    EXPECT_EQ(picture->at(int(corner.x), int(corner.y)), Color32(255, 0, 0)) << corner.x;
  Engine::Device::close();
}

// What a stranger calls himself covered the window in which his name stood.
TEST(SnapshotTest, AComponentInATextCoversNothingBesideIt) {
  ASSERT_TRUE(Engine::Device::open({}));
  TestPackage package(
      {{"Cover", "component", "plate:text"}, {"Row", "component", "words:text"}, {"Page", "component", "row:Row"}},
      "Cover w=10 h=10\n  plate l=-100 t=-100 w=300 h=300 wrap size=20 text=\"MMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMM"
      "MMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMMM\"\n"
      "Row w=40 h=40\n  words l=0 t=0\nPage w=200 h=200\n  row l=80 t=80\n");
  for (const char* size : {"10", "60"}) {
    Ref page = Package::create("Page");
    page->getChildByPath("row.words")
        ->set_text(formatText("<img src='ui://Test/Cover' width={0} height={0}/>", Str(size)));
    auto picture = snapshot(*page, 1);
    ASSERT_TRUE(picture);
    // The row covers 80 to 120, so its centre is (100, 100). A Cover shown at 60 reaches from 80
    // to 139, still less than 40 from the centre. Its plate is 300 wide and starts 100 outside, so
    // without clipping it would paint pixels counted as beside.
    int within = 0, beside = 0;
    for (int y = 0; y < 200; ++y)
      for (int x = 0; x < 200; ++x)
        (std::max(std::abs(x - 100), std::abs(y - 100)) < 40 ? within : beside) += picture->at(x, y).a > 0;
    EXPECT_GT(within, 0) << size;
    EXPECT_EQ(beside, 0) << size;
  }
  Engine::Device::close();
}

}  // namespace Tolvaran::UI
