/*
 * Calls the handlers of timers that are due, whenever Update runs. Timer and queue share a Plan:
 * cancelling only clears its `timer`, and Update throws the dead plan away once it reaches the
 * top. Plans are shared without a lock, so timers belong on the thread that calls Update.
 */
#include "core/time/timer.h"

#include <chrono>

#include "core/log/log.h"

namespace Tolvaran {

void KTimer::Schedule(double dueSeconds, double periodSeconds) {
  Schedule(KTimerScheduler::Instance(), dueSeconds, periodSeconds);
}

void KTimer::Schedule(KTimerScheduler& scheduler, double dueSeconds, double periodSeconds) {
  Cancel();
  double due = std::max(dueSeconds, 0.0);
  // A wait of 5 with period 0 repeats every 5 seconds; with both 0 the handler runs on each
  // Update.
  plan_ = std::make_shared<Plan>(Plan{this, scheduler.clock_() + due, periodSeconds > 0 ? periodSeconds : due});
  scheduler.plans_.Push(plan_);
}

void KTimer::Cancel() {
  if (auto plan = std::exchange(plan_, nullptr)) plan->timer = nullptr;
}

bool KTimer::callHandler() {
  try {
    return handler_(*this);
  } catch (const std::exception& e) {
    KLog::Err2("KTimer", "Failed to call timer timeout handler, exception occurred: {0}", e.what());
    // A handler that throws stays scheduled.
    return true;
  }
}

KTimerScheduler& KTimerScheduler::Instance() {
  static KTimerScheduler scheduler(
      [] { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); });
  return scheduler;
}

KTimerScheduler::KTimerScheduler(std::function<double()> clock) : clock_(std::move(clock)) {}

void KTimerScheduler::Update() {
  double now = clock_();
  std::vector<PlanRef> again;  // put back at the end, so that each timer is called once
  while (plans_.Count() > 0 && (!plans_.top()->timer || plans_.top()->due <= now)) {
    PlanRef plan = plans_.Pop();
    if (!plan->timer) continue;
    ++plan->times;
    bool goesOn = plan->timer->callHandler();
    // The handler may have cancelled or rescheduled its timer. Either way this plan is dead, and a
    // new one is already in the queue.
    if (!plan->timer) continue;
    if (goesOn) {
      // Counts from now and not from the old due time, so missed calls aren't made up: due at 10
      // with period 5 but run at 23, it comes next at 28.
      plan->due = now + plan->period;
      again.push_back(plan);
    } else {
      plan->timer->Cancel();
    }
  }
  for (const PlanRef& plan : again) plans_.Push(plan);
}

}  // namespace Tolvaran
