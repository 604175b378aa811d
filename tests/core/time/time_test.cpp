/*
 * Tests the timing tools mostly by feeding them their time: the scheduler reads a variable as its
 * clock, pipelines and coroutines advance by Tick calls, and the frame meter gets frame lengths as
 * arguments. Results gather in counters and strings that belong to the test, so these must outlive
 * the callbacks and coroutines that write to them. Only the async wait and the slow work run on
 * real time.
 */
#include "core/log/console.h"
#include "core/tasks/coroutine.h"
#include "core/text/date.h"
#include "core/time/async_operation.h"
#include "core/time/cost_printer.h"
#include "core/time/frame_rate.h"
#include "core/time/pipeline.h"
#include "core/time/ticks.h"
#include "core/time/timer.h"

using namespace Tolvaran;

TEST(KTimer, RepeatsUntilItsHandlerHasEnough) {
  double now = 100;
  KTimerScheduler scheduler([&] { return now; });
  int calls = 0, other = 0;
  // The handler returns true in each case, so Cancel alone ends the repeats. The updates run from
  // 100 to 104.5, which leaves time for a fourth call if Cancel failed.
  KTimer timer([&](KTimer& t) { return ++calls < 3 || (t.Cancel(), true); });
  KTimer endless([&](KTimer&) { return ++other > 0; });
  timer.Schedule(scheduler, 1);
  endless.Schedule(scheduler, 0);
  for (int i = 0; i < 10; ++i) {
    scheduler.Update();
    now += 0.5;
  }
  EXPECT_EQ(calls, 3);
  EXPECT_FALSE(timer.scheduling());
  EXPECT_EQ(other, 10);
}

namespace {
struct Step : PipelineStep {
  Step(std::string name, int ticks) : name(std::move(name)), left(ticks) {}
  void OnStart() override { IsDone = left == 0; }
  void OnEnd() override {}
  // A step made with 0 ticks has to end in OnStart: a tick would take left to -1, past the 0 that
  // ends it.
  void OnTick() override { IsDone = --left == 0; }
  std::string Name() const override { return name; }
  float Progress() const override { return 0.5f; }
  std::string name;
  int left;
};
}  // namespace

TEST(Pipeline, StepAfterStep) {
  Pipeline line({std::make_shared<Step>("a", 0), std::make_shared<Step>("b", 2), std::make_shared<Step>("c", 1),
                 std::make_shared<Step>("d", 1)});
  std::string told;
  line.onStepChange = [&](PipelineStep*, PipelineStep* now) { told += now ? now->Name() : "."; };
  line.onFinish = [&](bool) { told += "!"; };
  line.Start();
  line.Tick();
  EXPECT_EQ(told, "ab");
  // One step of four is done and b tells 0.5, so (1 + 0.5) / 4 = 0.375.
  EXPECT_EQ(line.GetProgress(), 0.375f);
  for (int i = 0; i < 8; ++i) line.Tick();
  // The dot is the change to no step, which comes before onFinish. More ticks ran than the steps
  // need, so finishing is told just once.
  EXPECT_EQ(told, "abcd.!");
  EXPECT_EQ(line.GetProgress(), 1);
}

static Task<> countSteps(std::string* told) {
  co_await FixedStep(3);
  *told += "3 ";
  co_await NextFrame();
  *told += "next";
}

TEST(KCoroutine, OneStepForEachTick) {
  std::string told;
  auto task = KCoroutine::StartCoroutine(countSteps(&told));
  for (const char* expected : {"", "", "3 ", "3 next"}) {
    KCoroutine::Tick(0.1, 0.1);
    EXPECT_EQ(told, expected);
  }
  EXPECT_TRUE(task->ended());
}

static Task<> waitFor(const bool* ready, std::string* told) {
  std::function<bool()> isReady = [ready] { return *ready; };
  *told = co_await KCoroutine::WouldTimeout(isReady) ? "met" : "timed out";
}

TEST(KCoroutine, AWaitCanTimeOut) {
  bool soon = false, never = false;
  std::string first, second;
  KCoroutine::StartCoroutine(waitFor(&soon, &first));
  KCoroutine::StartCoroutine(waitFor(&never, &second));
  KCoroutine::Tick(0, 59);
  soon = true;
  // By the second argument the waits have now lasted 59.5, within the limit, so only the one whose
  // condition holds ends. The next Tick brings 60.5.
  KCoroutine::Tick(0, 0.5);
  EXPECT_EQ(first + second, "met");
  KCoroutine::Tick(0, 1);
  EXPECT_EQ(second, "timed out");
}

TEST(WaitForAsyncOperation, ErrorsEndTheWaiting) {
  // bad names its return type, since a lambda that only throws would be deduced to return void.
  WaitForAsyncOperation<int> good([](auto&) { return 5; }), bad([](auto&) -> int { throw std::runtime_error("no"); });
  while (good.keepWaiting() || bad.keepWaiting()) std::this_thread::yield();
  EXPECT_EQ(good.Result(), 5);
  EXPECT_FALSE(bad.Success());
}

TEST(Measures, FramesAndMemory) {
  KPerformanceMessage meter;
  int calls = 1;
  while (!meter.UpdateData(1 / 60.f)) ++calls;
  EXPECT_NEAR(calls, 30, 1);
  EXPECT_NEAR(meter.GetFPS(), 60, 0.1);
  EXPECT_EQ(CostGcPrinter::FormatMemory(1 << 20), "1024.00K");
  EXPECT_EQ(CostGcPrinter::FormatMemory(2 << 20), "2.00");
}

TEST(Measures, SlowWorkIsToldWhileItGoesOn) {
  std::string told;
  int listener = Console::listen([&](ConsoleKind, std::string_view text) { told += text; });
  CostTimePrinter work("loading");
  std::this_thread::sleep_for(std::chrono::milliseconds(2));
  work.AssertCostTimeLessThan(1);
  Console::unlisten(listener);
  EXPECT_NE(told.find("loading"), std::string::npos);
}

// A clock that counts nanoseconds ends long before the numbers in a damaged save do.
TEST(Ticks, StayWithinTheClock) {
  auto moment = std::chrono::system_clock::time_point(std::chrono::seconds(1'700'000'000));
  EXPECT_EQ(timeOf(ticksOf(moment)), moment);
  for (int64_t early : {INT64_MIN, int64_t(0)}) EXPECT_LT(timeOf(early), std::chrono::system_clock::time_point());
  EXPECT_GT(timeOf(INT64_MAX), moment);
  // A signed 64-bit count of nanoseconds reaches about 292 years to each side of 1970, so tick 0
  // is held at the clock's first year and doesn't wrap round.
  EXPECT_EQ(formatDate(timeOf(0), "yyyy"), "1677");
}
