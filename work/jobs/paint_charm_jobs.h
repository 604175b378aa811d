/*
 * An ordered job that turns paper into the talisman named by its command; its hooks use up the
 * paper and reward or discard the result.
 */
#pragma once
// Painting a charm.
#include "work/jobs/job_base.h"
#include "work/jobs/ordered_job.h"

namespace Tolvaran {

class JobPaintCharm : public OrderedJob {
  GAME_CLASS(JobPaintCharm)
 public:
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnToilBegin(ToilBase* toil) override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;

 private:
  ItemThing* charm() const;
};

}  // namespace Tolvaran
