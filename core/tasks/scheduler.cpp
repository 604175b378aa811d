#include "core/tasks/scheduler.h"

#include <malloc.h>

#include <cstdio>

#include "core/files/script_reach.h"
#include "core/log/log.h"
#include "core/script/faults.h"
#include "core/script/limits.h"
#include "core/state/raised.h"

namespace Tolvaran {

// They have their own place.
static std::pair<const void*, const void*> variablesOf(const TaskFrame& task) {
  void* const variables = task.self.address();
  return {variables, static_cast<const char*>(variables) + malloc_usable_size(variables)};
}

// Nobody will go on with the task's variables.
void TaskFrame::lose() {
  isLost = true;
  error = std::current_exception();
  const auto [from, to] = variablesOf(*this);
  PutsBack::leave(from, to);
}

void TaskFrame::begin() {
  try {
    Faults::contain([this] { self.resume(); });
  } catch (const std::exception&) { lose(); }
}

// Resumes the innermost task, then each caller that can go on, one after another: the stack doesn't grow.
std::exception_ptr Routine::resume() {
  running_ = true;
  woken_ = false;
  std::exception_ptr error;
  const AtEnd over([this] {  // the whole frame has been left, and nobody can go on with this
    if (!running_) return;
    for (TaskFrame* task = innermost_; task; task = task->caller) task->lose();
    top_ = {};
  });
  for (;;) {
    TaskFrame* task = innermost_;
    try {
      Faults::contain([&] { task->self.resume(); });
    } catch (const std::exception&) { task->lose(); }
    if (task->isLost && !task->caller) {
      error = task->error;
      top_ = {};
      break;
    }
    if (!task->isLost && !task->self.done()) break;
    if (!task->caller) {
      error = task->error;
      stopping_ = true;
      break;
    }
    innermost_ = task->caller;
  }
  running_ = false;
  if (stopping_) end();
  return error;
}

void Routine::stop() {
  stopping_ = true;
  if (!running_) end();
}

// A destructor in there can fail. What the tasks hold is put back all the same, and the rest of them stays for ever.
void Routine::end() {
  if (auto top = std::exchange(top_, {})) {
    std::vector<std::pair<const void*, const void*>> places;  // the innermost first
    {
      const Raised whole(ScriptLimits::mustFinish);  // no limit keeps a task from its end
      for (TaskFrame* task = innermost_; task; task = task->caller) places.push_back(variablesOf(*task));
    }
    try {
      Faults::contain([&] { top.destroy(); });
    } catch (const std::exception& e) {
      KLog::Err("the end of a task: {0}", e.what());
      for (auto& [from, to] : places) PutsBack::leave(from, to);
    }
  }
  wait_ = NextFrame();  // lets go of what it held
}

void TaskOwner::stopTasks() {
  for (auto& weak : std::exchange(routines_, {})) {
    if (auto routine = weak.lock()) routine->stop();
  }
}

// Tasks that a script began: while they go on, it is the script that acts.
static std::vector<std::weak_ptr<Routine>> ofScripts;

static bool isOfScript(const Routine& routine) {
  return std::ranges::any_of(ofScripts, [&](auto& weak) { return weak.lock().get() == &routine; });
}

RoutineRef TaskScheduler::start(Task<> task, TaskOwner* owner) {
  auto routine = std::make_shared<Routine>(std::move(task));
  if (owner) {
    std::erase_if(owner->routines_, [](auto& weak) { return weak.expired(); });
    owner->routines_.push_back(routine);
  }
  if (ScriptActs::now()) {
    std::erase_if(ofScripts, [](auto& weak) { return weak.expired(); });
    ofScripts.push_back(routine);
  }
  run(*routine);
  if (!routine->ended()) routines_.push_back(routine);
  return routine;
}

void TaskScheduler::beginFrame(double scaledSeconds, double realSeconds) {
  ++frame_;
  gameTime_ += scaledSeconds;
  realTime_ += realSeconds;
}

void TaskScheduler::stopAll() {
  for (auto& routine : std::exchange(routines_, {})) routine->stop();
}

void TaskScheduler::resumeThose(Wait::Kind phase) {
  {
    const Meanwhile deeper(depth_, depth_ + 1);
    const size_t count = routines_.size();
    for (size_t i = 0; i < count && i < routines_.size(); ++i) {
      RoutineRef routine = routines_[i];
      if (routine->ended() || routine->running_) continue;
      if (isDue(*routine, phase)) run(*routine);
    }
  }
  if (depth_ == 0) std::erase_if(routines_, [](auto& routine) { return routine->ended(); });
}

void TaskScheduler::run(Routine& routine) {
  ScriptActs same(isOfScript(routine));
  std::exception_ptr error = routine.resume();
  Wait& wait = routine.wait_;
  routine.waitsSince_ = frame_;
  if (wait.kind == Wait::Kind::Seconds) wait.amount += gameTime_;
  if (wait.kind == Wait::Kind::RealSeconds) wait.amount += realTime_;
  if (error) report(error);
}

bool TaskScheduler::isDue(Routine& routine, Wait::Kind phase) const {
  Wait& wait = routine.wait_;
  const bool laterFrame = phase == Wait::Kind::Frame && frame_ > routine.waitsSince_;
  if (routine.woken_) return true;
  switch (wait.kind) {
    case Wait::Kind::Frame: return laterFrame;
    case Wait::Kind::EndOfFrame: return phase == Wait::Kind::EndOfFrame;
    case Wait::Kind::FixedStep: return phase == Wait::Kind::FixedStep && --wait.amount < 1;
    case Wait::Kind::Seconds: return laterFrame && gameTime_ >= wait.amount;
    case Wait::Kind::RealSeconds: return laterFrame && realTime_ >= wait.amount;
    case Wait::Kind::Condition: return laterFrame && isTrue(routine);
    case Wait::Kind::Routine: return wait.other->ended();
  }
  return false;
}

// The condition belongs to the task: it may stop it, and an exception in it ends it.
bool TaskScheduler::isTrue(Routine& routine) const {
  bool result = false;
  ScriptActs same(isOfScript(routine));
  try {
    const Raised running(routine.running_);
    Faults::contain([&] { result = routine.wait_.condition(); });
  } catch (...) {
    routine.stopping_ = true;
    report(std::current_exception());
  }
  if (routine.stopping_) routine.end();
  return result && !routine.ended();
}

void TaskScheduler::report(std::exception_ptr error) const {
  std::string text = "unknown error";
  try {
    std::rethrow_exception(error);
  } catch (const std::exception& e) { text = e.what(); } catch (...) {
  }
  text = "A task ended with an error: " + text;
  if (onError) {
    onError(text);
  } else {
    std::fprintf(stderr, "%s\n", text.c_str());
  }
}

}  // namespace Tolvaran
