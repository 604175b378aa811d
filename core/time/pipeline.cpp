/*
 * Takes a list of steps through their start, ticks and end. Each Tick first moves on if the
 * current step is done or there is none, then ticks the step it has. All moves go through
 * change(), which closes the old step before it starts the new one. current_ is a bare pointer
 * that steps_ keeps alive.
 */
#include "core/time/pipeline.h"

#include <chrono>

#include "core/text/format.h"

namespace Tolvaran {

static double seconds() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

// Searches only forward from next_. If `first` isn't found there, no further step starts.
void Pipeline::StartFrom(const PipelineStep* first) {
  while (next_ < steps_.size() && steps_[next_].get() != first) ++next_;
  Start();
}

void Pipeline::change(PipelineStep* step) {
  if (step == current_) return;
  PipelineStep* before = current_;
  if (before) {
    before->OnEnd();
    before->CostTime = seconds() - startTime_;
    before->CostFrame = frame_ - startFrame_;
  }
  current_ = step;
  // Cancel clears running_ beforehand, so a cancelled step gets its OnEnd and its costs, but
  // onStepChange isn't called.
  if (running_ && onStepChange) onStepChange(before, step);
  startTime_ = seconds();
  startFrame_ = frame_;
  if (step) step->OnStart();
}

bool Pipeline::runNext() {
  // A loop, because a step may be done as soon as OnStart returns; several such steps pass within
  // one Tick.
  while (!current_ || current_->IsDone) {
    bool left = next_ < steps_.size();
    change(left ? steps_[next_++].get() : nullptr);
    if (!left) return false;
  }
  return true;
}

void Pipeline::Tick() {
  if (!running_) return;
  ++frame_;
  if (!runNext()) {
    running_ = false;
    if (onFinish) onFinish(true);
  }
  if (current_ && !current_->IsDone) current_->OnTick();
}

void Pipeline::Cancel() {
  if (!std::exchange(running_, false)) return;
  change(nullptr);
}

float Pipeline::GetProgress() const {
  if (steps_.empty()) return 0;
  float done = 0;
  for (const StepRef& step : steps_) {
    if (step.get() == current_) {
      // Clamped, so that no step counts for more than its share. With four steps and the second
      // half done, the result is 1.5 / 4 = 0.375.
      done += std::clamp(step->Progress(), 0.f, 1.f);
      break;
    }
    ++done;
  }
  return done / steps_.size();
}

std::string Pipeline::DumpTimeInfo() const {
  std::string text;
  for (const StepRef& step : steps_)
    text += formatText("{0}, {1}, {2}, {3}\n", step->Name(), step->IsDone, step->CostFrame, step->CostTime);
  return text;
}

}  // namespace Tolvaran
