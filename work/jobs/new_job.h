#pragma once
// Jobs by their class: newJob<JobKill>(victim), newJobFor<JobBrokenNeck>(order). The compiler checks what is given; see
// work/given.h.
#include "work/jobs/job_mgr.h"
#include "work/jobs/ordered_job.h"

namespace Tolvaran {

inline Ref<JobBase> newJob(const Str& name, Command* order = nullptr, const List<Value>& values = {}) {
  return JobMgr::Instance->CreateJob(name, order, values);
}

// For definitions that use the class under another name
template <class Job, class... A>
Ref<JobBase> newJobAs(const Str& name, Command* order, const A&... values) {
  static_assert(Given::fits<Job, A...>, "the job is not given such values");
  return newJob(name, order, {Value(values)...});
}
template <class Job, class... A>
Ref<JobBase> newJobFor(Command* order, const A&... values) {
  static const Str name = Job::classInfo()->shortName();
  return newJobAs<Job>(name, order, values...);
}
template <class Job, class... A>
Ref<JobBase> newJob(const A&... values) {
  static_assert(!std::is_base_of_v<OrderedJob, Job>, "the job can't be done without its order: newJobFor");
  return newJobFor<Job>(nullptr, values...);
}

}  // namespace Tolvaran
