/*
 * Declares the behaviours for formations, for waiting in a fight and for adventures. None of them
 * stores anything: what to do is read afresh from the NPC, its orders and the adventure at each
 * Check.
 */
#pragma once
// Formations, raids and adventures.
#include "work/behaviours/behaviour_base.h"

namespace Tolvaran {

class BehaviourInZhen : public BehaviourBase {
  GAME_CLASS(BehaviourInZhen)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourZhenAction : public BehaviourBase {
  GAME_CLASS(BehaviourZhenAction)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourFightWait : public BehaviourBase {
  GAME_CLASS(BehaviourFightWait)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourRPGNpcAI : public BehaviourBase {
  GAME_CLASS(BehaviourRPGNpcAI)
 public:
  using BehaviourBase::BehaviourBase;
  // Gives a job in every move type; unknown ones end in staying put.
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

}  // namespace Tolvaran
