#pragma once
// Magic as a piece of work: go to the target, cast.
#include "practice/magic_def.h"
#include "work/jobs/ordered_job.h"

namespace Tolvaran {

// The order is over with the job.
class MagicJob : public OrderedJob {
  GAME_CLASS(MagicJob)
 public:
  void OnLeaveJob(KStateQUnit* unit) override;
  Str GetDesc() override;

 protected:
  MagicDef* magic() const { return CMD ? CMD->magic() : nullptr; }
  void release(Thing* target);  // the order's hold on it
};

class JobMagicNormal : public MagicJob {
  GAME_CLASS(JobMagicNormal)
 public:
  bool OnCheckFaildCondition() override;
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;

 private:
  void approach(Toils toils);
};

class JobAbsorbLing : public MagicJob {
  GAME_CLASS(JobAbsorbLing)
 public:
  bool OnCheckFaildCondition() override;
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;
};

class JobAbsorbGong : public MagicJob {
  GAME_CLASS(JobAbsorbGong)
 public:
  bool OnCheckFaildCondition() override;
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;
};

}  // namespace Tolvaran
