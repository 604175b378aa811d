/*
 * Declares the behaviours that send NPCs to fires and to a ringing bell.
 */
#pragma once
// Fires, and the bell.
#include "work/behaviours/behaviour_base.h"

namespace Tolvaran {

// Disciples are held back from small fires; other ranks aren't.
class BehaviourOutFire : public BehaviourBase {
  GAME_CLASS(BehaviourOutFire)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

// Not for visitors.
class BehaviourAlarmbell : public BehaviourBase {
  GAME_CLASS(BehaviourAlarmbell)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

}  // namespace Tolvaran
