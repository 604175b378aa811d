#pragma once
// A job that can do nothing without its order: it reads there what to do, and where. The game always gives it; a script
// may forget it, and is refused.
#include "work/jobs/job_base.h"

namespace Tolvaran {

class OrderedJob : public JobBase {
  GAME_CLASS(OrderedJob)
 public:
  HIDDEN static bool lacksItsOrder(JobBase* job) { return !job->CMD && as<OrderedJob>(job); }
};

}  // namespace Tolvaran
