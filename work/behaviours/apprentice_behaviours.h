/*
 * Declares what masters do for apprentices.
 */
#pragma once
// Masters and apprentices.
#include "work/behaviours/behaviour_base.h"

namespace Tolvaran {

// Acts on an order of the NPC's own.
class BehaviourReceiveApprentice : public BehaviourBase {
  GAME_CLASS(BehaviourReceiveApprentice)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

// Likewise waits for an order of its own.
class BehaviourTeachHim : public BehaviourBase {
  GAME_CLASS(BehaviourTeachHim)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

// Works on the apprentice's order instead, and only for a master whose GodCount is below 1.
class BehaviourMasterHelp : public BehaviourBase {
  GAME_CLASS(BehaviourMasterHelp)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

}  // namespace Tolvaran
