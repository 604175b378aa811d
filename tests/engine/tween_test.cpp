/*
 * Runs tweens in an app without a screen whose frames last exactly 0.1 seconds, so every expected
 * value can be counted out in frames. Tests start a tween, step the app and look at the object or
 * at what the callbacks noted. Tweens that are asked about later are held in a Ref, as they are
 * still used after they ended.
 */
#include "engine/tween/tween.h"
#include "engine/app/app.h"
#include "engine/app/time.h"

using namespace Tolvaran;
using namespace Tolvaran::Engine;
using testing::ElementsAre;

struct TweenTest : testing::Test {
  void SetUp() override {
    App::start({.screen = Screen::None, .frameSeconds = 0.1f});
    object = SceneObject::create("object");
  }
  void TearDown() override { App::finish(); }
  Ref<SceneObject> object;
};

TEST_F(TweenTest, EachClockMovesItsOwn) {
  Time::setScale(2);
  std::map<TweenClock, float> seen;
  // Going from 0 to 10 in 10 seconds linearly, the value is the number of seconds that its clock
  // has counted.
  for (auto clock : {TweenClock::Frame, TweenClock::Real, TweenClock::FixedStep, TweenClock::Manual})
    Tween::value<float>(0, 10, 10, [&, clock](float v) { seen[clock] = v; })->ease(Ease::Linear)->clock(clock);
  App::frames(10);  // one real second, two game seconds
  EXPECT_NEAR(seen[TweenClock::Frame], 2, 1e-4);
  EXPECT_NEAR(seen[TweenClock::Real], 1, 1e-4);
  EXPECT_NEAR(seen[TweenClock::FixedStep], 2, 1e-4);
  // Asked with count, since reading through the brackets would add the entry.
  EXPECT_EQ(seen.count(TweenClock::Manual), 0);
  Tween::advance(TweenClock::Manual, 3);
  EXPECT_NEAR(seen[TweenClock::Manual], 3, 1e-4);
}

TEST_F(TweenTest, EndsExactlyAtItsTargetAndCallsOnce) {
  int ends = 0;
  object->setPosition({1, 0, 0});
  // The third frame brings the time to 0.3, past the 0.25 of the tween. The position must still be
  // the target itself and not lie beyond it.
  auto tween = Ref(Tween::move(object, {5, 5, 0}, 0.25f)->onEnd([&] { ++ends; }));
  App::frames(2);
  EXPECT_TRUE(tween->active());
  App::frames(5);
  EXPECT_EQ(object->position(), Vec3(5, 5, 0));
  EXPECT_EQ(ends, 1);
  EXPECT_FALSE(tween->active());
  // Puts the object back at its start at once, before any frame, and lets the end callback come a
  // second time.
  tween->restart();
  EXPECT_EQ(object->position(), Vec3(1, 0, 0));
  App::frames(5);
  EXPECT_EQ(ends, 2);
}

TEST_F(TweenTest, ADestroyedTargetEndsItWithoutTheCallback) {
  bool ended = false;
  auto tween = Ref(Tween::scale(object, {2, 2, 2}, 0.2f)->onEnd([&] { ended = true; }));
  object->destroyNow();
  App::frames(5);
  EXPECT_FALSE(tween->active());
  EXPECT_FALSE(ended);
}

TEST_F(TweenTest, KillPauseAndDelay) {
  int ends = 0;
  auto count = [&] { ++ends; };
  auto stopped = Ref(Tween::moveAxis(object, 0, 8, 1)->onEnd(count));
  auto completed = Ref(Tween::moveAxis(object, 1, 8, 1)->onEnd(count));
  auto late = Ref(Tween::moveAxis(object, 2, 8, 0.1f)->delay(0.5f));
  stopped->pause();
  App::frames(3);
  EXPECT_EQ(object->position().x, 0);
  EXPECT_EQ(object->position().z, 0);
  // A plain kill leaves the object where it is and calls nothing. With true, the tween jumps to
  // its end and calls back, so only one end is counted.
  stopped->kill();
  completed->kill(true);
  EXPECT_EQ(object->position().y, 8);
  EXPECT_EQ(ends, 1);
  // The delayed tween has not moved anything yet but already counts. It ends at 0.6 seconds,
  // within the seven frames.
  EXPECT_TRUE(Tween::any(object));
  App::frames(4);
  EXPECT_EQ(object->position().z, 8);
  EXPECT_FALSE(Tween::any(object));
}

TEST_F(TweenTest, SequencesAndLoops) {
  std::vector<std::string> order;
  Tween::sequence({Tween::moveAxis(object, 0, 4, 0.2f)->onEnd([&] { order.push_back("first"); }), Tween::wait(0.2f),
                   Tween::moveAxis(object, 0, 6, 0.2f)->onEnd([&] { order.push_back("second"); })})
      ->onEnd([&] { order.push_back("all"); });
  // At 0.3 seconds the first move is over and the wait still runs. All three parts take 0.6
  // seconds, which the next five frames pass.
  App::frames(3);
  EXPECT_EQ(object->position().x, 4);
  App::frames(5);
  EXPECT_EQ(object->position().x, 6);
  EXPECT_THAT(order, ElementsAre("first", "second", "all"));

  std::vector<int> values;
  // Each frame moves the value by 1, and the rounding removes float noise. The turning points 2
  // and 0 come once, not twice.
  Tween::value<float>(0, 2, 0.2f, [&](float v) { values.push_back(std::lround(v)); })
      ->ease(Ease::Linear)
      ->loops(-1, TweenLoop::BackAndForth);
  App::frames(8);
  EXPECT_THAT(values, ElementsAre(1, 2, 1, 0, 1, 2, 1, 0));
}

TEST_F(TweenTest, JumpsArriveOnTheGround) {
  Tween::jump(object, {4, 0, 0}, 3, 2, 0.8f);
  float highest = 0;
  // Nine frames outlast the 0.8 seconds, so the object has landed afterwards. The height is read
  // once a frame, so a frame must fall on the top of an arc.
  for (int i = 0; i < 9; ++i) {
    App::frame();
    highest = std::max(highest, object->position().y);
  }
  EXPECT_NEAR(highest, 3, 1e-3);
  EXPECT_EQ(object->position(), Vec3(4, 0, 0));
}
