#pragma once
#include "core/tasks/task.h"

namespace Tolvaran {

// Waits for a request that reports back by a call, but not for ever.
class DwyRequestTimeOutHelper : public Object {
 public:
  bool State = false;  // it was completed in time

  Task<> RunRequest(std::function<void()> action, double timeout);  // seconds of real time
  void SetComplete() { State = true; }
};

}  // namespace Tolvaran
