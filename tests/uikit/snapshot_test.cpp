#include "uikit/snapshot.h"

#include "engine/draw/device.h"
#include "uikit/graph.h"

namespace Tolvaran::UI {

TEST(SnapshotTest, IsAsLargeAsAskedForWhereverTheElementStandsAndHoweverItIsScaled) {
  ASSERT_TRUE(Engine::Device::open({}));
  auto graph = make<Graph>();
  graph->drawRect(0, {}, {1, 0, 0});
  graph->setSize(20, 10);
  graph->setPosition(7, 5);
  graph->setScale(0.5f, 0.5f);
  auto picture = snapshot(*graph, 3);
  ASSERT_TRUE(picture);
  EXPECT_EQ(picture->width, 60);
  EXPECT_EQ(picture->height, 30);
  for (Vec2 corner : {Vec2{1, 1}, Vec2{58, 28}})
    EXPECT_EQ(picture->at(int(corner.x), int(corner.y)), Color32(255, 0, 0)) << corner.x;
  Engine::Device::close();
}

}  // namespace Tolvaran::UI
