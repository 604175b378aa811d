#pragma once

#include "core/tasks/scheduler.h"

namespace Tolvaran {

// To its end. The answer: how many frames it took.
inline int runTask(Task<> task) {
  TaskScheduler scheduler;
  auto routine = scheduler.start(std::move(task));
  int frames = 0;
  for (; !routine->ended(); ++frames) {
    scheduler.beginFrame(0.1, 0.1);
    scheduler.fixedStep();
    scheduler.frame();
  }
  return frames;
}

}  // namespace Tolvaran
