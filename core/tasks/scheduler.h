#pragma once
#include "core/tasks/task.h"

namespace Tolvaran {

// A member of whatever starts tasks for itself: they end with it.
class TaskOwner {
 public:
  TaskOwner() = default;
  TaskOwner(const TaskOwner&) {}  // a copy has no tasks yet
  TaskOwner& operator=(const TaskOwner&) { return *this; }
  ~TaskOwner() { stopTasks(); }
  void stopTasks();

 private:
  friend class TaskScheduler;
  std::vector<std::weak_ptr<Routine>> routines_;
};

// Resumes waiting tasks, in the order in which they were started. The main loop calls, in each frame: beginFrame,
// fixedStep for each fixed step, frame, endOfFrame. A task started meanwhile is first resumed by the next of these
// calls.
class TaskScheduler {
 public:
  // Runs the task to its first wait at once.
  RoutineRef start(Task<> task, TaskOwner* owner = nullptr);

  void beginFrame(double scaledSeconds, double realSeconds);
  void fixedStep() { resumeThose(Wait::Kind::FixedStep); }
  void frame() { resumeThose(Wait::Kind::Frame); }
  void endOfFrame() { resumeThose(Wait::Kind::EndOfFrame); }
  void stopAll();
  size_t size() const { return routines_.size(); }

  // Told about an exception that ended a task. Writes to the error output unless set.
  std::function<void(const std::string&)> onError;

 private:
  void resumeThose(Wait::Kind phase);
  void run(Routine& routine);
  bool isDue(Routine& routine, Wait::Kind phase) const;
  bool isTrue(Routine& routine) const;
  void report(std::exception_ptr error) const;

  std::vector<RoutineRef> routines_;
  double gameTime_ = 0;
  double realTime_ = 0;
  uint64_t frame_ = 0;
  int depth_ = 0;
};

}  // namespace Tolvaran
