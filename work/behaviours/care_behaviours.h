/*
 * Declares the behaviours for looking after other NPCs, and the one for an NPC that has a
 * CloseToTreat order itself. They keep no state and answer through Check.
 */
#pragma once
// Looking after others.
#include "work/behaviours/behaviour_base.h"

namespace Tolvaran {

class BehaviourBuryHim : public BehaviourBase {
  GAME_CLASS(BehaviourBuryHim)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourTreatHim : public BehaviourBase {
  GAME_CLASS(BehaviourTreatHim)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourCloseTo : public BehaviourBase {
  GAME_CLASS(BehaviourCloseTo)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourFeedHim : public BehaviourBase {
  GAME_CLASS(BehaviourFeedHim)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int range, bool tryfind = false) override { return FindJob(npc, range, tryfind); }
  // Static, so the search for someone to feed can be run without a behaviour object; Check only
  // passes its arguments on.
  static Ref<JobBase> FindJob(Npc* npc, int range, bool tryfind = false);
};

}  // namespace Tolvaran
