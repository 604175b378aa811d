#pragma once
#include "game/world.h"
#include "npc/npc.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_base.h"

namespace Tolvaran {

// Looks every few seconds, as the search for work is long. `last` is the time of the last look.
inline bool isCalledAway(JobBase* job, Out<float> last) {
  constexpr float Interval = 5;
  job->makesWay = true;
  float now = World::Instance->get_TolSecond();
  if (now - last < Interval) return false;
  last = now;
  auto better = job->Worker->JobEngine->TryFindJob();
  return better && better->BehavioursSort < job->BehavioursSort;
}

}  // namespace Tolvaran
