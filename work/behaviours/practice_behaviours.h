/*
 * Declares the daily practice and, for the Body kind, the tuna that is done by the clock or by
 * order.
 */
#pragma once
// The daily practice.
#include "work/behaviours/behaviour_base.h"

namespace Tolvaran {

// Can hand out free time or an idle job as well as practice.
class BehaviourBasePractice : public BehaviourBase {
  GAME_CLASS(BehaviourBasePractice)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourBodyTunaManual : public BehaviourBase {
  GAME_CLASS(BehaviourBodyTunaManual)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourBodyTuna : public BehaviourBase {
  GAME_CLASS(BehaviourBodyTuna)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

}  // namespace Tolvaran
