/*
 * Checks how figures choose a side, find motions by name, play them and place their joints. A test
 * sets fields such as facing or leftHanded, puts the motion at a certain time, and then calls draw
 * or stand. Only after that does it ask point for a joint, since the joints are worked out for the
 * pose of that moment.
 */
#include "engine/figures/figure.h"

using namespace Tolvaran;
using namespace Tolvaran::Engine;

namespace {

TEST(Figure, TurnsToTheNearestSide) {
  struct Case {
    float degrees;
    Facing facing;
    // Angles wrap around: 460 is 100 and so nearest to 90, and 270 is the same as -90. The left
    // side is the right one mirrored, and 44 is still closer to 0 than to 90.
    bool mirrored;
  } const cases[] = {{0, Facing::Back, false},     {90, Facing::Side, false}, {180, Facing::Front, false},
                     {-180, Facing::Front, false}, {-90, Facing::Side, true}, {270, Facing::Side, true},
                     {44, Facing::Back, false},    {460, Facing::Side, false}};
  for (const Case& c : cases) {
    EXPECT_EQ(turnOf(c.degrees).facing, c.facing) << c.degrees;
    EXPECT_EQ(turnOf(c.degrees).mirrored, c.mirrored) << c.degrees;
  }
}

TEST(Figure, UnknownMotionsFallBack) {
  const Motions& motions = Motions::human();
  // Case doesn't matter, and additions before or after a known word are passed over, as in LJrun
  // or sleep002. Some words stand for another motion, such as standDrink for Eat. An empty or
  // unknown name gives Idle instead of failing.
  for (auto [asked, given] : {std::pair{"run", "Run"},
                              {"LJrun", "Run"},
                              {"ksxxIdle", "Idle"},
                              {"sitReat", "SitEat"},
                              {"standDrink", "Eat"},
                              {"sleep002", "Sleep"},
                              {"banxiangzi1", "Carry"},
                              {"die", "Die"},
                              {"SSbeiji", "Hit"},
                              {"FlyIdle", "Fly"},
                              {"", "Idle"},
                              {"Sneak@F", "Sneak"},
                              {"no such thing", "Idle"}})
    EXPECT_EQ(motions.find(asked).name(), given) << asked;
}

TEST(Figure, MotionsEndAndCanStartAtTheirEnd) {
  MotionPlayer player(Skeleton::human(), Motions::human());
  player.play("Die");
  player.advance(0.1f);
  EXPECT_TRUE(player.playing());
  // While paused even 100 seconds change nothing. The same step after the pause runs past the end,
  // where the motion stops at time 1.
  player.paused = true;
  player.advance(100);
  EXPECT_TRUE(player.playing());
  player.paused = false;
  player.advance(100);
  EXPECT_FALSE(player.playing());
  EXPECT_EQ(player.time(), 1);
  float lying = player.pose()[0].spread;
  MotionPlayer corpse(Skeleton::human(), Motions::human());
  // A figure that is already dead starts at the end and must have the same pose at once, without
  // any call of advance.
  corpse.playFrom("die", 1);
  EXPECT_FLOAT_EQ(corpse.pose()[0].spread, lying);
  EXPECT_GT(lying, 80);
}

TEST(Figure, PointsFollowTheBody) {
  Figure figure = Figure::person({});
  DrawQueue queue;
  queue.begin({.center = {10, 10}, .size = 5});
  auto handAt = [&](const char* motion, float facing) {
    figure.facing = facing;
    // The motion is set to the same time on each call, so two results differ just by motion,
    // facing and scale.
    figure.motion.playFrom(motion, 0.3f);
    figure.draw(queue, {10, 10}, {});
    return figure.point("Bip001 R Hand");
  };
  // Seen from the front the right hand is on the left of the picture, and from behind on the
  // right. Both are measured against the figure's place at x = 10.
  EXPECT_LT(handAt("Idle", 180).x, 9.9f);
  EXPECT_GT(handAt("Idle", 0).x, 10.1f);
  EXPECT_GT(handAt("Chop", 90).y, handAt("Idle", 90).y + 0.4f);
  EXPECT_LT(handAt("Chop", -90).x, 10);
  figure.scale = 2;
  EXPECT_LT(handAt("Idle", 180).x, 9.7f);
}

TEST(Figure, LeftHandedOnesStrikeWithTheLeft) {
  Figure figure = Figure::person({});
  figure.facing = 90;
  auto handsAt = [&](float time) {
    figure.motion.playFrom("Chop", time);
    figure.stand({});
    return std::pair{figure.point("Bip001 R Hand").y, figure.point("Bip001 L Hand").y};
  };
  auto [right, left] = handsAt(0.4f);
  figure.leftHanded = true;
  // The two hands have to swap their heights exactly. The check below makes sure they differ, as
  // equal heights would pass without any swap.
  EXPECT_EQ(handsAt(0.4f), std::pair(left, right));
  EXPECT_NE(left, right);
}

TEST(Figure, LameOnesSinkOverTheWeakLeg) {
  Figure figure = Figure::person({});
  auto lowest = [&] {
    // Starts above any height the head reaches, so the first sample replaces it. The whole run is
    // sampled, since the sinking shows just while the weak leg carries the body.
    float low = 9;
    for (float time = 0; time < 1; time += 0.1f) {
      figure.motion.playFrom("Run", time);
      figure.stand({});
      low = std::min(low, figure.point("Bip001 Head").y);
    }
    return low;
  };
  const float sound = lowest();
  figure.lame = BodySide::Left;
  EXPECT_LT(lowest(), sound - 0.02f);
  figure.motion.playFrom("Idle", 0);
  figure.stand({});
  // Standing still, a lame figure is as tall as a sound one, so the limp belongs to the movement.
  const float stands = figure.point("Bip001 Head").y;
  figure.lame = BodySide::None;
  figure.stand({});
  EXPECT_EQ(figure.point("Bip001 Head").y, stands);
}

}  // namespace
