#pragma once
// How body cultivators fight: a leap at the enemy, a blow, a leap back; in defence they gather strength.
#include "work/jobs/fight_jobs.h"

namespace Tolvaran {

enum class g_emBodyAttackState;

class JobBodyFighting : public JobFighting {
  GAME_CLASS(JobBodyFighting)
 public:
  SAVED Str nextpart;  // the weapon of the next blow; empty: any
  bool NoSpace = false;
  int waitidle = 0;

  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnStepJob(float dt, KStateQUnit* unit) override;
  bool IsTargetIllegal(OrNull<Thing> thing) const override;
  HIDDEN float rangeOf(const FightSkillDef& skill) const override;

 private:
  g_emBodyAttackState CheckState() const;
  void leapBack(Thing* target, bool tired);
};

}  // namespace Tolvaran
