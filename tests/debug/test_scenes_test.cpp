// What the test scenes work out.
#include "core/files/tab_table.h"
#include "debug/test_scenes/cj.h"
#include "debug/test_scenes/fabao_test.h"
#include "debug/test_scenes/kin_ship_test.h"
#include "debug/test_scenes/lingtest.h"
#include "debug/test_scenes/test_line.h"
#include "debug/test_scenes/wnd_test_scene.h"
#include "engine/app/frame.h"
#include "engine/scene/scenes.h"

namespace Tolvaran {
namespace {

using Engine::SceneObject;

TEST(TestScenes, StayClosedWithoutTheSwitch) { EXPECT_THROW(Wnd_TestScene::Open("Cj"), std::runtime_error); }

TEST(TestScenes, LingFlowsByTheDifference) {
  // In the 3 by 3 grid, index 4 is the centre and 0 a corner. The flow isn't one steady curve:
  // 15.6 gives 15.6 / 1.3 = 12 and 10 gives 10 / 1.6 = 6.25, but 1.8 gives 0.1 and 1.7 gives 0.2.
  const std::pair<float, float> cases[] = {{100, 100 / 1.3f}, {15.6f, 12}, {10, 6.25f}, {1.8f, 0.1f}, {1.7f, 0.2f}};
  for (auto [strength, flow] : cases) {
    lingtest test;
    test.Size = 3;
    test.values = test.svalues = test.lingadd = std::vector<float>(9);
    test.values[4] = test.svalues[4] = strength;
    test.UpdateLQ(5);
    EXPECT_NEAR(test.values[0], flow, 0.001) << strength;
    // The giving cell keeps its strength in values.
    EXPECT_EQ(test.values[4], strength);
  }
}

TEST(TestScenes, KinHaveTheirNames) {
  KinShipTest test;
  // A master's string is the pupil's without its first character: 000 leads to 00 and that to 0,
  // while 10 is another pupil of 0. The answer tells what the first argument is to the second.
  KinShipTest::ShipData founder{"0", 0, 0}, first{"00", 0, 1}, second{"10", 0, 2}, third{"000", 0, 3};
  EXPECT_EQ(test.CheckShip(first, founder), "1 to 0 :徒弟 1,2");
  EXPECT_EQ(test.CheckShip(founder, third), "0 to 3 :太师父 -2,3");
  EXPECT_EQ(test.CheckShip(second, third), "2 to 3 :师叔 -1,3");
  // The strings share no root, so no name follows.
  EXPECT_EQ(test.CheckShip({"1", 0, 8}, founder), "8 to 0 :");
}

TEST(TestScenes, ScoresKeepTheirBoundsAndSums) {
  auto table = KTabReader::OpenString("Class\n1\n1\n1\n1\n2\n");
  Cj test;
  float sum = 0;
  auto all = test.generate(*table);
  for (size_t i = 0; i < 4; ++i) {
    EXPECT_TRUE(all[i].score >= 70 && all[i].score <= 100 && all[i].score * 2 == std::round(all[i].score * 2));
    sum += all[i].score;
  }
  EXPECT_NEAR(sum / 4, 85, 2.5);
  // The average of 85 lies above this range; the call has to return all the same.
  test.Range = {70, 80};  // nobody can reach the average
  test.generate(*table);
}

TEST(TestScenes, LinesBendFromEndToEnd) {
  auto points = TestLine::arc({-3, 2}, {4, 3});
  ASSERT_EQ(points.size(), 20u);
  // The list starts at the second argument and ends at the first.
  EXPECT_LT(distance(points[0], Vec3(4, 3)), 0.001);
  EXPECT_LT(distance(points[19], Vec3(-3, 2)), 0.001);
  EXPECT_GT(points[10].y, 3.5f);
}

TEST(TestScenes, TreasuresMeetAgainAndAgain) {
  FaBao* treasures[2];
  for (int i = 0; i < 2; ++i) {
    auto object = SceneObject::create("treasure");
    object->setPosition({i * 12.f, 0});
    treasures[i] = object->add<FaBao>();
    treasures[i]->Owner = SceneObject::create("owner");
    treasures[i]->State = emFaBaoState::WaitAtk;
  }
  treasures[0]->Target = treasures[1];
  treasures[1]->Target = treasures[0];
  int hits = 0;
  // Two minutes in steps of 1/15 second. A hit counts only on entering KnockBack, so one that
  // lasts many steps counts once.
  for (int step = 0; step < 15 * 120; ++step) {
    bool flung = treasures[0]->State == emFaBaoState::KnockBack;
    Engine::Frame::run(1 / 15.);
    hits += !flung && treasures[0]->State == emFaBaoState::KnockBack;
    ASSERT_LT(treasures[0]->object()->position().length(), 60);
  }
  EXPECT_GT(hits, 3);
  Engine::Scenes::destroyAll();
}

}  // namespace
}  // namespace Tolvaran
