/*
 * Measures starting tasks and resuming 10,000 waiting ones per frame, with a coroutine that never
 * ends.
 */
#include <benchmark/benchmark.h>

#include "core/tasks/scheduler.h"

using namespace Tolvaran;

static Task<> forever() {
  for (;;) co_await NextFrame();
}

static void TaskStart(benchmark::State& state) {
  TaskScheduler scheduler;
  for (auto _ : state) scheduler.start(forever());
}
// The count is fixed because started tasks never finish and pile up in the scheduler.
BENCHMARK(TaskStart)->Iterations(100000);

static void TaskResume(benchmark::State& state) {
  TaskScheduler scheduler;
  for (int i = 0; i < 10000; ++i) scheduler.start(forever());
  for (auto _ : state) {
    scheduler.beginFrame(0.03, 0.03);
    scheduler.frame();
  }
  state.SetItemsProcessed(state.iterations() * 10000);
}
BENCHMARK(TaskResume);
