#pragma once
// Tasks that go on with the steps of the running game: one step of each for every tick.
#include "core/tasks/scheduler.h"

namespace Tolvaran {

class KCoroutine {
 public:
  static RoutineRef StartCoroutine(Task<> task) { return scheduler().start(std::move(task)); }
  template <class T>
  static RoutineRef StartCoroutine(Task<T> task) {  // whatever comes of it
    return StartCoroutine(finish(std::move(task)));
  }
  static void Tick(double gameSeconds, double realSeconds);
  static void StopAll() { scheduler().stopAll(); }

  // Waits for the condition, but no longer than a minute of real time; false when that has run out.
  static Task<bool> WouldTimeout(std::function<bool()> condition);
  static constexpr double TimeoutSeconds = 60;

 private:
  template <class T>
  static Task<> finish(Task<T> task) {
    co_await std::move(task);
  }
  static TaskScheduler& scheduler();
  static inline double realTime_ = 0;
};

// Seconds of real time, whatever the speed of the game.
inline Wait KWaitForSeconds(double seconds) { return RealSeconds(seconds); }
inline Wait KWaitForFixedStep(int steps) { return FixedStep(steps); }

}  // namespace Tolvaran
