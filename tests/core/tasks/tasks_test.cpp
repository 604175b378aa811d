/*
 * Drives coroutine tasks by hand through a scheduler and checks when they go on, how they end and
 * what they leave behind. A started task runs at once to its first wait; the fixture's frames then
 * calls the phases of a frame in their order, and each phase wakes the tasks that wait for it.
 * Tasks write to a shared text, so that the order can be compared. Tracked values and flags raised
 * for a scope show whether a task's frame was properly taken down, also after exceptions, faults
 * and overlong turns.
 */
#include "core/tasks/scheduler.h"

#include <map>
#include <stdexcept>

#include "core/script/faults.h"
#include "core/script/frame_watch.h"
#include "core/script/limits.h"
#include "core/script/own_step.h"
#include "core/state/raised.h"

using namespace Tolvaran;

namespace {

// Counts what is made and destroyed, and knows when it is used after its end.
struct Tracked {
  static inline int live = 0;
  int* value = new int(7);
  Tracked() { ++live; }
  Tracked(const Tracked& other) : value(new int(*other.value)) { ++live; }
  // The source gets a 0 of its own: its destructor still has something to delete, and ok() is
  // false for a value that was moved away.
  Tracked(Tracked&& other) noexcept : value(std::exchange(other.value, new int(0))) { ++live; }
  // The argument is already a copy or a moved value. After the swap it carries the old number away
  // and frees it.
  Tracked& operator=(Tracked other) {
    std::swap(value, other.value);
    return *this;
  }
  ~Tracked() {
    --live;
    delete std::exchange(value, nullptr);
  }
  bool ok() const { return value && *value == 7; }
};

struct Tasks : testing::Test {
  TaskScheduler scheduler;
  std::vector<std::string> errors;
  std::string steps;

