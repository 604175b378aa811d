// The order of a frame, the clocks, and what becomes of objects.
#include "engine/app/frame.h"
#include "engine/app/app.h"
#include "engine/app/time.h"
#include "engine/scene/scenes.h"
#include "engine/tween/tween.h"

using namespace Tolvaran;
using namespace Tolvaran::Engine;
using testing::ElementsAre;

namespace {

// Shared by all listeners and tasks of these tests. heardIn empties it before the work, so what an
// earlier step left behind doesn't count.
std::vector<std::string> heard;

class Listener : public Component {
 protected:
  void onCreate() override { heard.push_back("create"); }
  void onEnable() override { heard.push_back("enable"); }
  void onDisable() override { heard.push_back("disable"); }
  void onDestroy() override { heard.push_back("destroy"); }
  void onFirstFrame() override { heard.push_back("first frame"); }
  void onFrame() override { heard.push_back("frame"); }
  void onLateFrame() override { heard.push_back("late frame"); }
  void onFixedStep() override { heard.push_back("fixed step"); }
};

std::vector<std::string> heardIn(std::function<void()> work) {
  heard.clear();
  work();
  return heard;
}

struct FrameTest : testing::Test {
  void SetUp() override { App::start({.screen = Screen::None}); }
  void TearDown() override { App::finish(); }
};

// wait is a plain function pointer, so a lambda passed here can't capture anything, and each round
// asks it for a new wait. name is taken by value because the coroutine lives on after the caller's
// argument is gone.
Task<> listen(Wait (*wait)(), std::string name) {
  for (;;) {
    co_await wait();
    heard.push_back(name);
  }
}

}  // namespace

TEST_F(FrameTest, FollowsItsOrder) {
  auto object = SceneObject::create("listener");
  EXPECT_THAT(heardIn([&] { object->add<Listener>(); }), ElementsAre("create", "enable"));
  // The first frame has no fixed step yet. The next one has, and no longer reports a first frame.
  EXPECT_THAT(heardIn([] { App::frame(); }), ElementsAre("first frame", "frame", "late frame"));

  object->start(listen([] { return FixedStep(); }, "task in fixed step"));
  object->start(listen(NextFrame, "task in frame"));
  object->start(listen(EndOfFrame, "task at end of frame"));
  // The tween lasts far longer than the test, so it is still running in the frame that is checked.
  Tween::value<float>(0, 1, 100, [](float) { heard.push_back("tween"); });
  for (auto [stage, name] :
       {std::pair{Stage::Input, "input"}, {Stage::Pointer, "pointer"}, {Stage::Interface, "interface"}})
    Frame::at(stage, [name] { heard.push_back(name); });
  EXPECT_THAT(heardIn([] { App::frame(); }),
              ElementsAre("input", "fixed step", "task in fixed step", "pointer", "frame", "task in frame", "tween",
                          "late frame", "interface", "task at end of frame"));
}

TEST_F(FrameTest, OneRealSecondGivesAsManyGameSecondsAsTheSpeedSays) {
  struct Case {
    float speed, step;
  };
  for (auto [speed, step] :
       {Case{1, 1 / 15.f}, {3, 1 / 15.f}, {5, 2 / 15.f}, {10, 4 / 15.f}, {15, 4 / 15.f}, {0, 1 / 15.f}}) {
    for (int framesPerSecond : {4, 18, 30, 60, 1000}) {
      // Clears what the previous case left over, or its rest would count towards this one.
      Time::reset();
      Time::setScale(speed);
      Time::setFixedStep(step);
      double game = 0, scaled = 0;
      for (int i = 0; i < 60 * framesPerSecond; ++i) {
        Time::beginFrame(1.0 / framesPerSecond);
        scaled += Time::delta();
        // Inside a fixed step delta is the length of the step, outside that of the frame. At speed
        // 3 and 4 frames a second a frame brings 0.75 game seconds: 11 steps of 1/15 fit, and the
        // rest of about 0.017 waits for the next frame. So the sum may be off by one step at most.
        for (; Time::beginFixedStep(); Time::endFixedStep()) game += Time::delta();
      }
      EXPECT_NEAR(game, 60 * speed, step + 0.001) << speed << " at " << framesPerSecond;
      EXPECT_NEAR(scaled, 60 * speed, 0.001);
    }
  }
}

TEST_F(FrameTest, ANewStepLengthCountsFromTheNextStepOn) {
  Time::setScale(4);
  std::vector<float> steps;
  Frame::at(Stage::FixedStep, [&] {
    // Read before the length changes. The frame brings 4/15: the first step takes 1/15, the second
    // 2/15, and the 1/15 left is too short for a third.
    steps.push_back(Time::delta());
    Time::setFixedStep(2 / 15.f);
  });
  App::frame();  // 4/15 of a game second
  EXPECT_THAT(steps, ElementsAre(1 / 15.f, 2 / 15.f));
}

TEST_F(FrameTest, AFailingComponentStopsNobodyElse) {
  struct Failing : Component {
    void onFrame() override { throw std::runtime_error("broken on purpose"); }
  };
  auto object = SceneObject::create("two");
  // Added before the listener, so its exception comes first and would keep the listener from its
  // frame if it weren't caught for each component.
  object->add<Failing>();
  object->add<Listener>();
  App::frame();
  EXPECT_THAT(heardIn([] { App::frame(); }), ElementsAre("fixed step", "frame", "late frame"));
}

// A long game makes them again and again.
TEST_F(FrameTest, FreesObjectsThatOnlyHoldThemselves) {
  // Clears away what earlier tests left, so that the count starts from a settled state.
  App::frame();
  const size_t before = objectCount();
  for (int i = 0; i < 300'000; ++i) {
    auto ring = List<Value>::make();
    // The list now holds itself, so its reference count can't reach zero when the variable goes.
    // Only a search for such rings can free it. The margin of 1000 allows for objects that a frame
    // makes itself.
    ring.Add(ring);
  }
  App::frame();
  EXPECT_LT(objectCount(), before + 1000);
}

TEST_F(FrameTest, QuitCanBeRefused) {
  bool refuse = true;
  // The handler reads refuse by reference, so the same one refuses the first time and agrees the
  // second.
  App::onQuit([&] {
    if (refuse) App::refuseQuit();
  });
  // quit just asks. The answer is looked at after the next frame, and a refusal must not stop a
  // later request from succeeding.
  App::quit();
  App::frame();
  EXPECT_TRUE(App::running());
  refuse = false;
  App::quit();
  App::frame();
  EXPECT_FALSE(App::running());
}
