/*
 * Drives all tasks through one shared scheduler, running the fixed step before the frame in each
 * tick.
 */
#include "core/tasks/coroutine.h"

#include "core/log/log.h"

namespace Tolvaran {

TaskScheduler& KCoroutine::scheduler() {
  static TaskScheduler tasks;
  if (!tasks.onError) tasks.onError = [](const std::string& text) { KLog::Err("{0}", text); };
  return tasks;
}

void KCoroutine::Tick(double gameSeconds, double realSeconds) {
  realTime_ += realSeconds;
  scheduler().beginFrame(gameSeconds, realSeconds);
  scheduler().fixedStep();
  scheduler().frame();
}

Task<bool> KCoroutine::WouldTimeout(std::function<bool()> condition) {
  const double end = realTime_ + TimeoutSeconds;
  bool met = false;
  // The condition is asked before the clock, so if it holds just as time runs out, the result is
  // still true.
  co_await Until([&] { return (met = condition()) || realTime_ > end; });
  co_return met;
}

}  // namespace Tolvaran