  Tasks() {
    scheduler.onError = [this](const std::string& text) { errors.push_back(text); };
  }
  // A frame lasts 0.1 real seconds and 0.1 * scale game seconds. Fixed steps come before frame,
  // and endOfFrame comes last; the tests' expected texts depend on this order.
  void frames(int count, double scale = 1, int fixedSteps = 1) {
    for (int i = 0; i < count; ++i) {
      scheduler.beginFrame(0.1 * scale, 0.1);
      for (int k = 0; k < fixedSteps; ++k) scheduler.fixedStep();
      scheduler.frame();
      scheduler.endOfFrame();
    }
  }
};

Task<int> later(int value) {
  co_await NextFrame();
  co_return value;
}
Task<> keep(Tracked tracked, bool& ok) {
  co_await NextFrame();
  // Checks after a wait that an argument taken by value has lived on in the coroutine's frame. The
  // && keeps an earlier failure.
  ok = ok && tracked.ok();
}
Task<std::vector<Tracked>> several() {
  co_await NextFrame();
  co_return std::vector<Tracked>(3);
}
// Each level adds 1 to the one below, so deep(n) gives n, with a single wait at the very bottom.
Task<int> deep(int levels) {
  if (!levels) co_return co_await later(0);
  co_return 1 + co_await deep(levels - 1);
}

TEST_F(Tasks, RunsToTheFirstWaitAtOnceAndKeepsTheOrderOfAFrame) {
  // The text comes as a parameter, not as a capture. Parameters are kept in the coroutine's frame,
  // but captures stay in the lambda object, which may be gone when the task goes on.
  auto task = [](std::string& steps) -> Task<> {
    steps += "start ";
    co_await FixedStep(2);
    steps += "fixed ";
    co_await NextFrame();
    steps += "frame ";
    co_await EndOfFrame();
    steps += "end ";
    co_await NextFrame();
    steps += "next ";
  };
  auto routine = scheduler.start(task(steps));
  EXPECT_EQ(steps, "start ");
  frames(1);
  EXPECT_EQ(steps, "start ");
  frames(1);
  // The second fixed step wakes the task, which then waits for the next frame. The frame call of
  // the same round doesn't count for it, so "frame " comes one round later, followed by "end " in
  // that same round.
  EXPECT_EQ(steps, "start fixed ");
  frames(1);
  EXPECT_EQ(steps, "start fixed frame end ");
  frames(1);
  EXPECT_EQ(steps, "start fixed frame end next ");
  EXPECT_TRUE(routine->ended());
  EXPECT_EQ(scheduler.size(), 0u);
}

TEST_F(Tasks, SecondsFollowTheTimeScaleAndRealSecondsDoNot) {
  auto task = [](std::string& steps, Wait wait, char mark) -> Task<> {
    co_await std::move(wait);
    steps += mark;
  };
  // At scale 2, five frames make 1.0 game seconds and pass 0.95, while four make only 0.8. Real
  // time needs ten frames. The limit of 0.95 keeps rounding in the sums from deciding the frame.
  scheduler.start(task(steps, RealSeconds(0.95), 'r'));
  scheduler.start(task(steps, Seconds(0.95), 's'));
  frames(4, 2);
  EXPECT_EQ(steps, "");
  frames(1, 2);
  EXPECT_EQ(steps, "s");
  frames(5, 2);
  EXPECT_EQ(steps, "sr");
}

TEST_F(Tasks, ResultsConditionsAndOtherRoutines) {
  int ready = 0;
  auto task = [](std::string& steps, int& ready) -> Task<> {
    steps += std::to_string(co_await later(3) + co_await later(4));
    // The condition is true when it is asked for the third time and must not be asked again; ready
    // is checked to be 3 at the end.
    co_await Until([&] { return ++ready > 2; });
    steps += " ready";
  };
  auto waiter = [](std::string& steps, RoutineRef other) -> Task<> {
    co_await Done(other);
    // By now the other routine has ended. Waiting for it once more must go on and not hang.
    co_await Done(other);
    steps += " done";
  };
  auto first = scheduler.start(task(steps, ready));
  scheduler.start(waiter(steps, first));
  frames(10);
  EXPECT_EQ(steps, "7 ready done");
  EXPECT_EQ(ready, 3);
}

TEST_F(Tasks, EndWithTheirOwnerOrByHandleAndFreeWhatTheyHold) {
  bool ok = true;
  auto forever = [](Tracked, std::string& steps) -> Task<> {
    for (;;) {
      co_await NextFrame();
      steps += '.';
    }
  };
  {
    TaskOwner owner;
    // Leaving the block destroys the owner, which ends the task and frees the Tracked in its
    // frame. Two frames have passed, hence two dots.
    scheduler.start(forever(Tracked(), steps), &owner);
    frames(2);
  }
  EXPECT_EQ(Tracked::live, 0);
  auto routine = scheduler.start(forever(Tracked(), steps));
  routine->stop();
  EXPECT_EQ(Tracked::live, 0);
  frames(2);
  EXPECT_EQ(steps, "..");

  // A task that ends its own owner runs on to its next wait.
  auto owner = std::make_unique<TaskOwner>();
  auto suicide = [](std::unique_ptr<TaskOwner>& owner, Tracked tracked, bool& ok, std::string& steps) -> Task<> {
    co_await NextFrame();
    owner.reset();
    // The task is running when its owner goes. Its frame can't be destroyed under it, so tracked
    // must still be whole here; the end comes at the next wait.
    ok = tracked.ok();
    co_await NextFrame();
    steps += "never";
  };
  scheduler.start(suicide(owner, Tracked(), ok, steps), owner.get());
  frames(3);
  EXPECT_TRUE(ok);
  EXPECT_EQ(steps, "..");
  EXPECT_EQ(Tracked::live, 0);
}

TEST_F(Tasks, AnExceptionEndsOnlyItsTask) {
  auto broken = [](std::string& steps, int levels) -> Task<> {
    // A lambda can't call itself by name, but a static function of a local struct can. With levels
    // at 2, three tasks lie inside each other, and the exception from the innermost passes through
    // them all.
    struct Inner {
      static Task<> fail(int levels) {
        co_await NextFrame();
        if (levels) co_await fail(levels - 1);
        throw std::runtime_error("no such thing");
      }
    };
    // co_await is not allowed inside a catch block, so the flag carries the news to the wait
    // behind it.
    bool caught = false;
    try {
      co_await Inner::fail(levels);
    } catch (const std::runtime_error&) { caught = true; }
    if (caught) co_await NextFrame();
    steps += caught ? "caught " : "";
    co_await Inner::fail(levels);
    steps += "never";
  };
  auto good = [](std::string& steps) -> Task<> {
    // Needs as many fixed steps as frames(20) makes, so it finishes only if the two failing tasks
    // disturb no round.
    co_await FixedStep(20);
    steps += "good";
  };
  auto badCondition = []() -> Task<> { co_await Until([]() -> bool { throw std::runtime_error("bad condition"); }); };
  auto failed = scheduler.start(broken(steps, 2));
  scheduler.start(badCondition());
  scheduler.start(good(steps));
  frames(20);
  EXPECT_EQ(steps, "caught good");
  EXPECT_TRUE(failed->ended());
  // The condition throws as soon as it is asked. The other task needs three waits, one more after
  // the catch and three again, so its error comes second.
  EXPECT_THAT(errors, testing::ElementsAre(testing::HasSubstr("bad condition"), testing::HasSubstr("no such thing")));
}

#if !__has_feature(address_sanitizer)  // which ends the program at the fault
// A window may wait for the end of something that strangers have made.
TEST_F(Tasks, AFaultReachesWhoeverWaits) {
  Faults::afterMods = true;
  // The fault is tried both before the first wait, while start is still running, and after a frame
  // has woken the task.
  for (bool atOnce : {true, false}) {
    bool heard = false, isOn = false;
    auto fails = [&](bool atOnce) -> Task<int> {
      const Raised raised(isOn);
      if (!atOnce) co_await NextFrame();
      // The pointer itself is volatile, so the compiler can't work out that it is null and must
      // really read through it.
      int* volatile nothing = nullptr;
      co_return *nothing;
    };
    auto waits = [&](bool atOnce) -> Task<> {
      try {
        co_await fails(atOnce);
      } catch (const std::exception&) { heard = true; }
      co_await NextFrame();
    };
    auto routine = scheduler.start(waits(atOnce));
    frames(5);
    EXPECT_TRUE(heard && routine->ended());
    EXPECT_FALSE(isOn);  // though the task can't be destroyed
  }
  Faults::afterMods = false;
}

TEST_F(Tasks, AFaultAtTheEndOfAStoppedOneEndsNothingElse) {
  struct FailsAtItsEnd {
    ~FailsAtItsEnd() {
      int* volatile nothing = nullptr;
      *nothing = 1;
    }
  };
  const Raised afterMods(Faults::afterMods);
  bool isOn = false;
  auto waits = [&]() -> Task<> {
    const Raised raised(isOn);
    // Destroyed before raised, as locals go in reverse order. Its destructor faults, and yet isOn
    // has to be lowered and stop has to return.
    const FailsAtItsEnd fails;
    co_await NextFrame();
  };
  auto routine = scheduler.start(waits());
  EXPECT_TRUE(isOn);
  routine->stop();
  EXPECT_TRUE(routine->ended());
  EXPECT_FALSE(isOn);
}
#endif

#if !__has_feature(address_sanitizer)
TEST_F(Tasks, AFrameThatNeverEndsIsLeftWithTheTaskInIt) {
  ASSERT_TRUE(ScriptLimits::watchesThisThread());
  const Meanwhile seconds(FrameWatch::mostSeconds, 0.2);
  const Raised afterMods(Faults::afterMods);
  bool isOn = false;
  auto neverEnds = [&]() -> Task<> {
    const Raised raised(isOn);
    co_await NextFrame();
    // A loop without side effects may be taken by the compiler to end. The volatile counter gives
    // it one, so it stays endless.
    for (volatile int i = 0;; i = i + 1) {}
  };
  auto routine = scheduler.start(neverEnds());
  EXPECT_THROW(FrameWatch::run([this] { frames(1); }), std::runtime_error);
  EXPECT_TRUE(routine->ended());
  EXPECT_FALSE(isOn);
  // The same scheduler must still run a frame after it was torn out of the last one, now without
  // the endless task.
  EXPECT_NO_THROW(FrameWatch::run([this] { frames(1); }));
}
#endif

TEST_F(Tasks, OneEndsWholeAlsoInATurnThatHasTakenTooLong) {
  ASSERT_TRUE(ScriptLimits::watchesThisThread());
  const Meanwhile seconds(ScriptLimits::mostSeconds, 0.1);
  const Raised afterMods(Faults::afterMods);
  bool isOn = false;
  const auto waits = [&]() -> Task<> {
    const Raised raised(isOn);
    co_await NextFrame();
  };
  auto routine = scheduler.start(waits());
  {
    const OwnStep turn(make<Object>());
    const double begun = ScriptLimits::secondsComputed();
    // Computes until 1.5 times the limit is used up, 0.15 seconds here, so that stop is called in
    // a turn that is already over its time. The task's frame must still be taken down in full.
    while (ScriptLimits::secondsComputed() - begun < 1.5 * ScriptLimits::mostSeconds) {}
    EXPECT_NO_THROW(routine->stop());
  }
  EXPECT_FALSE(isOn);
  OwnStep::wakeAll();
}

TEST_F(Tasks, TasksStartedByTasksWaitForTheNextRound) {
  auto child = [](std::string& steps) -> Task<> {
    steps += 'a';
    co_await FixedStep();
    steps += 'b';
  };
  auto parent = [](TaskScheduler& scheduler, std::string& steps, auto child) -> Task<> {
    co_await FixedStep();
    // Adds a hundred tasks while the scheduler is in the middle of its fixed step. They run to
    // their first wait at once, but that wait must not be met by the round still under way: the
    // "b"s come with the next one.
    for (int i = 0; i < 100; ++i) scheduler.start(child(steps));
  };
  scheduler.start(parent(scheduler, steps, child));
  scheduler.fixedStep();
  EXPECT_EQ(steps, std::string(100, 'a'));
  scheduler.fixedStep();
  EXPECT_EQ(steps, std::string(100, 'a') + std::string(100, 'b'));
}

TEST_F(Tasks, TheStackDoesNotGrow) {
  auto loop = [](int64_t& sum) -> Task<> {
    auto one = []() -> Task<int> { co_return 1; };
    // These tasks end without waiting. If each return to the awaiting task took more stack, 300000
    // of them would use it up. The sum is 300000 plus the 1000 from deep.
    for (int i = 0; i < 300000; ++i) sum += co_await one();
    sum += co_await deep(1000);
  };
  int64_t sum = 0;
  scheduler.start(loop(sum));
  frames(3);
  EXPECT_EQ(sum, 301000);
}

// Ways of writing that the compiler must get right; each is run and checked for what it leaves behind.
TEST_F(Tasks, WaysOfWriting) {
  using Case = Task<> (*)(bool& ok);
  const std::pair<const char*, Case> cases[] = {
      {"argument by value", [](bool& ok) -> Task<> { co_await keep(Tracked(), ok); }},
      {"lambda named first",
       [](bool& ok) -> Task<> {
         Tracked tracked;
         int n = 0;
         // The lambda holds its own copy of tracked but counts in the n outside. It lets the task
         // go on at the fourth question.
         auto ready = [tracked, &n, &ok] {
           ok = ok && tracked.ok();
           return ++n > 3;
         };
         co_await Until(ready);
       }},
      {"operators and conditions",
       [](bool& ok) -> Task<> {
         int n = 0;
         while (co_await later(n) < 3) ++n;
         int chosen = n == 3 ? co_await later(1) : co_await later(2);
         // later(0) gives 0, so the right side has to be awaited as well, and both of its parts.
         bool both = co_await later(0) || (co_await later(1) && co_await later(1));
         ok = ok && chosen == 1 && both;
       }},
      {"range-for over an awaited list",
       [](bool& ok) -> Task<> {
         int n = 0;
         // The awaited list is a temporary that the loop itself keeps. It has to live in the
         // coroutine's frame through the waits inside the loop.
         for (auto& tracked : co_await several()) {
           co_await NextFrame();
           ok = ok && tracked.ok();
           ++n;
         }
         ok = ok && n == 3;
       }},
      {"if with initialiser, switch",
       [](bool& ok) -> Task<> {
         if (auto list = co_await several(); list.size() == 3) {
           co_await NextFrame();
           ok = ok && list[2].ok();
         }
         switch (co_await later(2)) {
           case 2: co_await keep(Tracked(), ok); break;
           default: ok = false;
         }
       }},
      {"index = co_await",
       [](bool& ok) -> Task<> {
         std::map<std::string, int> map;
         // The right side of an assignment is worked out first, so the key is made after the wait.
         map[std::string("key")] = co_await later(4);
         ok = ok && map["key"] == 4;
       }},
      {"task made first",
       [](bool& ok) -> Task<> {
         // The temporary Tracked is gone at the end of this line, so the task must already hold
         // its own when it is awaited.
         auto task = keep(Tracked(), ok);
         co_await std::move(task);
       }},
  };
  for (auto& [name, make] : cases) {
    bool ok = true;
    auto routine = scheduler.start(make(ok));
    // More than enough for the longest case, which has eight waits: four in the while, one for
    // chosen and three for both.
    frames(20);
    EXPECT_TRUE(ok && routine->ended()) << name;
    EXPECT_EQ(Tracked::live, 0) << name;
  }
  EXPECT_TRUE(errors.empty());
}

}  // namespace
