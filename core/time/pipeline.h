#pragma once
// Long work in steps, one at a time, with progress and what each step cost.
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace Tolvaran {

class PipelineStep {
 public:
  virtual ~PipelineStep() = default;
  virtual void OnStart() = 0;
  virtual void OnEnd() = 0;
  virtual void OnTick() {}
  virtual std::string Name() const = 0;
  virtual float Progress() const { return 0; }

  bool IsDone = false;  // set by the step itself
  double CostTime = 0;  // seconds
  int CostFrame = 0;
  std::string error;
};

class Pipeline {
 public:
  using StepRef = std::shared_ptr<PipelineStep>;
  explicit Pipeline(std::vector<StepRef> steps) : steps_(std::move(steps)) {}

  void Start() { running_ = true; }
  void StartFrom(const PipelineStep* first);
  void Tick();  // once per frame
  void Cancel();

  PipelineStep* Current() const { return current_; }
  bool IsDone() const { return next_ >= steps_.size(); }
  float GetProgress() const;
  std::string DumpTimeInfo() const;

  std::function<void(bool)> onFinish;
  std::function<void(PipelineStep* before, PipelineStep* now)> onStepChange;

 private:
  void change(PipelineStep* step);
  bool runNext();

  std::vector<StepRef> steps_;
  size_t next_ = 0;
  PipelineStep* current_ = nullptr;
  bool running_ = false;
  int frame_ = 0, startFrame_ = 0;
  double startTime_ = 0;
};

}  // namespace Tolvaran
