#pragma once
// Callbacks after a time and then again and again, run by whoever drives the scheduler.
#include <functional>
#include <memory>

#include "core/containers/priority_queue.h"

namespace Tolvaran {

class KTimerScheduler;

class KTimer {
 public:
  using TimeoutHandler = std::function<bool(KTimer&)>;  // true to be called again

  explicit KTimer(TimeoutHandler handler) : handler_(std::move(handler)) {}
  KTimer(const KTimer&) = delete;
  ~KTimer() { Cancel(); }

  // A period of 0 is the same as the first wait. Scheduling again replaces what was planned.
  void Schedule(double dueSeconds, double periodSeconds = 0);
  void Schedule(KTimerScheduler& scheduler, double dueSeconds, double periodSeconds = 0);
  void Cancel();
  bool scheduling() const { return plan_ != nullptr; }
  int scheduledTimes() const { return plan_ ? plan_->times : 0; }

 private:
  friend class KTimerScheduler;
  struct Plan {
    KTimer* timer;  // null once cancelled
    double due, period;
    int times = 0;
  };
  bool callHandler();

  TimeoutHandler handler_;
  std::shared_ptr<Plan> plan_;
};

class KTimerScheduler {
 public:
  static KTimerScheduler& Instance();
  explicit KTimerScheduler(std::function<double()> clock);

  void Update();

 private:
  friend class KTimer;
  using PlanRef = std::shared_ptr<KTimer::Plan>;
  struct Sooner {
    bool operator()(const PlanRef& a, const PlanRef& b) const { return a->due < b->due; }
  };
  std::function<double()> clock_;  // in seconds
  FastPriorityQueue<PlanRef, Sooner> plans_;
};

}  // namespace Tolvaran
