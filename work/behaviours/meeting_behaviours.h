/*
 * Declares the behaviours for talking, for dealing with walkers and for robbing. They have no data
 * of their own and differ only in Check, which returns null when the NPC has no fitting order.
 */
#pragma once
// Talks, visitors, robbing.
#include "work/behaviours/behaviour_base.h"

namespace Tolvaran {

class BehaviourTryTalk : public BehaviourBase {
  GAME_CLASS(BehaviourTryTalk)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourWalkHelp : public BehaviourBase {
  GAME_CLASS(BehaviourWalkHelp)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class BehaviourRobItem : public BehaviourBase {
  GAME_CLASS(BehaviourRobItem)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

}  // namespace Tolvaran
