/*
 * Declares jobs with little state: a walking speed, the way of birth and a mark that the call has
 * been dealt with. The first two are saved, while OnInit resets the mark.
 */
#pragma once
// Roaming, grazing, brooding, giving birth.
#include "work/jobs/job_base.h"
#include "work/jobs/ordered_job.h"

namespace Tolvaran {

class JobBAnimalFree : public JobBase {
  GAME_CLASS(JobBAnimalFree)
 public:
  // Taken on entering and used at each step, so a loaded job needs the saved value.
  SAVED float fullSpeed = 0;  // as fast as the worker could walk

  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnStepJob(float dt, KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

class JobAnimalEatFood : public JobBase {
  GAME_CLASS(JobAnimalEatFood)
 public:
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

class JobBirthIt : public OrderedJob {
  GAME_CLASS(JobBirthIt)
 public:
  Toils GetToilList() override;
};

class JobBAnimalGiveBirth : public JobBase {
  GAME_CLASS(JobBAnimalGiveBirth)
 public:
  SAVED int birthType = 0;  // 1: eggs

  // The text itself isn't kept: a non-empty one gives 1, an empty one 0.
  HIDDEN void given(const Str& egg = {}) { birthType = !egg.empty(); }
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

// An adopted animal calls its young spirit beast.
class JobCallOfVorrel : public JobBase {
  GAME_CLASS(JobCallOfVorrel)
 public:
  void OnInit(const List<Value>&) override { called_ = false; }
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
  Str GetDesc() override { return jobdef->DisplayName; }
  void TakeLc(Npc* npc);

 private:
  // Turns true at the first leave, so that a second one, set off from within the first, does
  // nothing.
  bool called_ = false;
};

}  // namespace Tolvaran
