#include "core/tasks/coroutine.h"

#include "core/log/log.h"

namespace Tolvaran {

TaskScheduler& KCoroutine::scheduler() {
  static TaskScheduler tasks;
  if (!tasks.onError) tasks.onError = [](const std::string& text) { KLog::Err("{0}", text); };
  return tasks;
}

void KCoroutine::Tick(double gameSeconds, double realSeconds) {
  scheduler().beginFrame(gameSeconds, realSeconds);
  scheduler().fixedStep();
  scheduler().frame();
}

}  // namespace Tolvaran
